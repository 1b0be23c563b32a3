import { showToast } from '@/shell/feedback'

const VERB = /^请先?(选择|输入|添加|填写|上传|关联)(正确(格式)?的)?|不[可能]为空$/g

/** The label that a reason speaks of: "请选择店仓" is about 出库店仓, "请输入供应商名称" about 供应商. */
export function findLabel(reason: string, labels: string[]) {
  const name = reason.replace(VERB, '')
  if (!name || name === reason) return undefined
  return (
    labels.find(label => label === name) ??
    labels.find(label => label.includes(name)) ??
    labels.find(label => label && name.includes(label))
  )
}

const unmark = (row: Element) => row.removeAttribute('data-fault')

/** Says why a form can't be saved, and brings the row in question into view, marked until it is touched. */
export function showFault(reason: string) {
  showToast(reason)
  document.querySelectorAll('[data-fault]').forEach(unmark)
  const rows = [...document.querySelectorAll('.page--top [role="group"][aria-label]')]
  const labelOf = (row: Element) => row.getAttribute('aria-label')!
  const label = findLabel(reason, rows.map(labelOf))
  const row = label
    ? rows.find(row => labelOf(row) === label)
    : document.querySelector('.page--top [aria-invalid="true"]')?.closest('[role="group"]')
  if (!row) return
  row.setAttribute('data-fault', '')
  row.addEventListener('pointerdown', () => unmark(row), { once: true })
  row.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
