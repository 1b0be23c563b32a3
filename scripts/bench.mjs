/** How fast the app is on a slow phone. */
import process from 'node:process'
import { installBrowser, installPackages, runTool } from './setup.mjs'

installPackages()
await installBrowser()
runTool('tsx', ['scripts/bench/bench.ts', ...process.argv.slice(2)])
