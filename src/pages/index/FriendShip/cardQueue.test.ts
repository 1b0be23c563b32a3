import { expect, it, vi } from 'vitest'
import { joinQueue } from './cardQueue'

it('what the user looks at is drawn before what lies below, in whatever order the cards report', async () => {
  const drawn: number[] = []
  for (const distance of [900, 100, 500]) joinQueue(() => void drawn.push(distance), distance)
  await vi.waitFor(() => expect(drawn).toEqual([100, 500, 900]))
})
