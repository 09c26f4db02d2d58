import type { FolderNode } from '@/data/records/folderTemplates'

/** The places of a folder and of those above it, from the root down. */
export type Place = readonly number[]

export interface EditorRow {
  place: Place
  node: FolderNode
}

export const placeKey = (place: Place): string => place.join('.')

export const rowsOf = (nodes: readonly FolderNode[], above: Place = []): EditorRow[] =>
  nodes.flatMap((node, index) => {
    const place = [...above, index]
    return [{ place, node }, ...rowsOf(node.children ?? [], place)]
  })

/** A copy of the tree in which one folder's siblings were edited. */
function editLevel(
  nodes: readonly FolderNode[],
  [index = 0, ...rest]: Place,
  edit: (siblings: FolderNode[], index: number) => FolderNode[],
): FolderNode[] {
  if (!rest.length) return edit([...nodes], index)
  return nodes.map((node, at) =>
    at === index ? { ...node, children: editLevel(node.children ?? [], rest, edit) } : node,
  )
}

export const renameAt = (nodes: readonly FolderNode[], place: Place, name: string): FolderNode[] =>
  editLevel(nodes, place, (siblings, index) =>
    siblings.map((node, at) => (at === index ? { ...node, name } : node)),
  )

export const removeAt = (nodes: readonly FolderNode[], place: Place): FolderNode[] =>
  editLevel(nodes, place, (siblings, index) => siblings.filter((_, at) => at !== index))

/**
 * Adds a folder as the last one inside another; without a place, beside the first ones. Answers where it
 * stands, too.
 */
export function addInside(
  nodes: readonly FolderNode[],
  place: Place,
  node: FolderNode,
): { tree: FolderNode[]; place: Place } {
  if (!place.length) return { tree: [...nodes, node], place: [nodes.length] }
  let count = 0
  const tree = editLevel(nodes, place, (siblings, index) =>
    siblings.map((parent, at) => {
      if (at !== index) return parent
      count = parent.children?.length ?? 0
      return { ...parent, children: [...(parent.children ?? []), node] }
    }),
  )
  return { tree, place: [...place, count] }
}
