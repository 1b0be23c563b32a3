import { appFiles } from './appFiles.ts'
import { choosePort } from './port.ts'
import { greet, serve } from './serve.ts'

const port = await choosePort(4173)
await serve(appFiles('dist'), port)
greet(port)
