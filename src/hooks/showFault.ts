import { showToast } from '@/shell/feedback'

const VERB = /^请先?(选择|输入|添加|填写|上传|关联)(正确(格式)?的)?|不[可能]为空$|(“.*”)?不存在或已被删除$/g
const bare = (label: string) => label.replace(/[（(].*/, '')

/** The labels that a reason speaks of: "请选择店仓" is about 出库店仓, "销售数量或销售单价未填写或为0" about two. */
export function findLabels(reason: string, labels: string[]) {
  const quoted = /“(.+?)”/.exec(reason)?.[1]
  if (quoted && labels.includes(quoted)) return [quoted]
  const name = reason.replace(VERB, '')
  if (!name) return []
  const named = labels.filter(label => bare(label).length > 1 && name.includes(bare(label)))
  const whole = labels.filter(label => bare(label) === name)
  if (whole.length) return whole
  return name === reason || named.length ? named : labels.filter(label => label.includes(name))
}

const unmark = (row: Element) => row.removeAttribute('data-fault')
const labelOf = (row: HTMLElement) => row.getAttribute('aria-label') ?? row.dataset.label!
const lacksFigure = (row: Element) =>
  /^[0.,]*$/.test(row.querySelector<HTMLInputElement>('input[inputmode="decimal"]')?.value ?? '-')
const isUnfilled = (row: Element) => row.querySelector('.hint') || lacksFigure(row)

/** Says why a form can't be saved, and shows where. */
export function showFault(reason: string) {
  showToast(reason)
  markFault(reason)
}

/** Brings the row that a reason speaks of into view, marked until it is touched. */
export function markFault(reason: string) {
  document.querySelectorAll('[data-fault]').forEach(unmark)
  const rows = [
    ...document.querySelectorAll<HTMLElement>('.page--top :is([role="group"][aria-label], [data-label])'),
  ]
  const labels = findLabels(reason, rows.map(labelOf))
  const found = rows.filter(row => labels.includes(labelOf(row)))
  // Only its form can tell a figure that is too large, say: `data-wrong` is the part of the reason that speaks of it.
  const wrong = found.find(({ dataset }) => dataset.wrong && reason.includes(dataset.wrong))
  const isSum = found[0] && !found[0].querySelector('input, textarea, button, [role="button"]')
  const row =
    // A sum is mended where its first figure is missing.
    (isSum ? rows.find(lacksFigure) : (wrong ?? found.find(isUnfilled))) ??
    found[0] ??
    document.querySelector('.page--top [aria-invalid="true"]')?.closest('[role="group"], [data-label]')
  if (!row) return
  row.setAttribute('data-fault', '')
  // The keyboard's arrow leads from field to field without a touch.
  for (const change of ['pointerdown', 'input'])
    row.addEventListener(change, () => unmark(row), { once: true })
  row.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
