import { installPackages, runHere, runTool } from './setup.mjs'

installPackages()
runTool('vite', ['build', '--logLevel', 'warn'])
await runHere('../sandbox/main.ts')
