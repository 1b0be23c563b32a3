/** The provinces, cities and counties of the place pickers, with the gateway's ids. */
import { loadCode } from '@/shell/lateCode'

export interface RegionNode {
  /** Six digits of the national division code: province, prefecture, county. */
  nodeCode: string
  nodeName: string
  id: string
  pid: string
  /** Null on the lowest level. */
  children: RegionNode[] | null
}

const COUNTRY_ID = '368100107951677440'

/** What changed after the package's list: a division takes a new code in its old place, or goes (''). */
const CHANGES: Record<string, string> = {
  130421: '',
  130428: '130407肥乡区',
  130429: '130408永年区',
  130823: '130881平泉市',
  330204: '',
  330283: '330213奉化区',
  331021: '331083玉环市',
  360721: '360704赣县区',
  361029: '361003东乡区',
  370181: '370114章丘区',
  410211: '',
  411023: '411003建安区',
  430124: '430182宁乡市',
  451281: '451203宜州区',
  500228: '500155梁平区',
  500232: '500156武隆区',
  510124: '510117郫都区',
  511028: '511083隆昌市',
  520222: '520281盘州市',
  530122: '530115晋宁区',
  610125: '610118鄠邑区',
  610821: '610881神木市',
}

const ADDITIONS: Record<string, string> = {
  440309: '龙华区',
  440310: '坪山区',
  710100: '台北市',
  710200: '高雄市',
  710300: '台南市',
  710400: '台中市',
  710700: '基隆市',
  710800: '新竹市',
  710900: '嘉义市',
  711100: '新北市',
  711400: '桃园市',
}

/** The gateway numbered its regions one after another, with gaps. These are known; the others follow them. */
const KNOWN_IDS: Record<string, string> = {
  110000: '368100109646176256',
  110101: '368100109725868032',
  130000: '368100111042879488',
  130100: '368100111084822528',
  130102: '368100111114182656',
  130400: '368100112582189056',
  130407: '368100112900956160',
  140400: '368100117644713984',
  140421: '368100117745377280',
}
const ID_STEP = 4194304n

/** Rows of the code list that only group others. */
const GROUP = /^(市辖区|县|.*直辖县级行政区划)$/

export function buildRegions(names: Record<string, string>): RegionNode[] {
  const top: RegionNode[] = []
  let province: RegionNode | undefined
  let city: RegionNode | undefined
  let lastId = 0n

  // Keys that are numbers come in ascending order: each division directly before its parts.
  for (const [listed, name] of Object.entries({ ...names, ...ADDITIONS })) {
    const row = CHANGES[listed] ?? listed + name
    const [nodeCode, nodeName] = [row.slice(0, 6), row.slice(6)]
    const isProvince = nodeCode.endsWith('0000')
    const isCity = !isProvince && nodeCode.endsWith('00')
    if (isCity) city = undefined
    if (!row || GROUP.test(nodeName)) continue

    const parent = isProvince ? undefined : isCity ? province : (city ?? province)
    lastId = BigInt(KNOWN_IDS[nodeCode] ?? lastId + ID_STEP)
    const node: RegionNode = {
      nodeCode,
      nodeName,
      id: String(lastId),
      pid: parent?.id ?? COUNTRY_ID,
      children: isProvince || isCity ? [] : null,
    }
    if (isProvince) [province, city] = [node, undefined]
    if (isCity) city = node
    ;(parent?.children ?? top).push(node)
  }
  return top
}

let regions: RegionNode[] | undefined

/** One tree for every picker, loaded when the first one opens. Nobody may change it. */
export async function loadRegions() {
  const { default: names } = await loadCode(() => import('./regionNames'))
  return (regions ??= buildRegions(names))
}
