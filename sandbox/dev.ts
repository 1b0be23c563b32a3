import { createServer } from 'vite'
import { choosePort } from './port.ts'
import { greet, serve } from './serve.ts'

const port = await choosePort(5173)
const vite = await createServer({
  server: {
    middlewareMode: true,
    ws: { port: port + 10_000 },
    hmr: { port: port + 10_000 },
    // What a test run builds must not reload the pages here.
    watch: { ignored: ['**/.cache/journeys*/**'] },
    // Ready before the first visit.
    warmup: { clientFiles: ['src/main.ts', 'src/**/*.vue'] },
  },
  appType: 'spa',
  // Servers side by side must not clear each other's prepared packages, nor find one only when its screen opens.
  cacheDir: `node_modules/.vite/${port}`,
  optimizeDeps: { entries: ['src/**/*.vue'] },
})
await serve(vite.middlewares, port)
greet(port)
