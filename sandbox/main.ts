import { appFiles } from './appFiles.ts'
import { chooseAddress } from './address.ts'
import { greet, serve } from './serve.ts'

const { port, host } = await chooseAddress(4173)
await serve(appFiles('dist'), port, host)
greet(port)
