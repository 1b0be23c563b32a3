export { delItem, getItem, setItem } from '@/shell/storage'
