/** What a form says when others have changed its record, an answer was lost, or the app was ended. */
import type { Confirmation } from './useConfirm'

export const LEFT_BEHIND = '刚才的内容没有提交成功，已为您保留，再次打开即可继续'
export const MAYBE_SAVED = '没有收到回应，内容可能已经保存'
export const UNSAVED = '内容尚未保存，请重试'
export const ARRIVED = '上次提交的内容已经保存'

const MARKED = '，有变化的地方已经标出'

export const restored = (areMarked: boolean) => `已恢复上次填写的内容${areMarked ? MARKED : ''}`

export const resendAnyway: Confirmation = {
  title: '可能已经保存',
  desc: '上次提交没有收到回应，内容可能已经保存。再次提交可能产生重复记录，建议先到列表中查看。是否再次提交？',
  confirmText: '再次提交',
}

/** A new form finds what the user has left to look for it. */
export const goOnInDoubt: Confirmation = {
  title: '可能已经保存',
  desc: '上次提交没有收到回应。如果列表中已有这条记录，请重新填写，以免重复。',
  cancelText: '重新填写',
  confirmText: '继续上次的',
}

export const leaveInDoubt: Confirmation = {
  title: '可能已经保存',
  desc: '上次提交没有收到回应，内容可能已经保存。离开后请查看是否已经保存。',
  cancelText: '留在此页',
  confirmText: '离开',
}

/** `reason` is the gateway's; `areMarked` when the changes stand out on the screen. */
export const changedMeanwhile = (reason: string, areMarked: boolean): Confirmation => ({
  title: '内容已有变化',
  subTitle: reason,
  desc: `已读取最新内容，您填写的内容仍然保留${areMarked ? MARKED : ''}。是否再次提交？`,
  cancelText: '先看一看',
  confirmText: '再次提交',
})

export const fixedMeanwhile = (reason: string): Confirmation => ({
  title: '内容已有变化',
  desc: `已读取最新内容。${reason}，您填写的内容未能提交。`,
  isNotice: true,
})

/** Deleted, reversed, or no longer this user's. */
export const goneMeanwhile = (reason: string): Confirmation => ({
  title: '无法修改原记录',
  subTitle: reason,
  desc: '您填写的内容仍然保留，可以作为新的内容提交。',
  cancelText: '取消',
  confirmText: '作为新内容',
})
