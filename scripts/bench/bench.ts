import { parseArgs } from 'node:util'
import buildApp, { builtApp } from '../../journeys/build.ts'
import { appFiles } from '../../sandbox/appFiles.ts'
import { addCrowdedGroup, addManyFriends } from '../../sandbox/im/samples/crowd.ts'
import { serve } from '../../sandbox/serve.ts'
import { measureChat, rememberUser } from './chat.ts'
import { measureContacts } from './contacts.ts'
import { measureFeed } from './feed.ts'
import { measureGroup } from './group.ts'
import { measureLine } from './line.ts'
import { measureLoads } from './loads.ts'
import { measurePicker } from './picker.ts'
import { measureReopening } from './reopen.ts'
import { measureStack } from './stack.ts'
import { measureTabs } from './tabs.ts'

const { values } = parseArgs({ options: { runs: { type: 'string', default: '5' } } })
const runs = Number(values.runs)

type Row = [figure: string, value: number | null, unit: string, aim?: number]

/** The first paint of the reference page on this machine: machines differ, multiples of it hardly do. */
let referenceMs = 0

function print(title: string, rows: Row[]) {
  console.log(`\n${title}`)
  for (const [figure, value, unit, aim] of rows) {
    const shown = value === null ? '–' : value.toFixed(value < 10 && unit ? 1 : 0)
    const relative =
      unit === 'ms' && value !== null ? ` = ${(value / referenceMs).toFixed(2)} references` : ''
    const isMissed = aim !== undefined && Number(shown) > aim
    console.log(
      `  ${figure.padEnd(34)}${shown.padStart(7)} ${unit}${relative}${aim ? `  (aim: ${aim})` : ''}${isMissed ? '  MISSED' : ''}`,
    )
  }
}

await buildApp()
const sandbox = await serve(appFiles(builtApp), 0)
try {
  const storageState = await rememberUser(sandbox.url)
  const [login, start] = await measureLoads(
    [
      { name: 'login', url: sandbox.url },
      { name: 'conversations', url: sandbox.url, content: '.conversation', storageState },
    ],
    runs,
  )
  referenceMs = login!.referenceMs
  console.log(`One reference is ${referenceMs.toFixed(0)} ms here.`)
  print('Login page, first visit', [
    ['JavaScript, compressed', login!.scriptKB, 'kB', 80],
    ['CSS, compressed', login!.styleKB, 'kB'],
    ['icons, compressed', login!.iconKB, 'kB'],
    ['first paint', login!.firstPaint, 'references'],
    ['first control that reacts', login!.firstControl, 'references', 1],
  ])
  print('Start on the conversations, signed in', [
    ['JavaScript, compressed', start!.scriptKB, 'kB', 150],
    ['first conversation', start!.content, 'references', 2],
  ])
  const line = await measureLine(sandbox.url, storageState, runs)
  print('On a line of 150 ms and 1.6 Mbit/s, with an empty cache', [
    ['start on the conversations', line.startMs, 'ms', 2000],
    ['files up to then', line.files, '', 15],
    ...line.taps.map(({ name, firstMs }): Row => [name, firstMs, 'ms']),
    ['the five taps', line.firstMs, 'ms'],
    ['the same with all code there', line.codeThereMs, 'ms'],
    ['the first time to that', line.firstMs / line.codeThereMs, 'times', 1.5],
    ['the second time', line.againMs, 'ms'],
    ['the same on a line without delay', line.undelayedMs, 'ms'],
    ['the second time to that', line.againMs / line.undelayedMs, 'times', 1],
  ])
  print('On that line, while code is fetched ahead', [
    ['a chat, tapped at once', line.chatMs, 'ms'],
    ['a message, until it has arrived', line.busyMessageMs, 'ms'],
    ['the same when all code has come', line.calmMessageMs, 'ms'],
  ])
  const again = await measureReopening(sandbox.url, storageState, runs)
  const firstMs = Math.round(again.firstMs)
  print('Opened again, with all files on the phone', [
    ['for comparison: a first start, no delay', firstMs, 'ms'],
    ['on the line of 150 ms', again.onLineMs, 'ms', firstMs],
    ['without a line', again.withoutLineMs, 'ms', firstMs],
  ])
  const chat = await measureChat(sandbox.url, storageState, runs)
  print('A chat with 10,000 messages', [
    ['from the tap to its newest message', chat.firstMs, 'ms', 150],
    ['the second time', chat.againMs, 'ms', 150],
    ['messages scrolled back', chat.scrolledRows, ''],
    ['longest frame meanwhile', chat.longestFrameMs, 'ms', 50],
    ['memory after it', chat.heapGrowthMB, 'MB'],
  ])
  addCrowdedGroup(sandbox.state.im, '20001')
  const group = await measureGroup(sandbox.url, storageState, runs)
  print('A group of 500', [
    ['from the tap to its members', group.openMs, 'ms', 300],
    ['longest frame while all unfold', group.longestFrameMs, 'ms', 100],
  ])
  const feed = await measureFeed(sandbox.url, storageState, runs)
  print('The feed of moments', [
    ['moments scrolled through', feed.moments, ''],
    ['longest frame meanwhile', feed.longestFrameMs, 'ms', 50],
    ['frames over 50 ms', feed.slowFrames, ''],
  ])
  const tabs = await measureTabs(sandbox.url, storageState, runs)
  print('The other tabs, first visit', [
    ['from the tap to the first news', tabs.newsMs, 'ms', 300],
    ['from a product to its chart', tabs.chartMs, 'ms', 1000],
    ['from the tap to the day’s figures', tabs.businessMs, 'ms', 300],
    ['from the tap to the own profile', tabs.myMs, 'ms', 300],
  ])
  addManyFriends(sandbox.state, '20001')
  const contacts = await measureContacts(sandbox.url, storageState, runs)
  print('2,000 contacts', [
    ['from the tap to the first friend', contacts.openMs, 'ms', 300],
    ['longest frame while scrolling', contacts.longestFrameMs, 'ms', 50],
    ['frames over 50 ms', contacts.slowFrames, ''],
  ])
  const picker = await measurePicker(sandbox.url, storageState, runs)
  print('The user picker with as many', [
    ['from the tap to the first friend', picker.openMs, 'ms', 300],
    ['from a letter to its friends', picker.letterMs, 'ms', 100],
    ['from a tap to its tick', picker.tickMs, 'ms', 50],
  ])
  const stack = await measureStack(sandbox.url)
  print('Page stack', [
    ['a page opened on top', stack.openMs, 'ms', 100],
    ['back to the page below', stack.backMs, 'ms', 100],
    ['memory after 200 pages', stack.heapGrowthMB, 'MB', 1],
  ])
} finally {
  sandbox.close()
}
