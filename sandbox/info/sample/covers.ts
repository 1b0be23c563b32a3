/** The pictures of the news, as SVG text. One scene looks different in each of the day's lights. */

export const WIDTH = 640
export const HEIGHT = 400

interface Light {
  sky: [string, string]
  sun: string
  deep: string
}

const LIGHTS: Light[] = [
  { sky: ['#6fb1f5', '#e3f1ff'], sun: '#fff7d6', deep: '#174a93' },
  { sky: ['#f39c6b', '#ffe6bd'], sun: '#fff3cf', deep: '#6b3457' },
  { sky: ['#58b7c4', '#e8f8ee'], sun: '#ffffff', deep: '#12596b' },
]
/**
 * The ship picks from these with % 7, so that number and the length of the list have to change
 * together. Box 7 gets colour (21 + 1) % 7 = 1, unlike box 0 beneath it.
 */
const BOXES = ['#f4f6fa', '#e4572e', '#f4f6fa', '#2e86de', '#f2b632', '#f4f6fa', '#17a589']

/**
 * The join matters: an array put straight into a template would bring commas between the shapes.
 */
const repeat = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')

const rect = (x: number, y: number, width: number, height: number, fill: string, radius = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"/>`

/**
 * The opacity is set on the group and not on its two shapes, or their overlap would show as a
 * denser patch.
 */
const cloud = (x: number, y: number) =>
  `<g opacity=".75">${rect(x, y, 120, 26, '#fff', 13)}${rect(x + 26, y - 18, 58, 36, '#fff', 18)}</g>`

/**
 * x2 and y2 turn the gradient upright. Its bottom colour is reached at three quarters of the
 * height, y = 300, close to where the ship's water and the truck's road begin.
 */
const sky = ({ sky: [top, bottom], sun }: Light) =>
  `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${top}"/><stop offset=".75" stop-color="${bottom}"/></linearGradient>
  ${rect(0, 0, WIDTH, HEIGHT, 'url(#sky)')}<circle cx="520" cy="90" r="42" fill="${sun}"/>${cloud(60, 70)}${cloud(330, 48)}`

/**
 * x and y place the top left corner of the body and are not scaled. The feet stand at y + 76 *
 * size: about 251, 286 and 340 for the pasture's three cows, the larger ones lower and so nearer.
 */
const cow = (x: number, y: number, size: number, hide: string) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${rect(0, 0, 96, 50, hide, 16)}
  ${[6, 22, 64, 80].map(leg => rect(leg, 38, 10, 38, hide, 3)).join('')}${rect(-5, 6, 5, 38, hide, 2)}
  <path fill="${hide}" d="m78 2 26-12 8 30-26 16z"/>${rect(94, -16, 26, 36, '#f7efe4', 11)}${rect(84, -14, 14, 8, hide, 4)}
  ${rect(100, 8, 22, 14, '#e3a99a', 7)}<circle cx="108" cy="-3" r="2.5" fill="#2b2a2e"/></g>`

const candles = (color: string) =>
  repeat(13, index => {
    const [x, y] = [62 + index * 42, 250 - index * 11 + Math.sin(index * 1.7) * 34]
    const fill = index % 3 === 2 ? '#35c48d' : color
    // The wick is 3 wide and sits 9 in, the middle of a body of 21. It ends at y + 66, below even
    // the tallest body of 30 + 3 * 7 = 51.
    return rect(x + 9, y - 18, 3, 84, fill) + rect(x, y, 21, 30 + (index % 4) * 7, fill, 3)
  })

/** `progress`, from 0 to 1, moves what can move. */
const scenes = {
  // At 0.5 the ship is not shifted sideways; 0 and 1 move it by 350 to the left and right, while
  // the waves slide up to 40 leftwards. The twenty boxes stack upwards in rows of seven, so the
  // top row holds six.
  ship: (light: Light, progress: number) => `${sky(light)}${rect(0, 290, WIDTH, 110, light.deep)}
    <g transform="translate(${(progress - 0.5) * 700} ${Math.sin(progress * 25) * 2})">
    ${repeat(20, box => rect(190 + (box % 7) * 46, 228 - Math.floor(box / 7) * 26, 44, 24, BOXES[(box * 3 + (box >> 2)) % 7]!, 2))}
    ${rect(122, 160, 56, 94, '#fff', 3)}${rect(112, 150, 76, 20, '#fff', 3)}${rect(120, 156, 60, 7, light.deep)}${rect(138, 124, 18, 26, '#e4572e')}
    <path fill="#1c2438" d="M96 252h420l50-14-46 74H116z"/><path fill="#b8322f" d="M111 298h418l-9 14H116z"/></g>
    <g opacity=".3">${repeat(12, wave => rect(((wave * 173) % 620) - progress * 40, 324 + (wave % 4) * 18, 64, 4, '#fff', 2))}</g>`,
  // After each third column 14 is added to leave room for a post: column 2 ends at 216, the post
  // covers 221 to 232, column 3 begins at 236. Boxes 4, 11, 18 and 25 are left out as gaps.
  store: ({ deep, sky }: Light) => `${rect(0, 0, WIDTH, HEIGHT, sky[1])}${rect(0, 340, WIDTH, 60, deep)}
    ${repeat(27, box => {
      const [x, y] = [48 + (box % 9) * 58 + Math.floor((box % 9) / 3) * 14, 74 + Math.floor(box / 9) * 94]
      return box % 7 === 4
        ? ''
        : rect(x, y, 52, 64, box % 4 ? '#d9a86c' : '#fff', 3) +
            rect(x + 10, y + 32, 32, 18, box % 4 ? '#fff' : sky[0], 2)
    })}
    ${repeat(3, shelf => rect(32, 138 + shelf * 94, 580, 10, '#f07b1d'))}${repeat(4, post => rect(32 + post * 189, 46, 11, 296, deep))}`,
  pasture: (light: Light) => `${sky(light)}<path fill="#8cc474" d="M0 230q150-80 330-20t310-20v210H0z"/>
    <path fill="#5ea653" d="M0 290q220-70 400-20t240 0v130H0z"/>
    ${cow(440, 205, 0.6, '#2f2b2c')}${cow(70, 225, 0.8, '#2f2b2c')}${cow(240, 230, 1.45, '#8a4526')}`,
  truck: (
    light: Light,
  ) => `${sky(light)}<path fill="${light.deep}" opacity=".25" d="m0 300 120-130 110 90 130-120 280 160z"/>
    ${rect(0, 300, WIDTH, 100, '#454b5c')}${repeat(6, dash => rect(dash * 120, 356, 64, 6, '#fff'))}
    ${rect(110, 150, 310, 136, '#fff', 8)}${rect(110, 250, 310, 14, light.deep)}
    <path stroke="#2e86de" stroke-width="7" stroke-linecap="round" d="M265 172v60m-26-45 52 30m0-30-52 30"/>
    <path fill="#e4572e" d="M428 186h66l36 52v56H428z"/><path fill="#dff0ff" d="M448 200h40l26 38h-66z"/>${rect(110, 286, 330, 10, '#1c2438')}
    ${[165, 225, 480].map(x => `<circle cx="${x}" cy="302" r="17" fill="#c9ced9" stroke="#1c2438" stroke-width="16"/>`).join('')}`,
  steak: ({ deep }: Light) => `${rect(0, 0, WIDTH, HEIGHT, deep)}${rect(70, 50, 500, 300, '#d9a86c', 36)}
    <path fill="#bf3b3b" stroke="#fbeadb" stroke-width="16" d="M150 200c-6-70 70-104 160-96s186 30 180 104-84 92-150 76-182 10-190-84z"/>
    <path fill="none" stroke="#fbeadb" stroke-width="5" stroke-linecap="round" opacity=".85"
      d="M300 112q-24 60 10 90t22 76M310 202q70-30 166-6M200 170q30 0 48 22m-52 34q36-8 62 14m100-96q30 0 52 20m-34 74q30-14 60-2"/>
    <g fill="#4c8f47">${repeat(6, leaf => `<ellipse cx="${452 + leaf * 15}" cy="${322 - leaf * 9}" rx="5" ry="19" transform="rotate(${leaf % 2 ? 100 : 10} ${452 + leaf * 15} ${322 - leaf * 9})"/>`)}</g>`,
  chart: ({ deep }: Light) => `${rect(0, 0, WIDTH, HEIGHT, deep)}
    <g opacity=".15">${repeat(5, line => rect(0, 60 + line * 70, WIDTH, 2, '#fff'))}</g>${candles('#ff6b6b')}`,
  // The bars share a foot at y = 340, as what lowers a top also shortens its bar: bar 3 begins at
  // 290 - 66 + 26 = 250 and is 50 + 66 - 26 = 90 high.
  report: ({
    deep,
    sky,
  }: Light) => `${rect(0, 0, WIDTH, HEIGHT, sky[0])}<circle cx="560" cy="380" r="220" fill="${sky[1]}" opacity=".45"/>
    <g transform="rotate(7 320 200)" opacity=".6">${rect(220, 44, 250, 330, '#fff', 10)}</g>${rect(190, 40, 250, 330, '#fff', 10)}
    ${rect(216, 72, 140, 16, deep, 4)}${repeat(3, line => rect(216, 108 + line * 20, 198 - line * 30, 8, '#d5d9e3', 4))}
    ${repeat(5, bar => rect(218 + bar * 41, 290 - bar * 22 + (bar % 2) * 26, 28, 50 + bar * 22 - (bar % 2) * 26, bar === 4 ? '#f07b1d' : deep, 3))}`,
}

export type Scene = keyof typeof scenes

/**
 * light must be a whole number from 0 up and wraps round: 4 % 3 = 1 gives the second light. Scenes
 * that declare no progress ignore it.
 */
export const drawScene = (scene: Scene, light: number, progress = 0.5) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" viewBox="0 0 ${WIDTH} ${HEIGHT}">${scenes[scene](LIGHTS[light % LIGHTS.length]!, progress)}</svg>`
