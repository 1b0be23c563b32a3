/** Checks everything: types and style, the rules, and the app in a real browser. */
import { installOldChromium } from './oldChromium.mjs'
import { installBrowser, installPackages, run, runTool } from './setup.mjs'

installPackages()
await installBrowser()
installOldChromium()
run('npm', ['run', '--silent', 'check'])
runTool('vitest', ['run'])
// A browser can stall on a busy machine. What passes only the second time is listed as flaky: look into it.
runTool('playwright', ['test', '--retries=1'])
