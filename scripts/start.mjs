import { parseArgs } from 'node:util'
import { installPackages, runTool } from './setup.mjs'

const { values } = parseArgs({ options: { port: { type: 'string', default: '4173' } } })
installPackages()
runTool('vite', ['build', '--logLevel', 'warn'])
runTool('tsx', ['sandbox/main.ts'], { PORT: values.port })
