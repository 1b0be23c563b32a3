import { createServer } from 'vite'
import { chooseAddress, LOCAL_HOST } from './address.ts'
import { greet, serve } from './serve.ts'

const { port, host } = await chooseAddress(5173)
// Vite also tells the page this host: left out, it listens everywhere and the page uses its own.
const socketHost = host === LOCAL_HOST ? host : undefined
const vite = await createServer({
  server: {
    middlewareMode: true,
    ws: { host: socketHost, port: port + 10_000 },
    hmr: { host: socketHost, port: port + 10_000 },
    // What a test run builds must not reload the pages here.
    watch: { ignored: ['**/.cache/journeys*/**'] },
    // Ready before the first visit.
    warmup: { clientFiles: ['src/main.ts', 'src/**/*.vue'] },
  },
  appType: 'spa',
  // One dependency cache a port, for parallel servers; scanning every screen avoids a reload on a late dependency.
  cacheDir: `node_modules/.vite/${port}`,
  optimizeDeps: { entries: ['src/**/*.vue'] },
})
await serve(vite.middlewares, port, { host })
greet(port, host)
