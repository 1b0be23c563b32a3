/** Tries the vendor's live messaging service with two test accounts: see `service/check.ts`. */
import process from 'node:process'
import { installBrowser, installPackages, runTool } from './setup.mjs'

installPackages()
await installBrowser()
runTool('tsx', ['scripts/service/check.ts', ...process.argv.slice(2)])
