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
import { measureLoads, timeReference } from './loads.ts'
import { median } from './median.ts'
import { measurePicker } from './picker.ts'
import { measureReopening } from './reopen.ts'
import { measureStack } from './stack.ts'
import { measureTabs } from './tabs.ts'

const { values } = parseArgs({ options: { runs: { type: 'string', default: '4' } } })
const runs = Number(values.runs)

/** The aim of a time is a multiple of the reference: a tenth above what a quiet machine takes. */
type Row = [figure: string, value: number | null, unit: string, aim?: number]
/** One more is no slowdown. */
const FRAME_MS = 1000 / 60

/** The first paint of the reference page, again and again: machines differ, multiples of it hardly do. */
const references: number[] = []
const sections: [title: string, rows: Row[]][] = []

async function note(title: string, rows: Row[]) {
  console.log(`Measured: ${title}`)
  sections.push([title, rows])
  references.push(await timeReference())
}

function print([title, rows]: (typeof sections)[number], referenceMs: number) {
  const show = (value: number, unit: string) =>
    unit === 'ms'
      ? `${value.toFixed(0)} ms = ${(value / referenceMs).toFixed(2)} references`
      : `${value.toFixed(value < 10 && unit ? 1 : 0)} ${unit}`
  console.log(`\n${title}`)
  for (const [figure, value, unit, aim] of rows) {
    const limit = aim && unit === 'ms' ? aim * referenceMs + FRAME_MS : aim
    const shown = value === null ? '–' : show(value, unit)
    const isMissed = limit !== undefined && Number(value) > limit
    console.log(
      `  ${figure.padEnd(40)}${shown}${limit ? `  (aim: ${show(limit, unit)})` : ''}${isMissed ? '  MISSED' : ''}`,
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
  await note('Login page, first visit', [
    ['JavaScript, compressed', login!.scriptKB, 'kB', 80],
    ['CSS, compressed', login!.styleKB, 'kB'],
    ['icons, compressed', login!.iconKB, 'kB'],
    ['first paint', login!.firstPaint, 'references'],
    ['first control that reacts', login!.firstControl, 'references', 1.15],
  ])
  await note('Start on the conversations, signed in', [
    ['JavaScript, compressed', start!.scriptKB, 'kB', 150],
    ['first conversation', start!.content, 'references', 2.3],
  ])
  const line = await measureLine(sandbox.url, storageState, runs)
  await note('On a line of 150 ms and 1.6 Mbit/s, with an empty cache', [
    ['start on the conversations', line.startMs, 'ms', 4.1],
    ['files up to then', line.files, '', 15],
    ...line.taps.map(({ name, firstMs }): Row => [name, firstMs, 'ms']),
    ['the five taps', line.firstMs, 'ms'],
    ['the same with all code there', line.codeThereMs, 'ms'],
    ['the first time to that', line.firstMs / line.codeThereMs, 'times', 1],
    ['the second time', line.againMs, 'ms'],
    ['the same on a line without delay', line.undelayedMs, 'ms'],
    ['the second time to that', line.againMs / line.undelayedMs, 'times', 1.15],
  ])
  await note('On that line, while code is fetched ahead', [
    ['a chat, tapped at once', line.chatMs, 'ms'],
    ['a message, until it has arrived', line.busyMessageMs, 'ms'],
    ['the same when all code has come', line.calmMessageMs, 'ms'],
  ])
  const again = await measureReopening(sandbox.url, storageState, runs)
  await note('Opened again, with all files on the phone', [
    ['for comparison: a first start, no delay', again.firstMs, 'ms'],
    ['on the line of 150 ms', again.onLineMs, 'ms', 1.45],
    ['without a line', again.withoutLineMs, 'ms', 1.2],
  ])
  const chat = await measureChat(sandbox.url, storageState, runs)
  await note('A chat with 10,000 messages', [
    ['from the tap to its newest message', chat.firstMs, 'ms', 0.35],
    ['the second time', chat.againMs, 'ms', 0.16],
    ['messages scrolled back', chat.scrolledRows, ''],
    ['longest frame meanwhile', chat.longestFrameMs, 'ms', 0.2],
    ['memory after it', chat.heapGrowthMB, 'MB'],
  ])
  addCrowdedGroup(sandbox.state.im, '20001')
  const group = await measureGroup(sandbox.url, storageState, runs)
  await note('A group of 500', [
    ['from the tap to its members', group.openMs, 'ms', 0.21],
    ['longest frame while all unfold', group.longestFrameMs, 'ms', 0.18],
  ])
  const feed = await measureFeed(sandbox.url, storageState, runs)
  await note('The feed of moments', [
    ['moments scrolled through', feed.moments, ''],
    ['longest frame meanwhile', feed.longestFrameMs, 'ms', 0.12],
    ['frames over 50 ms', feed.slowFrames, ''],
  ])
  const tabs = await measureTabs(sandbox.url, storageState, runs)
  await note('The other tabs, first visit', [
    ['from the tap to the first news', tabs.newsMs, 'ms', 0.55],
    ['from a product to its chart', tabs.chartMs, 'ms', 1.2],
    ['from the tap to the day’s figures', tabs.businessMs, 'ms', 0.76],
    ['from the tap to the own profile', tabs.myMs, 'ms', 0.46],
  ])
  addManyFriends(sandbox.state, '20001')
  const contacts = await measureContacts(sandbox.url, storageState, runs)
  await note('2,000 contacts', [
    ['from the tap to the first friend', contacts.openMs, 'ms', 0.73],
    ['longest frame while scrolling', contacts.longestFrameMs, 'ms', 0.12],
    ['frames over 50 ms', contacts.slowFrames, ''],
  ])
  const picker = await measurePicker(sandbox.url, storageState, runs)
  await note('The user picker with as many', [
    ['from the tap to the first friend', picker.openMs, 'ms', 0.54],
    ['from a letter to its friends', picker.letterMs, 'ms', 0.28],
    ['from a tap to its tick', picker.tickMs, 'ms', 0.07],
  ])
  const stack = await measureStack(sandbox.url)
  await note('Page stack', [
    ['a page opened on top', stack.openMs, 'ms', 0.06],
    ['back to the page below', stack.backMs, 'ms', 0.05],
    ['memory after 200 pages', stack.heapGrowthMB, 'MB', 1],
  ])
  const referenceMs = median(references)!
  console.log(`\nOne reference is ${referenceMs.toFixed(0)} ms here.`)
  for (const section of sections) print(section, referenceMs)
} finally {
  sandbox.close()
}
