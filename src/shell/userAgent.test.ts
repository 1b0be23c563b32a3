import { expect, test } from 'vitest'
import { readAgent } from './userAgent'

test.each([
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15', 5, 'iOS Apple iPhone'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15', 5, 'iOS Apple iPad'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15', 0, 'Android  PC'],
  ['Mozilla/5.0 (Linux; Android 13; V2183A Build/TP1A.220624.014; wv) Chrome/120', 5, 'Android  V2183A'],
  ['Mozilla/5.0 (Linux; Android 12; zh-cn; M2012K11AC Build/SKQ1) Chrome/100', 5, 'Android  M2012K11AC'],
  ['Mozilla/5.0 (Linux; Android 14; SM-S9180) AppleWebKit/537.36', 5, 'Android  SM-S9180'],
])('reads %s', (agent, touchPoints, expected) => {
  const { osName, brand, model } = readAgent(agent, touchPoints)
  expect(`${osName} ${brand} ${model}`).toBe(expected)
})
