import { appFiles } from './appFiles.ts'
import { greet, serve } from './serve.ts'

const port = Number(process.env.PORT ?? 4173)
await serve(appFiles('dist'), port)
greet(port)
