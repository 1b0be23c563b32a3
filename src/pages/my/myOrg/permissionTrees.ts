/** The two trees of a role: the pages that it may open, and the operations that it may do. */
import { isSameId, type Id } from '@/api/envelope'
import type { AuthTree, AuthTreeNode } from '@/api/uac/roles'

export interface TreeNode extends AuthTreeNode {
  isCheck: boolean
  subMenu: TreeNode[]
}

/** The node that was tapped, after those above it. */
export type NodePath = [card: TreeNode, child?: TreeNode, leaf?: TreeNode]

/** Each node before its children. */
const flatten = (nodes: TreeNode[]): TreeNode[] => nodes.flatMap(node => [node, ...flatten(node.subMenu)])

/** The cards: what stands below the hidden root, with the marks that the role has. */
export function readTree({ authTree, checkedAuthList }: AuthTree) {
  const read = (nodes?: AuthTreeNode[] | null): TreeNode[] =>
    (nodes ?? []).map(node => ({
      ...node,
      isCheck: checkedAuthList.some(id => isSameId(id, node.id)),
      subMenu: read(node.subMenu),
    }))
  return read(authTree[0]?.subMenu)
}

/** Drops the menus that came without children, in one pass, and hangs the rest together again by `pid`. */
export function pruneMenus(cards: TreeNode[]) {
  const kept = flatten(cards)
    .filter(({ remark, subMenu }) => remark !== 'menu' || subMenu.length)
    .map((node): TreeNode => ({ ...node, subMenu: [] }))
  const pruned: TreeNode[] = []
  for (const node of kept) {
    const siblings = kept.find(({ id }) => isSameId(id, node.pid))?.subMenu ?? pruned
    siblings.push(node)
  }
  return pruned
}

/** What a save sends: parents like any other node. */
export const markedIds = (cards: TreeNode[]): Id[] =>
  flatten(cards)
    .filter(({ isCheck }) => isCheck)
    .map(({ id }) => id)

function flipBranch(top: TreeNode) {
  const isCheck = !top.isCheck
  for (const node of flatten([top])) node.isCheck = isCheck
}

/** A marked child marks its parent; the parent loses its mark with the last one below it. */
function follow(parent: TreeNode, child: TreeNode) {
  if (child.isCheck || !markedIds(parent.subMenu).length) parent.isCheck = child.isCheck
}

/** A page flips alone: what hangs below it keeps its marks. */
export function togglePage([card, page]: NodePath) {
  if (!page) return flipBranch(card)
  page.isCheck = !page.isCheck
  follow(card, page)
}

/** A card keeps its mark when an operation of the third level loses its own, also the last one. */
export function toggleOperation([card, child, leaf]: NodePath) {
  if (!child) return flipBranch(card)
  if (!leaf) {
    flipBranch(child)
    return follow(card, child)
  }
  leaf.isCheck = !leaf.isCheck
  follow(child, leaf)
  if (leaf.isCheck) card.isCheck = true
}
