/** Checks everything: types and style, the rules, and the app in a real browser. */
import { installOldChromium } from './oldChromium.mjs'
import { installBrowser, installPackages, run, runTool } from './setup.mjs'

installPackages()
await installBrowser()
installOldChromium()
run('npm', ['run', '--silent', 'check'])
runTool('vitest', ['run'])
runTool('playwright', ['test'])
