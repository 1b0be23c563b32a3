import { getConsCache, getUacConsCache } from '@/utils/dictionaries'

/** An action or a choice. Entries of the gateway's dictionaries have this form, too. */
export interface MenuItem {
  dictValue: string
  /** The class of a glyph before the label. */
  icon?: string
  /** The word that the host acts on. */
  ctrl?: string
  dictKey?: string | number
}

const editing: MenuItem[] = [
  { dictValue: '编辑', icon: 'icon-bianjisekuai', ctrl: 'edit' },
  { dictValue: '删除', icon: 'icon-shanchu4', ctrl: 'delete' },
]
const close = { icon: 'icon-yiguanbigongdanshu', ctrl: 'close' }
const restore = { icon: 'icon-huifu', ctrl: 'refuse' }

/** `…Close` are the menus of an open post, `…Publish` those of a closed one. */
export const builtIn = {
  chat: [
    { dictValue: '发起群聊', icon: 'icon-qunliao' },
    { dictValue: '添加好友', icon: 'icon-tianjiahaoyou1' },
  ],
  deleteFriend: [{ dictValue: '删除好友', icon: 'icon-bg-delete-person' }],
  complex: [{ dictValue: '综合排序' }, { dictValue: '价格升序' }, { dictValue: '价格降序' }],
  offerPublish: [{ dictValue: '恢复报盘', ...restore }, ...editing],
  offerClose: [{ dictValue: '关闭报盘', ...close }, ...editing],
  buyPublish: [{ dictValue: '恢复求购', ...restore }, ...editing],
  buyClose: [{ dictValue: '关闭求购', ...close }, ...editing],
} satisfies Record<string, MenuItem[]>

/** The built-in menu of that name, or else the gateway's dictionary. */
export async function loadMenu(key: string, serverName: string): Promise<MenuItem[]> {
  if (Object.hasOwn(builtIn, key)) return builtIn[key as keyof typeof builtIn]
  return serverName === 'uac' ? getUacConsCache(key) : getConsCache(key)
}
