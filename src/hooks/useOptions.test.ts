import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { acceptedWith } from '@/api/envelope'
import { REFUSED_LIST } from '@/utils/dictionaries'
import { useOptions } from './useOptions'

it.each([
  ['an empty list', [], 'ready'],
  ['an answer with an empty list', acceptedWith([]), 'ready'],
  ['the list of a refused loader', REFUSED_LIST, 'failed'],
  ['a refusal', { code: 500, message: '服务繁忙', result: null }, 'failed'],
])('%s leaves the options %j', async (_, loaded, state) => {
  const request = vi.fn().mockResolvedValueOnce(loaded).mockResolvedValue(['牛肉'])
  const options = useOptions(() => 'category', request)
  await vi.waitFor(() => expect(options).toMatchObject({ list: [], state }))
  await options.load()
  expect(options).toMatchObject({ list: ['牛肉'], state: 'ready' })
})

it('offers the plants of the country chosen last, whichever answer comes last', async () => {
  const answers: Record<string, (plants: string[]) => void> = {}
  const country = ref('巴西')
  const plants = useOptions(
    () => country.value,
    asked => new Promise<string[]>(resolve => (answers[asked] = resolve)),
  )
  country.value = '阿根廷'
  await vi.waitFor(() => answers['阿根廷']!(['1920']))
  answers['巴西']!(['SIF 42'])
  await new Promise(resolve => setTimeout(resolve))
  expect(plants).toMatchObject({ list: ['1920'], state: 'ready' })
})
