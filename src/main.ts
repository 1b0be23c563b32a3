import '@/styles'
import { createApp } from 'vue'
import App from './App.vue'
import { launch } from './launch'
import { isExpected, takeExpectedRejections } from './shell/expected'
import { startNavigation } from './shell/navigation'
import { onSessionEnd } from './shell/sessionEnd'
import { store } from './store'

takeExpectedRejections()
startNavigation()
// The files that the user saved go with him, also when nothing has opened them in this run.
onSessionEnd(() => void indexedDB.deleteDatabase('files'))

const app = createApp(App)
app.config.errorHandler = error => {
  if (!isExpected(error)) reportError(error)
}
app.use(store).mount('#app')
void launch()
