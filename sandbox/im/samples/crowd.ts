/** A group of hundreds, for trying how fast its pages are. No sandbox has it until somebody adds it. */
import { ElemType, GroupRole } from '../../../src/plugins/im/types.ts'
import { postMessage } from '../chats.ts'
import { createGroup } from '../groups.ts'
import { saveAccount, type ImState } from '../state.ts'

export const CROWD_NAME = '全国冻品贸易商年会'

const CITIES = ['上海', '天津', '青岛', '广州', '深圳', '大连', '郑州', '成都', '武汉', '厦门']
const FAMILY_NAMES = [...'王李张刘陈杨黄赵吴周徐孙马朱胡郭何高林罗郑梁谢宋唐']

export function addCrowdedGroup(im: ImState, owner: string, size = 500) {
  const members = Array.from({ length: size - 1 }, (_, place) => {
    const userId = String(700_001 + place)
    const family = FAMILY_NAMES[Math.floor(place / CITIES.length) % FAMILY_NAMES.length]
    saveAccount(im, {
      userId,
      userName: `${CITIES[place % CITIES.length]}${family}${place < size / 2 ? '总' : '经理'}`,
    })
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
