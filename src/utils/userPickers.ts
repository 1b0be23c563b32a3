/** Choosing people: friends, or members of a group. */
import { GroupRole, type TimFriendInfo, type TimGroupMember } from '@/plugins/im'
import { NoticeAccount, TimCode } from '@/plugins/im/types'
import { Handled } from '@/shell/expected'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { topPage } from '@/shell/navigation'
import { buildRoute } from '@/shell/routes'
import { askPage } from './choosers'
import { loadFriendList, loadGroupMembers } from './listedPeople'
import { createLatest } from './latest'

export interface SelectUserOptions {
  /** The page's title. */
  pageName?: string
  /** "multiple" answers with a list, "radio" with one person. */
  selectType?: 'multiple' | 'radio'
  /** Set by the operation. */
  showType?: 'contact' | 'chat'
  defaultSelectIds?: (string | number)[]
  /** Those of `defaultSelectIds` stay as they are, and out of the answer. */
  defaultIsDisabled?: boolean
  /** Ask before answering, with the texts of `dialogInfo`. */
  isConfirm?: boolean
  dialogInfo?: { title?: string; desc?: string; cancelText?: string; confirmText?: string }
}

interface GroupOptions extends SelectUserOptions {
  groupId?: string
  /** "manage" offers the administrators, "deleteManage" the plain members. */
  role?: string
}

/** What the picker page is asked. */
export interface PickerQuestion extends Required<
  Pick<SelectUserOptions, 'defaultSelectIds' | 'defaultIsDisabled' | 'isConfirm' | 'dialogInfo'>
> {
  list: object[]
}

type Single = { selectType: 'radio' }

export function jumpToSelectUser<Person extends object>(
  list: Person[],
  options: SelectUserOptions & Single,
): Promise<Person>
export function jumpToSelectUser<Person extends object>(
  list: Person[],
  options?: SelectUserOptions,
): Promise<Person[]>
export function jumpToSelectUser(list: object[], options: SelectUserOptions = {}): Promise<unknown> {
  const {
    pageName = '选择联系人',
    selectType = 'multiple',
    showType,
    defaultSelectIds = [],
    defaultIsDisabled = false,
    isConfirm = false,
    dialogInfo = {},
  } = options
  const url = buildRoute('/pages/common/selectUser', { pageName, selectType, showType })
  const question = { defaultSelectIds, list, defaultIsDisabled, isConfirm, dialogInfo }
  return askPage<unknown, PickerQuestion>(url, question)
}

/** They write to the user, but nobody writes to them. */
const SYSTEM_ACCOUNTS = new Set<string>(['10001', NoticeAccount.topicReplies, NoticeAccount.approvals])

/** No picker opens, so the tap is answered in words. */
function refuse(reason: string) {
  showToast(reason)
  return Promise.reject([])
}

/** Rejects with an empty list when the user has no friend. */
export async function getFriendList(): Promise<TimFriendInfo[]> {
  const { errMsg, friendList } = await loadFriendList()
  if (!friendList?.length) return refuse(errMsg || '暂无好友')
  return friendList.filter(({ userId }) => !SYSTEM_ACCOUNTS.has(String(userId)))
}

/** Rejects with an empty list when the service refuses. */
export async function getGroupMemberList(groupId?: string): Promise<TimGroupMember[]> {
  if (!groupId) return []
  const { code, errMsg, members } = await loadGroupMembers(groupId)
  return code === TimCode.ok ? members : refuse(errMsg || '获取群成员失败')
}

const SLOW_MS = 400
const latest = createLatest()

/** The people for a picker. Only the newest tap opens one, and only over the page that it was made on. */
async function waitForPeople<Person>(request: Promise<Person[]>) {
  const isLatest = latest.start()
  const asker = topPage()
  const isWanted = () => isLatest() && topPage() === asker
  const timer = setTimeout(() => isWanted() && showLoading('加载中', false), SLOW_MS)
  const people = await request.finally(() => {
    clearTimeout(timer)
    if (isLatest()) hideLoading()
  })
  if (!isWanted()) throw new Handled('the picker is no longer wanted')
  return people
}

export function chooseFriendList(options: SelectUserOptions & Single): Promise<TimFriendInfo>
export function chooseFriendList(options?: SelectUserOptions): Promise<TimFriendInfo[]>
export async function chooseFriendList(options: SelectUserOptions = {}): Promise<unknown> {
  const friends = await waitForPeople(getFriendList())
  options.showType = 'contact'
  return jumpToSelectUser(friends, options)
}

const offered: Record<string, (member: TimGroupMember) => boolean> = {
  manage: ({ role }) => role === GroupRole.admin,
  deleteManage: ({ role }) => role < GroupRole.admin,
}

export function chooseGroupMemberList(options: GroupOptions & Single): Promise<TimGroupMember>
export function chooseGroupMemberList(options?: GroupOptions): Promise<TimGroupMember[]>
export async function chooseGroupMemberList(options: GroupOptions = {}): Promise<unknown> {
  const members = await waitForPeople(getGroupMemberList(options.groupId))
  options.showType = 'chat'
  return jumpToSelectUser(members.filter(offered[options.role ?? ''] ?? (() => true)), options)
}
