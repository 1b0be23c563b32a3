/** A group of hundreds and thousands of friends, for trying how fast their pages are. No sandbox starts with them. */
import { ElemType, GroupRole } from '../../../src/plugins/im/types.ts'
import { emptyPerson } from '../../people.ts'
import type { State } from '../../state.ts'
import { postMessage } from '../chats.ts'
import { createGroup } from '../groups.ts'
import { saveAccount, type ImState } from '../state.ts'

export const CROWD_NAME = '全国冻品贸易商年会'

const CITIES = ['上海', '天津', '青岛', '广州', '深圳', '大连', '郑州', '成都', '武汉', '厦门']
const FAMILY_NAMES = [...'王李张刘陈杨黄赵吴周徐孙马朱胡郭何高林罗郑梁谢宋唐']

const nameOf = (place: number, title: string) =>
  `${CITIES[place % CITIES.length]}${FAMILY_NAMES[Math.floor(place / CITIES.length) % FAMILY_NAMES.length]}${title}`

export function addCrowdedGroup(im: ImState, owner: string, size = 500) {
  const members = Array.from({ length: size - 1 }, (_, place) => {
    const userId = String(700_001 + place)
    saveAccount(im, { userId, userName: nameOf(place, place < size / 2 ? '总' : '经理') })
    return { userId, role: GroupRole.member }
  })
  const groupId = '9QGDPMYNH'
  const group = createGroup(im, owner, { groupId, groupName: CROWD_NAME }, members)
  postMessage(
    im,
    owner,
    { groupId },
    { elemType: ElemType.text, textElem: { msg: '欢迎各位，议程稍后发到群里' } },
  )
  return group
}

const TITLES = ['总', '经理', '老板', '会计', '师傅', '主任', '姐', '哥']

/** Up to 2,000 have a name of their own. Answers their names. The phones are not told: they would hear each one. */
export function addManyFriends({ uac, im }: State, owner: string, count = 2000) {
  return Array.from({ length: count }, (_, place) => {
    const userId = String(800_001 + place)
    const nickName = nameOf(place, TITLES[Math.floor((place / count) * TITLES.length)]!)
    uac.people.push({
      ...emptyPerson(userId, String(13_900_000_000 + place)),
      nickName,
      groupPosition: '采购',
      isIdentification: place % 2 === 0,
      isFinishBootstrap: true,
    })
    saveAccount(im, { userId, userName: nickName }).friends.set(owner, '')
    im.accounts.get(owner)!.friends.set(userId, '')
    return nickName
  })
}
