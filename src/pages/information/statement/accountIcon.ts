const PICTURES = new Map([
  ['现金', 'cash'],
  ['微信', 'wechat'],
  ['支付宝', 'aili'],
])

export function accountIconOf(name: string) {
  const picture = PICTURES.get(name) ?? (name.includes('银行') ? 'bank' : undefined)
  return picture && `/static/icon/balance/${picture}.png`
}
