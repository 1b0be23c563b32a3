import sharp from 'sharp'

const SPOKES = 12
const SIZE = 76

/** Spokes that light up in turn. A GIF knows no half-transparent pixels, so the dim ones are grey. */
const drawFrame = (turn: number) =>
  Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${SIZE} ${SIZE}" width="${SIZE}" height="${SIZE}">
    ${Array.from({ length: SPOKES }, (_, spoke) => {
      const light = 255 - ((turn - spoke + SPOKES) % SPOKES) * 14
      return `<rect x="35" y="4" width="6" height="18" rx="3" fill="rgb(${light},${light},${light})"
        transform="rotate(${(spoke * 360) / SPOKES} 38 38)"/>`
    }).join('')}</svg>`)

export const drawSpinner = () =>
  sharp(
    Array.from({ length: SPOKES }, (_, turn) => drawFrame(turn)),
    { join: { animated: true } },
  ).gif({ delay: Array(SPOKES).fill(80), loop: 0, colours: 16 })
