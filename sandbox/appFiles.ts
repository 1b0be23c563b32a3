import { createReadStream, existsSync, statSync } from 'node:fs'
import type { RequestListener } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { createGzip } from 'node:zlib'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.woff2': 'font/woff2',
  '.wav': 'audio/wav',
  '.gif': 'image/gif',
  '.webmanifest': 'application/manifest+json',
}
const COMPRESSED = new Set(['.html', '.js', '.css', '.svg'])
/** The security headers that `docs/deploying.md` asks for. */
const SECURITY = {
  'Content-Security-Policy': "frame-ancestors 'self'",
  'X-Content-Type-Options': 'nosniff',
  'Referrer-Policy': 'same-origin',
}
const CACHING: Record<string, string> = { assets: 'max-age=31536000, immutable', static: 'max-age=86400' }

/** Serves the built app from a folder. */
export const appFiles =
  (root: string): RequestListener =>
  (request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://app').pathname))
    const wanted = join(root, path)
    const isFile = existsSync(wanted) && statSync(wanted).isFile()
    if (!isFile && extname(path)) return response.writeHead(404).end()
    const file = isFile ? wanted : join(root, 'index.html')
    const ending = extname(file)
    const isZipped = COMPRESSED.has(ending) && /\bgzip\b/.test(String(request.headers['accept-encoding']))
    response.writeHead(200, {
      ...SECURITY,
      'Content-Type': TYPES[ending] ?? 'application/octet-stream',
      'Cache-Control': CACHING[path.split(/[\\/]/)[1]!] ?? 'no-cache',
      ...(isZipped && { 'Content-Encoding': 'gzip' }),
    })
    const stream = createReadStream(file).on('error', () => response.destroy())
    void (isZipped ? stream.pipe(createGzip()) : stream).pipe(response)
  }
