import { installPackages, runHere } from './setup.mjs'

installPackages()
await runHere('../sandbox/dev.ts')
