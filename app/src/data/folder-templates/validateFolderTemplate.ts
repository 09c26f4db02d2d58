/*
 * Checks a template of unknown origin and returns a tidied copy of its fields, or the first error
 * as text. The shape is checked first, then the size is measured, since the measuring needs an
 * array of nodes to start from. Both stop early on huge trees. Whether a name can be made as a
 * folder is not asked here, as its placeholders are still unresolved.
 */
import { isRecord } from '@/shared/utils/plain'
import { list, text, texts } from '@/shared/utils/shape'
import type { FolderNode, FolderTemplate } from '../records/folderTemplates'

/** The root folders are the first level. */
export const templateLimits = { shortestName: 1, longestName: 80, nodes: 500, levels: 12 } as const

type Outcome = { ok: true; value: FolderTemplate } | { ok: false; error: string }

/** What is wrong with the shape of a tree. Levels that no template may have are not looked at. */
export function validateFolderTemplateNodes(nodes: unknown, level = 1): string | null {
  if (!Array.isArray(nodes)) return 'nodes must be an array'
  // This bounds the recursion, so a very deep tree cannot exhaust the stack. Returning null is no
  // approval: measure still finds such a tree too deep or too large.
  if (level > templateLimits.levels + 1) return null
  for (const node of nodes as unknown[]) {
    if (!isRecord(node)) return 'each node must be an object'
    const { name, children, tokens } = node
    if (typeof name !== 'string' || !name) return 'node.name must be a non-empty string'
    // Children may be left out, but null is refused as no array.
    const below = children === undefined ? null : validateFolderTemplateNodes(children, level + 1)
    if (below) return below
    if (tokens === undefined) continue
    if (!Array.isArray(tokens)) return 'node.tokens must be an array'
    if (tokens.some((token) => typeof token !== 'string')) return 'each token must be a string'
  }
  return null
}

/** Level by level: a file may hold a tree of any depth. */
function measure(tree: readonly FolderNode[]) {
  let count = 0
  let levels = 0
  // Nodes below the checked levels may have any shape, hence the careful reading of their
  // children.
  for (let level = tree; level.length; level = level.flatMap((node) => list<FolderNode>(node?.children))) {
    count += level.length
    levels++
    // The count is then already above the limit, but levels may be too low. So the caller must
    // test the count first.
    if (count > templateLimits.nodes) break
  }
  return { count, levels }
}

export function validateFolderTemplate(value: unknown): Outcome {
  const fail = (error: string): Outcome => ({ ok: false, error })
  if (!isRecord(value)) return fail('template must be an object')
  const { id, name, description, builtIn, tree, createdAt, updatedAt } = value
  const { shortestName, longestName, nodes, levels } = templateLimits
  if (typeof id !== 'string' || !id) return fail('id must be a non-empty string')
  if (typeof name !== 'string') return fail('name must be a string')
  const trimmed = name.trim()
  // The length is taken after trimming, so a name of spaces alone is refused.
  if (trimmed.length < shortestName || trimmed.length > longestName)
    return fail(`name must be ${shortestName}..${longestName} chars`)
  if (!Array.isArray(tree)) return fail('tree must be an array')
  const misshapen = validateFolderTemplateNodes(tree)
  if (misshapen) return fail(misshapen)
  // A tree that passes both limits has at most 12 levels, all of them seen by the shape check.
  // This is what makes the cast in the result hold.
  const size = measure(tree as FolderNode[])
  if (size.count > nodes) return fail(`tree exceeds ${nodes} node limit`)
  if (size.levels > levels) return fail(`tree exceeds ${levels} depth limit`)
  if (typeof createdAt !== 'string' || typeof updatedAt !== 'string')
    return fail('createdAt and updatedAt must be ISO strings')
  return {
    ok: true,
    value: {
      id,
      name: trimmed,
      description: text(description),
      builtIn: builtIn === true,
      tree: tree as FolderNode[],
      createdAt,
      updatedAt,
    },
  }
}

/** What is a folder in somebody's file. One level more than allowed stays, so that the check can say so. */
export const cleanTree = (nodes: unknown, level = 1): FolderNode[] =>
  !Array.isArray(nodes) || level > templateLimits.levels + 1
    ? []
    : nodes.filter(isRecord).flatMap((node): FolderNode[] => {
        // A node without a name is dropped together with all below it; its children do not move
        // up.
        const name = text(node.name).trim()
        const children = cleanTree(node.children, level + 1)
        const tokens = texts(node.tokens)
        // Empty lists are left out. A file with 20 levels keeps 13 here, which
        // validateFolderTemplate then refuses as too deep.
        return name ? [{ name, ...(children.length && { children }), ...(tokens.length && { tokens }) }] : []
      })
