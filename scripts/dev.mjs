import process from 'node:process'
import { parseArgs } from 'node:util'
import { installPackages, runTool } from './setup.mjs'

const { values } = parseArgs({ options: { port: { type: 'string', default: '5173' } } })
installPackages()
runTool('tsx', ['sandbox/dev.ts'], { PORT: values.port, NODE_ENV: process.env.NODE_ENV ?? 'development' })
