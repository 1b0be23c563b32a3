/** Makes the ring tone anew: `npx tsx scripts/ring-tone.ts`. */
import { mkdirSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const RATE = 11025
const SECONDS = 2.8
const BEAT = 0.15

/** Beat and tone, in half tones from A4: two rising figures, then a rest before the player starts again. */
const MELODY = [
  [0, -5],
  [1, 2],
  [2, 7],
  [3, 11],
  [5, 7],
  [6, 14],
  [8, -3],
  [9, 4],
  [10, 9],
  [11, 12],
  [13, 16],
] as const

/** A struck bar: its tone fades slowly, its overtone at once. */
const strike = (frequency: number, time: number) =>
  Math.min(1, time * 400) *
  (Math.sin(2 * Math.PI * frequency * time) * Math.exp(-time * 5) +
    0.3 * Math.sin(2 * Math.PI * 4 * frequency * time) * Math.exp(-time * 22))

const sound = new Float32Array(RATE * SECONDS)
for (const [beat, tone] of MELODY) {
  const frequency = 440 * 2 ** (tone / 12)
  const start = Math.round(beat * BEAT * RATE)
  for (let place = start; place < sound.length; place++)
    sound[place]! += strike(frequency, (place - start) / RATE)
}

const loudest = sound.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
const wave = Buffer.alloc(44 + sound.length * 2)
wave.write('RIFF', 0)
wave.writeUInt32LE(36 + sound.length * 2, 4)
wave.write('WAVEfmt ', 8)
wave.writeUInt32LE(16, 16)
wave.writeUInt16LE(1, 20)
wave.writeUInt16LE(1, 22)
wave.writeUInt32LE(RATE, 24)
wave.writeUInt32LE(RATE * 2, 28)
wave.writeUInt16LE(2, 32)
wave.writeUInt16LE(16, 34)
wave.write('data', 36)
wave.writeUInt32LE(sound.length * 2, 40)
sound.forEach((value, place) => {
  const fade = Math.min(1, (sound.length - place) / (0.1 * RATE))
  wave.writeInt16LE(Math.round((value / loudest) * fade * 29000), 44 + place * 2)
})

const folder = fileURLToPath(new URL('../public/static/mp3/', import.meta.url))
mkdirSync(folder, { recursive: true })
writeFileSync(`${folder}in.wav`, wave)
