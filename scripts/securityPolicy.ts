/** The content security policy: what the built page may run, show and reach. It stands in `index.html` itself. */
import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import { isForSandbox, listOrigins, type Settings } from './settings.ts'

const hashOf = (script: string) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`

export function writePolicy(html: string, settings: Settings) {
  const scripts = [...html.matchAll(/<script>([^]*?)<\/script>/g)].map(([, script]) => hashOf(script!))
  const origins = listOrigins(settings)
  const sockets = origins.map(origin => origin.replace(/^http/, 'ws'))
  // Only the gateway knows on which hosts its pictures and files are; users see them and save them.
  const files = ["'self'", 'data:', 'blob:', 'https:', ...origins]
  const directives = {
    'default-src': ["'none'"],
    'script-src': ["'self'", ...scripts],
    'style-src': ["'self'", "'unsafe-inline'"],
    'img-src': files,
    'media-src': files,
    'font-src': ["'self'", 'data:'],
    // Before Safari 16 'self' was no socket. A sandbox is also tried over plain http.
    'connect-src': [...files, 'wss:', ...(isForSandbox(settings) ? ['ws:'] : sockets)],
    'frame-src': ["'self'", ...origins],
    'manifest-src': ["'self'"],
    'worker-src': ["'self'", 'blob:'],
    'base-uri': ["'none'"],
    'form-action': ["'none'"],
  }
  return Object.entries(directives)
    .map(([name, sources]) => `${name} ${sources.join(' ')}`)
    .join('; ')
}

/** Comes after all that writes scripts into the page. */
export const securityPolicy = (settings: Settings): Plugin => ({
  name: 'security-policy',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: html =>
      html.replace(
        /<meta charset.*>/,
        charset =>
          `${charset}\n    <meta http-equiv="Content-Security-Policy" content="${writePolicy(html, settings)}" />`,
      ),
  },
})
