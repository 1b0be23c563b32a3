import { chooseAddress, readFlags } from './address.ts'
import { appFiles } from './appFiles.ts'
import { greet, serve } from './serve.ts'
import { openStateFile } from './stateFile.ts'

const { port, host } = await chooseAddress(4173)
const { state, changed, close } = openStateFile('.sandbox/state', readFlags().fresh)
process.on('exit', close)
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit())

await serve(appFiles('dist'), port, { host, state, onActivity: changed })
greet(port, host)
console.log('What you enter is kept in .sandbox/. To start from the samples again, add: -- --fresh\n')
