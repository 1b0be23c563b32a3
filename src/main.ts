import '@/styles'
import { createApp } from 'vue'
import App from './App.vue'
import { launch } from './launch'
import { isExpected, takeExpectedRejections } from './shell/expected'
import { startNavigation } from './shell/navigation'
import { store } from './store'

takeExpectedRejections()
startNavigation()

const app = createApp(App)
app.config.errorHandler = error => {
  if (!isExpected(error)) reportError(error)
}
app.use(store).mount('#app')
void launch()
