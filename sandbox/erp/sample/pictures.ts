import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { AttachmentFile } from '../../../src/api/erp/shared.ts'
import type { State } from '../../state.ts'

export type Files = State['files']

const folder = join(import.meta.dirname, '../../im/samples/media')

const keepPicture = (files: Files, name: string, type: string, content: Uint8Array): AttachmentFile => ({
  url: files.keep({ type, bytes: new Uint8Array(content) }, name.split('.').at(-1)!),
  name,
  fileSize: content.length,
  fileType: 1,
})

/** What people photograph when goods leave a cold store. */
const photos = { delivery: '提货单.jpg', label: '外箱标签.jpg' }

export const keepPhotos = (files: Files) =>
  Object.entries(photos).map(([photo, name]) =>
    keepPicture(files, name, 'image/jpeg', readFileSync(join(folder, `${photo}.jpg`))),
  )

/** A stamped form with the facts of one contract. */
export function keepPaper(files: Files, title: string, facts: Record<string, string>) {
  const rows = Object.entries(facts).map(
    ([label, value], row) =>
      `<g transform="translate(50 ${170 + row * 64})"><path d="M0 0h500v64H0zM140 0v64" fill="none" stroke="#999"/>` +
      `<text x="20" y="40" fill="#666">${label}</text><text x="160" y="40">${value}</text></g>`,
  )
  const svg =
    '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="800" viewBox="0 0 600 800" font-size="22" font-family="sans-serif">' +
    `<path d="M0 0h600v800H0z" fill="#fdfcf7"/><text x="300" y="110" font-size="40" text-anchor="middle">${title}</text>${rows.join('')}` +
    '<circle cx="450" cy="670" r="70" fill="none" stroke="#d33" stroke-width="5"/>' +
    '<text x="450" y="679" fill="#d33" font-size="26" text-anchor="middle">样本</text></svg>'
  return keepPicture(files, `${title}.svg`, 'image/svg+xml', Buffer.from(svg))
}
