/** Makes the sandbox's news video anew: `npx tsx scripts/sample-video.ts`. A browser draws and encodes it. */
import { readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'
import { drawScene, HEIGHT, WIDTH } from '../sandbox/info/sample/covers.ts'
import { findBrowser } from './setup.mjs'

const RATE = 15
const SECONDS = 10
const CAPTIONS = [
  '装船：一柜二十七吨',
  '海运：零下十八度，四十五天',
  '到港：换单、报关、查验',
  '入库：约五个工作日',
]

const pathOf = (file: string) => fileURLToPath(new URL(file, import.meta.url))

const frames = Array.from({ length: RATE * SECONDS }, (_, frame) => {
  const progress = frame / (RATE * SECONDS)
  const caption = `<text x="${WIDTH / 2}" y="128" font-family="sans-serif" font-size="30" font-weight="700" fill="#1c2438"
    text-anchor="middle">${CAPTIONS[Math.floor(progress * CAPTIONS.length)]}</text>`
  return drawScene('ship', 0, 0.3 + progress * 0.45).replace('</svg>', `${caption}</svg>`)
})

const browser = await chromium.launch({ executablePath: findBrowser() })
const page = await browser.newPage()
// Encoders exist on secure origins only.
await page.route('http://localhost/**', route =>
  route.request().url().endsWith('.mjs')
    ? route.fulfill({
        contentType: 'text/javascript',
        body: readFileSync(pathOf('../node_modules/mediabunny/dist/bundles/mediabunny.mjs')),
      })
    : route.fulfill({ contentType: 'text/html', body: '<canvas></canvas>' }),
)
await page.goto('http://localhost/')

const bytes = await page.evaluate(
  async ({ frames, rate, size, library }) => {
    const media = (await import(library)) as typeof import('mediabunny')
    const canvas = Object.assign(document.querySelector('canvas')!, size)
    const codec = (await media.getFirstEncodableVideoCodec(['avc', 'vp9'], size))!
    const source = new media.CanvasSource(canvas, { codec, bitrate: 160_000, keyFrameInterval: 5 })
    const target = new media.BufferTarget()
    const output = new media.Output({ format: new media.Mp4OutputFormat({ fastStart: 'in-memory' }), target })
    output.addVideoTrack(source, { frameRate: rate })
    await output.start()
    for (const [index, drawing] of frames.entries()) {
      const image = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(drawing)}` })
      await image.decode()
      canvas.getContext('2d')!.drawImage(image, 0, 0)
      await source.add(index / rate, 1 / rate)
    }
    await output.finalize()
    return [...new Uint8Array(target.buffer!)]
  },
  { frames, rate: RATE, size: { width: WIDTH, height: HEIGHT }, library: '/encoder.mjs' },
)
await browser.close()
writeFileSync(pathOf('../sandbox/info/sample/voyage.mp4'), new Uint8Array(bytes))
