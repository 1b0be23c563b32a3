import { expect, it } from 'vitest'
import { findPeople, getInitial, groupByLetter, preparePeople, type Candidate } from './people'

it.each([
  ['张三', 'Z'],
  ['alice', 'A'],
  ['阿布都', 'A'],
  ['欧阳', 'O'],
  ['沈国梁', 'S'],
  ['吴', 'W'],
  ['邓', 'D'],
  ['江', 'J'],
  ['贺', 'H'],
  ['倪', 'N'],
  ['7号冷库', '#'],
  ['École', '#'],
  ['', '#'],
])('%s stands under %s', (name, letter) => {
  expect(getInitial(name)).toBe(letter)
})

const people: Candidate[] = [
  { userId: '1', userFullInfo: { userName: '周文博' } },
  { userId: '2', friendRemark: '7号冷库', userFullInfo: { userName: '林晓燕' } },
  { userId: '3', friendRemark: 'zoe', userFullInfo: { userName: '顾雅琴' } },
  { userId: '4', friendRemark: '', userFullInfo: { userName: '安然' } },
]
const ids = (list: Candidate[]) => list.map(({ userId }) => userId)

it('letters follow the alphabet, and a letter keeps the order given', () => {
  const groups = groupByLetter(people, 'contact').map(({ letter, data }) => [letter, ...ids(data)])
  expect(groups).toEqual([
    ['A', '4'],
    ['Z', '1', '3'],
    ['#', '2'],
  ])
  expect(groupByLetter([{ userId: '1', userName: '' }], 'chat')[0]!.letter).toBe('#')
})

it('the user himself is left out, and chosen people are marked in copies', () => {
  const own: Candidate = { userId: 'x', userFullInfo: { userId: '9' } }
  const prepare = (defaultIsDisabled: boolean) =>
    preparePeople([...people, own], { ownId: '9', defaultSelectIds: [2], defaultIsDisabled })
  expect(ids(prepare(false))).toEqual(['1', '2', '3', '4'])
  expect(prepare(false)[1]).toMatchObject({ checked: true })
  expect(prepare(false)[1]!.disabled).toBeUndefined()
  expect(prepare(true)[1]).toMatchObject({ checked: true, disabled: true })
  expect(people[1]!.checked).toBeUndefined()
})

it('people are found by the name that shows', () => {
  expect(ids(findPeople(people, '林'))).toEqual([])
  expect(ids(findPeople(people, '冷库'))).toEqual(['2'])
  expect(ids(findPeople([...people, { userId: '5' }], ''))).toEqual(['1', '2', '3', '4'])
})
