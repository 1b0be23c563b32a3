import { expect, it } from 'vitest'
import { onPage, settled } from '../../../../../../testing/page'
import { useDraft } from './useDraft'

it('what is half written outlives its page, and goes when it was sent', async () => {
  const openChat = () => onPage(() => useDraft({ id: 'c2c_2', title: '林晓燕' }))[0]
  openChat().text = '明早八点'
  await settled()
  const draft = openChat()
  expect(draft.text).toBe('明早八点')
  draft.text = ''
  await settled()
  expect(openChat().text).toBe('')
})
