import { createApp, type Component } from 'vue'
import { holdFocus } from './keys'
import { topPage } from './navigation'

/** Shows a screen of the phone's own over the page, and under a call's, until it emits `done`; null when the back key leaves it. */
export function askOnFullScreen<Answer>(screen: Component, props: object = {}) {
  const host = (document.querySelector('.page--top') ?? document.body).appendChild(
    document.createElement('div'),
  )
  const backHooks = topPage()?.hooks.back
  return new Promise<Answer | null>(resolve => {
    const app = createApp(screen, { ...props, onDone: finish })
    function finish(answer: Answer | null) {
      releaseFocus()
      backHooks?.delete(leave)
      app.unmount()
      host.remove()
      resolve(answer)
    }
    // The back key leaves this screen, not the page under it.
    function leave() {
      finish(null)
      return true
    }
    backHooks?.add(leave)
    app.mount(host)
    const releaseFocus = holdFocus(host.firstElementChild as HTMLElement)
  })
}
