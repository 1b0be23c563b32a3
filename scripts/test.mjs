/** Checks everything: types and style, the rules, and the app in a real browser. */
import { installOldChromium } from './oldChromium.mjs'
import { installBrowser, installPackages, run, runTool } from './setup.mjs'

installPackages()
run('npm', ['run', '--silent', 'check'])
runTool('vitest', ['run'])
installBrowser()
installOldChromium()
runTool('playwright', ['test'])
