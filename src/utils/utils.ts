/** What screens use every day, in one place. */
export { showActionSheet, showModal, showToast } from '@/shell/feedback'
export * from './choosers'
export * from './dictionaries'
export * from './goChat'
export * from './navigate'
export * from './numbers'
export * from './showTimePipe'
export * from './vertify'
