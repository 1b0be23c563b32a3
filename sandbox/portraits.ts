/** Pictures of the sample people and companies, as SVG text. */
import { companies } from './people.ts'

interface Face {
  hair: keyof typeof HAIR
  hairColor?: string
  skin?: string
  clothes: string
  wall: string
  wears?: (keyof typeof EXTRAS)[]
}

const BLACK = '#24262e'
const BROWN = '#3b2c28'
const GREY = '#8d9098'

/** Each style draws what hangs behind the head, then what lies over the forehead. */
const HAIR = {
  short: ['', 'M30 44C27 22 38 15 51 15s24 8 20 29l-3-1c0-8-2-12-6-15-8 3-18 3-25 0-3 3-4 8-4 15z'],
  parted: ['', 'M30 43c-4-20 7-29 21-29 15 0 23 10 20 30l-3-1c0-6-2-10-5-14-10 1-20-2-24-7 0 5-5 10-6 21z'],
  crew: ['', 'M31 40c-1-17 7-24 19-24s20 7 19 24l-2-1c-1-6-2-9-5-12H38c-3 3-4 6-5 12z'],
  high: [
    '',
    'M31 45c-4-8-2-20 5-26 9-6 20-6 28 0 7 6 9 18 5 26l-2-2c0-9-1-14-5-19-7-3-17-3-24 0-4 5-5 10-5 19z',
  ],
  bob: [
    'M27 42c0-18 9-28 23-28s23 10 23 28c0 10 1 18-3 24H30c-4-6-3-14-3-24z',
    'M30 43c-1-18 8-27 20-27s21 9 20 27c-4-3-6-7-7-11-8 2-18 2-26 0-1 4-3 8-7 11z',
  ],
  long: [
    'M27 42c0-18 9-28 23-28s23 10 23 28c0 14 3 26 6 38H21c3-12 6-24 6-38z',
    'M30 45c-2-19 7-29 20-29s22 10 20 29c-3-8-10-15-18-19-4 7-14 11-22 19z',
  ],
  tail: [
    'M64 22c12-2 19 8 17 20-1 9 1 15 4 19-10 1-16-5-17-14-1-8 0-14-4-25z',
    'M31 43c-3-18 7-27 19-27s22 9 19 27c-2-8-6-14-13-18-6 5-19 6-25 18z',
  ],
  bun: [
    'M40 13a10 9 0 1 1 20 0 10 9 0 1 1-20 0z',
    'M31 44c-3-18 7-27 19-27s22 9 19 27c-2-9-8-16-19-17-11 1-17 8-19 17z',
  ],
}

const EXTRAS = {
  glasses: `<g fill="none" stroke="#3c4050" stroke-width="1.6"><rect x="35.5" y="39" width="12" height="9" rx="4"/>
    <rect x="52.5" y="39" width="12" height="9" rx="4"/><path d="M47.5 42.5q2.5-1.5 5 0"/></g>`,
  tie: '<path fill="#fff" d="m40 72 10 11 10-11 4 4-8 24H44l-8-24z"/><path fill="#b8322f" d="m47 80 3-3 3 3-1 4 2 16h-8l2-16z"/>',
  collar: '<path fill="#fff" d="m41 71 9 11-7 6-7-13zm18 0-9 11 7 6 7-13z"/>',
  cap: '<path fill="#f07b1d" d="M30 34c0-14 8-21 20-21s20 7 20 21z"/><path fill="#c95f0c" d="M28 33q22-7 44 0l3 4q-25-6-50 0z"/>',
  beard:
    '<path fill="#2b2a2e" d="M33 48c1 14 7 21 17 21s16-7 17-21c-2 5-5 7-8 7-6-2-12-2-18 0-3 0-6-2-8-7z"/>',
  headset: `<path fill="none" stroke="#fff" stroke-width="3" d="M30 42C29 8 71 8 70 42"/>
    <g fill="#fff"><rect x="26" y="39" width="7" height="13" rx="3.5"/><rect x="67" y="39" width="7" height="13" rx="3.5"/></g>
    <path fill="none" stroke="#fff" stroke-width="2" d="M70 51q-2 9-13 10"/>`,
}

const SERVICE: Face = { hair: 'bun', clothes: '#0b3fae', wall: '#7fa6f8', wears: ['collar', 'headset'] }

const faces: Record<string, Face> = {
  10001: SERVICE,
  20001: { hair: 'short', hairColor: GREY, clothes: '#27395c', wall: '#cfdcf5', wears: ['tie', 'glasses'] },
  20002: { hair: 'long', clothes: '#d8596b', wall: '#fbe3dc' },
  20003: { hair: 'parted', clothes: '#5f8fd6', wall: '#e3ebdf', wears: ['collar', 'glasses'] },
  20004: { hair: 'bob', hairColor: BROWN, clothes: '#6d6f86', wall: '#ece4f4', wears: ['collar', 'glasses'] },
  20005: { hair: 'high', skin: '#e5b18d', clothes: '#3d4a45', wall: '#d9e6e0', wears: ['collar'] },
  20006: { hair: 'tail', clothes: '#f3f5fa', wall: '#a9c6ee' },
  20007: { hair: 'parted', hairColor: BROWN, clothes: '#1d8f8a', wall: '#fbeccb' },
  20008: { hair: 'bun', clothes: '#c23b3b', wall: '#f7e1d0' },
  20009: { hair: 'crew', skin: '#dca27c', clothes: '#24459a', wall: '#cfe8d2', wears: ['beard'] },
  20010: { hair: 'crew', skin: '#e5b18d', clothes: '#44556b', wall: '#dfe5ec', wears: ['cap'] },
  20011: { hair: 'bob', clothes: '#f2b632', wall: '#d8ecf3' },
  20012: { hair: 'short', clothes: '#8798b3', wall: '#f0ead9', wears: ['collar'] },
  20014: { hair: 'parted', clothes: '#3f7d5a', wall: '#e6e9f5', wears: ['collar'] },
  20015: { hair: 'long', hairColor: BROWN, clothes: '#7aa5d8', wall: '#f6ebe0', wears: ['glasses'] },
  20016: { hair: 'high', clothes: '#8c2f2a', wall: '#f3e6cf', wears: ['tie'] },
}

/** System accounts get a symbol in place of a face. */
const signs: Record<string, [color: string, drawing: string]> = {
  10002: ['#12a594', 'M22 28h56v36H50L36 77V64H22z'],
  10003: ['#f08a24', 'M28 20h44v60H28zm8 32 10 10 19-20-5-5-14 15-5-5z'],
  10004: ['#e5484d', 'M50 20c13 0 20 9 20 21v17l7 9H23l7-9V41c0-12 7-21 20-21zm-8 51h16a8 8 0 0 1-16 0z'],
}

const frame = (content: string, box = '0 0 100 100') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}">${content}</svg>`

function drawFace({ hair, hairColor = BLACK, skin = '#f3c9a5', clothes, wall, wears = [] }: Face) {
  const [behind, front] = HAIR[hair]
  const wear = (...names: (keyof typeof EXTRAS)[]) =>
    names
      .filter(name => wears.includes(name))
      .map(name => EXTRAS[name])
      .join('')
  return frame(
    `<path fill="${wall}" d="M0 0h100v100H0z"/>
    <path fill="${hairColor}" d="${behind}"/>
    <path fill="${clothes}" d="M12 100c0-17 12-25 29-28h18c17 3 29 11 29 28z"/>
    <path fill="${skin}" d="M42 58h16v14q-8 10-16 0z"/><path fill="#000" opacity=".1" d="M42 62q8 8 16 0v5q-8 6-16 0z"/>
    ${wear('tie', 'collar')}
    <g fill="${skin}"><circle cx="31.5" cy="45" r="4"/><circle cx="68.5" cy="45" r="4"/>
      <path d="M32 38c0-13 7-19 18-19s18 6 18 19c0 17-6 28-18 28S32 55 32 38z"/></g>
    ${wear('beard')}
    <g fill="#2b2a2e"><circle cx="42" cy="43.5" r="1.9"/><circle cx="58" cy="43.5" r="1.9"/></g>
    <g fill="none" stroke="${hairColor}" stroke-width="1.8" stroke-linecap="round"><path d="M38 37.5q4-2 7-.5M55 37q3-1.5 7 .5"/></g>
    <path fill="none" stroke="#000" stroke-opacity=".2" stroke-width="1.5" stroke-linecap="round" d="M50 45v5q-1 1-2 .5"/>
    <path fill="#fff" stroke="#b3543f" stroke-width="1.3" stroke-linejoin="round" d="M44.5 55.5q5.5 1.5 11 0-5.5 6-11 0z"/>
    <path fill="${hairColor}" d="${front}"/>${wear('cap', 'glasses', 'headset')}`,
    '8 3 84 84',
  )
}

/** The portrait of a sample account; `undefined` for somebody who has not chosen one. */
export function portraitOf(userId: string) {
  const sign = signs[userId]
  if (sign)
    return frame(
      `<path fill="${sign[0]}" d="M0 0h100v100H0z"/><path fill="#fff" fill-rule="evenodd" d="${sign[1]}"/>`,
    )
  return faces[userId] && drawFace(faces[userId])
}

const COMPANY_COLORS = ['#0b57d0', '#c4342d', '#0f8a6c', '#b5651d', '#5b6b84']

/** A company's sign: the first two characters of its name on its colour. */
export function companyPictureOf(groupId: string) {
  const place = companies.findIndex(company => company.groupId === groupId)
  if (place < 0) return
  const color = COMPANY_COLORS[place % COMPANY_COLORS.length]
  return frame(`<path fill="${color}" d="M0 0h100v100H0z"/>
    <path fill="#fff" opacity=".14" d="M0 66 34 40l22 14 44-34v80H0z"/>
    <text x="50" y="62" fill="#fff" font-family="sans-serif" font-size="34" font-weight="700"
      text-anchor="middle">${companies[place]!.groupName.slice(0, 2)}</text>`)
}
