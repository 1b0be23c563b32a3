import { BLUE, GREEN, GREY, icon, INK, ORANGE, picture, RED, type Picture } from './draw.ts'

const MIST = '#edf3ff'
const LIGHT = '#d3e1fc'
const SKY = '#a6c3f9'

const rect = (x: number, y: number, width: number, height: number, fill: string, rx = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${rx}" fill="${fill}"/>`
const lines = (x: number, y: number, gap: number, widths: number[], fill = LIGHT, height = 6) =>
  widths.map((width, index) => rect(x, y + index * gap, width, height, fill, height / 2)).join('')

/** A slice of beef in a box of 100 by 100. */
export const steak = (
  x: number,
  y: number,
  size: number,
) => `<g transform="translate(${x} ${y}) scale(${size / 100})">
  <path fill="#fbe3d6" d="M13 49C9 27 27 11 51 12c23 1 40 13 40 33 0 19-14 23-21 33-8 11-23 13-35 7C22 78 17 66 13 49z"/>
  <path fill="#d5434a" d="M20 48c-3-17 11-30 31-29 19 0 33 10 33 26 0 15-13 19-20 29-6 9-17 11-26 6-10-6-15-18-18-32z"/>
  <path fill="none" stroke="#f4b3ac" stroke-width="3.5" stroke-linecap="round"
    d="M31 39q9-10 22-8M34 52q8-2 12 5t12 3M65 34q8 4 8 12M40 68q6 5 13 1"/>
  <circle cx="60" cy="45" r="8" fill="#fbe3d6"/><circle cx="60" cy="45" r="4" fill="#e9b9a0"/></g>`

const emptyBox = `<ellipse cx="100" cy="150" rx="80" ry="11" fill="${MIST}"/>
  <path fill="${SKY}" d="m46 70 54-22 54 22-54 24z"/><path fill="${LIGHT}" d="M46 70v56l54 24V94z"/>
  <path fill="#bcd1fa" d="M154 70v56l-54 24V94z"/>
  <path fill="${MIST}" stroke="${LIGHT}" stroke-width="1.5" d="m46 70-20 18 54 24 20-18zm108 0 20 18-54 24-20-18z"/>
  ${icon('snowflake-line', '#fff', 60, 112, 26)}`

const silhouette = (wall: string, figure: string) =>
  `${rect(0, 0, 100, 100, wall)}<circle cx="50" cy="41" r="17" fill="${figure}"/>
  <path fill="${figure}" d="M15 100c0-22 15-34 35-34s35 12 35 34z"/>`

/** A badge at the lower right of a drawing of 200 by 200. */
const done = `<circle cx="150" cy="146" r="30" fill="#fff"/><circle cx="150" cy="146" r="25" fill="${GREEN}"/>
  ${icon('check-line', '#fff', 133, 129, 34)}`

const phone = (screen: string) => `<ellipse cx="100" cy="184" rx="66" ry="8" fill="${MIST}"/>
  ${rect(56, 18, 88, 164, INK, 16)}${rect(61, 23, 78, 154, '#fff', 12)}${rect(88, 27, 24, 5, INK, 2.5)}${screen}`

/** What to photograph, on the tile of an upload slot. */
const paper = (content: string) => picture(330, 208, `${rect(0, 0, 330, 208, MIST, 12)}${content}`)
const card = (content: string) => paper(`${rect(45, 30, 240, 148, '#fff', 12)}${content}`)
const portrait = (x: number, y: number, width: number, height: number) =>
  `<svg x="${x}" y="${y}" width="${width}" height="${height}" viewBox="0 0 100 100" preserveAspectRatio="xMidYMin slice">${silhouette(LIGHT, SKY)}</svg>`
const seal = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size / 60})" opacity=".85"><circle cx="30" cy="30" r="26" fill="none" stroke="${RED}" stroke-width="4"/>
  ${icon('star-fill', RED, 16, 15, 28)}</g>`
const letter = (content: string) =>
  paper(`${rect(100, 14, 130, 180, '#fff', 6)}${rect(137, 30, 56, 9, SKY, 4)}${content}`)

const videoButton = `<circle cx="24" cy="24" r="22.5" fill="#0006" stroke="#fff" stroke-width="2.5"/>
  <path fill="#fff" d="M19 15.500v17a1 1 0 0 0 1.5.900l13.5-8.500a1 1 0 0 0 0-1.800L20.5 14.600a1 1 0 0 0-1.5.900z"/>`

const recorder = (rings: string, fill: string) =>
  picture(
    260,
    260,
    `${rings}<circle cx="130" cy="130" r="78" fill="${fill}"/>${icon('mic-fill', '#fff', 92, 92, 76)}`,
  )

/** A company's grade: the more letters, the deeper the colour of its family. */
const GRADES: Record<string, [from: string, to: string]> = {
  AAA: ['#f7b733', '#e8750a'],
  AA: ['#f9c356', '#f08f1f'],
  A: ['#fbd07a', '#f3a53b'],
  BBB: ['#2f6ff2', '#0040c4'],
  BB: ['#5a8df5', '#2160e0'],
  B: ['#86adf8', '#4a80ec'],
  CCC: ['#2bb3a3', '#0b8576'],
  CC: ['#55c5b7', '#21a091'],
  C: ['#82d5ca', '#47b5a8'],
  No: ['#c3c6d1', '#a4a7b6'],
}
const gradeBadge = (grade: string, [from, to]: [string, string]) => {
  const text = grade === 'No' ? '未评级' : grade
  const width = grade === 'No' ? 92 : 46 + grade.length * 17
  return picture(
    width,
    36,
    `<linearGradient id="g"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <rect width="${width}" height="36" rx="18" fill="url(#g)"/>
    ${grade === 'No' ? '' : icon('vip-crown-2-fill', '#fff', 9, 7, 22)}
    <text x="${grade === 'No' ? width / 2 : (width + 24) / 2}" y="${grade === 'No' ? 26 : 26.5}" fill="#fff" text-anchor="middle"
      font-family="${grade === 'No' ? 'Noto Sans CJK SC' : 'Liberation Sans'}" font-weight="700" font-size="${grade === 'No' ? 22 : 24}">${text}</text>`,
  )
}

const banner = (from: string, to: string, art: string) =>
  picture(
    702,
    220,
    `<linearGradient id="g"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <rect width="702" height="220" rx="16" fill="url(#g)"/><circle cx="590" cy="110" r="140" fill="#fff" opacity=".08"/>${art}`,
  )

/** Larger drawings, by their path under `public/static`. */
export const scenes: Record<string, Picture> = {
  'img/index/invite': picture(
    420,
    320,
    `<ellipse cx="105" cy="150" rx="86" ry="8" fill="${MIST}"/>
    <path fill="${SKY}" d="m30 72 75-50 75 50v70H30z"/>${rect(50, 14, 110, 110, MIST, 8)}${steak(75, 22, 60)}
    <path fill="#7fa6f8" d="m30 72 75 46 75-46v68a8 8 0 0 1-8 8H38a8 8 0 0 1-8-8z"/>
    <path fill="${BLUE}" d="m32 145 73-44 73 44a8 8 0 0 1-6 3H38a8 8 0 0 1-6-3z"/>
    ${icon('snowflake-line', SKY, 6, 22, 24)}${icon('snowflake-line', LIGHT, 180, 36, 20)}`,
    '0 0 210 160',
  ),
  'img/index/inviteGround.jpg': picture(
    750,
    640,
    `<linearGradient id="g" x2="0" y2="1"><stop stop-color="${BLUE}"/><stop offset="1" stop-color="#7fa6f8"/></linearGradient>
    ${rect(0, 0, 750, 640, 'url(#g)')}${icon('snowflake-line', '#ffffff22', 520, -30, 300)}
    ${icon('snowflake-line', '#ffffff22', -50, 150, 190)}`,
  ),
  'icon/utils/searchEmpty': picture(
    160,
    136,
    `${emptyBox}<circle cx="148" cy="52" r="20" fill="#fff" fill-opacity=".7" stroke="${BLUE}" stroke-width="6"/>
    <path stroke="${BLUE}" stroke-width="9" stroke-linecap="round" d="m165 69 13 13"/>`,
    '0 4 200 164',
  ),
  'icon/utils/empty': picture(
    160,
    160,
    `${rect(0, 0, 200, 200, MIST, 14)}<g transform="translate(16 12) scale(.84)">${emptyBox}</g>`,
    '0 0 200 200',
  ),
  'icon/utils/noMessage': picture(
    160,
    136,
    `<ellipse cx="100" cy="152" rx="72" ry="10" fill="${MIST}"/>
    <path fill="${SKY}" d="M84 34h78a14 14 0 0 1 14 14v42a14 14 0 0 1-14 14h-4v20l-22-20H84a14 14 0 0 1-14-14V48a14 14 0 0 1 14-14z"/>
    <path fill="${LIGHT}" d="M38 56h82a14 14 0 0 1 14 14v46a14 14 0 0 1-14 14H68l-24 20v-20h-6a14 14 0 0 1-14-14V70a14 14 0 0 1 14-14z"/>
    <g fill="#fff"><circle cx="55" cy="93" r="7"/><circle cx="79" cy="93" r="7"/><circle cx="103" cy="93" r="7"/></g>`,
    '0 10 200 164',
  ),

  'img/information/default-goods-img': picture(
    160,
    160,
    `${rect(0, 0, 100, 100, MIST)}${steak(11, 14, 78)}${icon('snowflake-line', SKY, 72, 8, 18)}`,
    '0 0 100 100',
  ),
  'img/information/default-user-img': picture(160, 160, silhouette(LIGHT, '#8fb0f0'), '0 0 100 100'),
  'icon/user/errorImage.jpeg': picture(160, 160, silhouette('#e6e8ee', '#b9bdca'), '0 0 100 100'),
  'img/index/videoImg': picture(
    320,
    400,
    `${rect(0, 0, 320, 400, '#2b3040')}${icon('film-line', '#565d73', 116, 156, 88)}`,
  ),
  'img/index/videoPlayBtn': picture(72, 72, videoButton, '0 0 48 48'),

  'icon/chat/recordBefore': recorder(`<circle cx="130" cy="130" r="100" fill="${MIST}"/>`, BLUE),
  'icon/chat/recording': recorder(
    `<circle cx="130" cy="130" r="130" fill="#ffe9e8"/><circle cx="130" cy="130" r="104" fill="#ffcfcc"/>`,
    RED,
  ),

  ...Object.fromEntries(
    Object.entries(GRADES).map(([grade, colors]) => [
      `icon/level/companyLevel${grade}`,
      gradeBadge(grade, colors),
    ]),
  ),

  'icon/user/hasAssociated': picture(
    240,
    240,
    `${phone(`${icon('smartphone-line', SKY, 76, 66, 48)}${lines(78, 126, 12, [44, 30])}`)}${done}`,
    '0 0 200 200',
  ),
  'icon/user/validPhone': picture(
    240,
    240,
    phone(
      `${icon('shield-keyhole-fill', BLUE, 76, 50, 48)}${[72, 87, 102, 117].map(x => rect(x, 112, 11, 15, LIGHT, 3)).join('')}${rect(72, 140, 56, 14, BLUE, 7)}`,
    ),
    '0 0 200 200',
  ),
  'icon/user/ralNme': picture(
    240,
    240,
    `<ellipse cx="100" cy="172" rx="76" ry="9" fill="${MIST}"/>${rect(20, 44, 160, 108, LIGHT, 14)}${rect(20, 44, 160, 24, BLUE, 14)}${rect(20, 58, 160, 12, BLUE)}
    <svg x="34" y="82" width="46" height="56" viewBox="0 0 100 100" preserveAspectRatio="xMidYMin slice">${silhouette('#fff', SKY)}</svg>
    ${lines(94, 88, 18, [70, 54, 32], '#fff', 8)}${done}`,
    '0 0 200 200',
  ),
  'icon/user/scanFace': picture(
    300,
    300,
    `<circle cx="100" cy="100" r="72" fill="${MIST}"/>
    <svg x="48" y="48" width="104" height="104" viewBox="0 0 100 100"><path fill="#8fb0f0" d="M20 100c0-17 13-26 30-26s30 9 30 26z"/>
      <path fill="#fbe0cc" d="M28 42c0-17 9-26 22-26s22 9 22 26c0 20-9 34-22 34S28 62 28 42z"/>
      <path fill="${INK}" d="M27 44C22 20 34 10 50 10s28 10 23 34l-4-2c0-8-3-13-7-16-8 3-18 3-25 0-4 4-6 10-6 16z"/>
      <g fill="${INK}"><circle cx="41" cy="46" r="2.5"/><circle cx="59" cy="46" r="2.5"/></g>
      <path fill="none" stroke="#b3543f" stroke-width="2.5" stroke-linecap="round" d="M43 61q7 5 14 0"/></svg>
    <path fill="none" stroke="${BLUE}" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"
      d="M18 52V32a14 14 0 0 1 14-14h20M148 18h20a14 14 0 0 1 14 14v20M182 148v20a14 14 0 0 1-14 14h-20M52 182H32a14 14 0 0 1-14-14v-20"/>
    <path stroke="${BLUE}" stroke-width="4" stroke-linecap="round" d="M26 104h148"/>`,
    '0 0 200 200',
  ),

  'icon/user/idCardHeader': card(
    `${lines(64, 56, 22, [56, 90, 74], LIGHT, 9)}${lines(64, 148, 22, [150], SKY, 9)}${portrait(202, 50, 62, 78)}`,
  ),
  'icon/user/idCardFoot': card(
    `<circle cx="92" cy="72" r="24" fill="#fde3e1"/>${icon('government-fill', RED, 76, 55, 32)}
    ${lines(130, 58, 24, [130, 92], SKY, 10)}${lines(100, 130, 20, [140, 140], LIGHT, 9)}`,
  ),
  'icon/user/passport1': card(
    `${portrait(62, 48, 66, 80)}${lines(144, 54, 20, [110, 80, 96, 64], LIGHT, 9)}${lines(62, 144, 14, [206, 206], SKY, 7)}`,
  ),
  'icon/user/passport2': card(
    `${rect(164, 30, 2, 148, LIGHT)}<g fill="none" stroke-width="4"><circle cx="104" cy="84" r="27" stroke="${SKY}"/><rect x="188" y="58" width="72" height="40" rx="6" stroke="#f3a7a3"/></g>
    ${icon('plane-line', SKY, 88, 68, 32)}${lines(200, 70, 12, [48, 30], '#f3a7a3', 5)}${lines(66, 138, 16, [78, 54], LIGHT, 7)}${lines(186, 138, 16, [78, 54], LIGHT, 7)}`,
  ),
  'icon/user/sale': paper(
    `${rect(40, 22, 250, 164, '#fff', 8)}<rect x="49" y="31" width="232" height="146" rx="4" fill="none" stroke="#f0c98a" stroke-width="3"/>
    ${icon('government-fill', RED, 151, 38, 28)}${rect(117, 70, 96, 12, SKY, 6)}${lines(68, 98, 19, [130, 104, 120, 80], LIGHT, 8)}${seal(210, 108, 60)}`,
  ),
  'icon/user/company': letter(`${lines(116, 54, 16, [98, 98, 98, 70], LIGHT, 7)}${seal(164, 128, 54)}`),
  'icon/user/takenPositive': letter(
    `${lines(116, 54, 14, [98, 98, 98, 98, 70], '#c9ccd8', 6)}${lines(116, 140, 14, [40, 52], '#c9ccd8', 6)}${seal(164, 128, 54)}
    <text x="165" y="116" fill="${GREY}" opacity=".55" font-family="Noto Sans CJK SC" font-weight="700" font-size="40" text-anchor="middle" transform="rotate(-18 165 104)">样例</text>`,
  ),

  'icon/cia/factor/factor_top_banner1': banner(
    '#0a47c9',
    '#3f83fb',
    `<g fill="#fff">${[40, 66, 52, 92, 118].map((height, index) => `<rect x="${498 + index * 34}" y="${176 - height}" width="20" height="${height}" rx="4" opacity="${0.25 + index * 0.1}"/>`).join('')}</g>
    <path fill="none" stroke="#ffd36b" stroke-width="5" stroke-linecap="round" stroke-linejoin="round" d="m500 118 36-26 34 16 36-44 38-20"/><circle cx="644" cy="44" r="8" fill="#ffd36b"/>`,
  ),
  'icon/cia/factor/factor_top_banner2': banner(
    '#0b8577',
    '#2cc4b4',
    `<g stroke="#fff" stroke-opacity=".5" stroke-width="4"><path d="m590 110-66-46m66 46 70-42m-70 42-52 54m52-54 62 50"/></g>
    <circle cx="590" cy="110" r="34" fill="#fff"/>${icon('equalizer-2-fill', '#0e9f8f', 570, 90, 40)}
    ${[
      [524, 64, ORANGE],
      [660, 68, '#ffd36b'],
      [538, 164, '#fff'],
      [652, 160, '#8fe0ff'],
    ]
      .map(([x, y, fill]) => `<circle cx="${x}" cy="${y}" r="15" fill="${fill}"/>`)
      .join('')}`,
  ),
}
