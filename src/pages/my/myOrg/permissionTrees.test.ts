import { expect, it } from 'vitest'
import type { AuthTreeNode } from '@/api/uac/roles'
import {
  markedIds,
  pruneMenus,
  readTree,
  toggleOperation,
  togglePage,
  type NodePath,
  type TreeNode,
} from './permissionTrees'

/** An id is its parent's id and one more character. */
const node = (id: string, remark: string, ...subMenu: AuthTreeNode[]): AuthTreeNode => ({
  id,
  pid: id.slice(0, -1) || 'root',
  menuName: id,
  remark,
  subMenu,
})

const authTree = [
  node(
    'root',
    'menu',
    node('A', 'menu', node('A1', 'menu', node('A1x', ''), node('A1y', '')), node('A2', '')),
    node('B', 'menu', node('B1', 'menu')),
    node('C', 'menu'),
  ),
]

const open = (marks: string) => readTree({ authTree, checkedAuthList: marks.split(' ') })

function pathTo(nodes: TreeNode[], id: string): TreeNode[] {
  const next = nodes.find(other => id.startsWith(String(other.id)))
  return next ? [next, ...pathTo(next.subMenu, id)] : []
}

function tap(toggle: typeof togglePage, marks: string, id: string) {
  const cards = open(marks)
  toggle(pathTo(cards, id) as NodePath)
  return markedIds(cards).join(' ')
}

it.each([
  ['', 'A', 'A A1 A1x A1y A2'],
  ['A A1x B', 'A', 'B'],
  ['', 'A1', 'A A1'],
  ['A A1 A2', 'A2', 'A A1'],
  ['A A2', 'A2', ''],
  ['A A1 A1x', 'A1', 'A A1x'],
])('pages marked "%s": a tap on %s leaves "%s"', (marks, id, after) => {
  expect(tap(togglePage, marks, id)).toBe(after)
})

it.each([
  ['', 'A', 'A A1 A1x A1y A2'],
  ['', 'A1', 'A A1 A1x A1y'],
  ['A A1 A1x', 'A1', ''],
  ['A A1 A1x A2', 'A1', 'A A2'],
  ['', 'A1y', 'A A1 A1y'],
  ['A A1 A1x A1y', 'A1x', 'A A1 A1y'],
  ['A A1 A1x', 'A1x', 'A'],
])('operations marked "%s": a tap on %s leaves "%s"', (marks, id, after) => {
  expect(tap(toggleOperation, marks, id)).toBe(after)
})

it('sends neither the root nor a pruned menu, and keeps a menu that lost its children', () => {
  const cards = pruneMenus(open('root C B1 B A2 gone'))
  expect(cards.map(({ id, subMenu }) => [id, subMenu.length])).toEqual([
    ['A', 2],
    ['B', 0],
  ])
  expect(markedIds(cards)).toEqual(['A2', 'B'])
})

it('finds a mark whose id came as a text on a node whose id is a number', () => {
  const root = { ...node('root', 'menu'), subMenu: [{ id: 7, pid: 0, menuName: '销售', subMenu: null }] }
  expect(markedIds(readTree({ authTree: [root], checkedAuthList: ['7'] }))).toEqual([7])
})
