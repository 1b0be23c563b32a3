import { createServer } from 'vite'
import { greet, serve } from './serve.ts'

const port = Number(process.env.PORT ?? 5173)
const vite = await createServer({
  server: { middlewareMode: true, ws: { port: port + 10_000 }, hmr: { port: port + 10_000 } },
  appType: 'spa',
})
await serve(vite.middlewares, port)
greet(port)
