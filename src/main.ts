import './shell/polyfills'
import '@/styles'
import { createApp } from 'vue'
import App from './App.vue'
import { launch } from './launch'
import { forgetDatabases } from './shell/databases'
import { forgetTap, listenToTaps } from './shell/doubleTap'
import { reportUnexpected, takeExpectedRejections } from './shell/expected'
import { listenToKeys } from './shell/keys'
import { loadSoon } from './shell/lateCode'
import { startNavigation } from './shell/navigation'
import { loadOutlines } from './shell/outlines'
import { onSessionEnd } from './shell/sessionEnd'
import { followTextSize } from './shell/textSize'
import { store } from './store'

takeExpectedRejections()
startNavigation(forgetTap)
listenToKeys()
listenToTaps()
followTextSize()
onSessionEnd(forgetDatabases)
void loadOutlines()
// At once, as the first gesture of a mouse may be a swipe.
if (!('ontouchstart' in window)) void loadSoon(() => import('./shell/mouse'))

const app = createApp(App)
app.config.errorHandler = reportUnexpected
// index.html takes the element away in a browser that is too old.
if (document.getElementById('app')) {
  app.use(store)
  // Before `mount`, so that the first request is on its way while the shell is drawn.
  void launch()
  app.mount('#app')
}
