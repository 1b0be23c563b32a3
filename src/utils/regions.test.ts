import { beforeAll, describe, expect, it } from 'vitest'
import { loadRegions, type RegionNode } from './regions'

const COUNTRY_ID = '368100107951677440'
let provinces: RegionNode[]
const flatten = (nodes: RegionNode[]): RegionNode[] =>
  nodes.flatMap(node => [node, ...flatten(node.children ?? [])])
const childrenOf = (...names: string[]) =>
  names.reduce((nodes, name) => nodes.find(node => node.nodeName === name)!.children!, provinces)
const codes = (nodes: RegionNode[]) => nodes.map(node => node.nodeCode)

beforeAll(async () => {
  provinces = await loadRegions()
})

describe('the region tree', () => {
  it.each([
    ['110000', '北京市', '368100109646176256', COUNTRY_ID],
    ['110101', '东城区', '368100109725868032', '368100109646176256'],
    ['130000', '河北省', '368100111042879488', COUNTRY_ID],
    ['130100', '石家庄市', '368100111084822528', '368100111042879488'],
    ['130102', '长安区', '368100111114182656', '368100111084822528'],
    ['130407', '肥乡区', '368100112900956160', '368100112582189056'],
    ['140421', '长治县', '368100117745377280', '368100117644713984'],
  ])('%s %s has the ids of the gateway', (nodeCode, nodeName, id, pid) => {
    expect(flatten(provinces).find(node => node.nodeCode === nodeCode)).toMatchObject({ nodeName, id, pid })
  })

  it('numbers every region once, in tree order, below its parent', () => {
    const ids = flatten(provinces).map(node => BigInt(node.id))
    expect(ids.every((id, index) => !index || id > ids[index - 1]!)).toBe(true)
    const misplaced = flatten(provinces).filter(node => node.children?.some(child => child.pid !== node.id))
    expect(misplaced).toEqual([])
  })

  it('gives every province cities, and a municipality its districts directly', () => {
    expect(provinces.filter(province => !province.children?.length)).toEqual([])
    expect(childrenOf('北京市')).toHaveLength(16)
    expect(childrenOf('重庆市').every(district => district.children === null)).toBe(true)
    expect(codes(childrenOf('湖北省')).slice(-2)).toEqual(['429006', '429021'])
  })

  it('keeps a division that got a new code in its old place', () => {
    expect(codes(childrenOf('河北省', '邯郸市')).slice(8, 12)).toEqual([
      '130427',
      '130407',
      '130408',
      '130430',
    ])
    expect(codes(childrenOf('河北省', '承德市')).slice(4, 7)).toEqual(['130822', '130881', '130824'])
  })
})
