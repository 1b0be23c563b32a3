import mainland from 'gb2260/lib/201607.json'
import hongkong from 'gb2260/lib/hongkong-201512.json'
import macao from 'gb2260/lib/macao-201512.json'

/** Every region's name by its code. It is large: only `loadRegions` loads it. */
export default { ...mainland, ...hongkong, ...macao }
