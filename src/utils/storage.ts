export { delItem, findItems, getItem, setItem } from '@/shell/storage'
