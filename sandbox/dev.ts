import { createServer } from 'vite'
import { greet, serve } from './serve.ts'

const port = Number(process.env.PORT ?? 5173)
const vite = await createServer({
  server: { middlewareMode: true, ws: { port: port + 10_000 }, hmr: { port: port + 10_000 } },
  appType: 'spa',
  // Servers side by side must not clear each other's prepared packages, nor find one only when its screen opens.
  cacheDir: `node_modules/.vite/${port}`,
  optimizeDeps: { entries: ['src/**/*.vue'] },
})
await serve(vite.middlewares, port)
greet(port)
