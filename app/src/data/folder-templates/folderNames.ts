/*
 * Decides which folder names can be made, and turns free text into such a name. One ordered table
 * of rules judges a single name; the tree check applies it to each node and adds what only
 * siblings can get wrong. Faults come back as values with a code and a message, not as exceptions,
 * so a caller can gather many of them.
 */
import { isRecord } from '@/shared/utils/plain'

/** The longest name in bytes: file systems count those, not letters. */
export const longestName = 255

export type FolderNameCode =
  | 'not_string'
  | 'empty'
  | 'too_long'
  | 'dot_only'
  | 'control_char'
  | 'reserved_char'
  | 'trailing_dot_or_space'
  | 'reserved_name'
  /** Faults of a tree: */
  | 'duplicate_sibling'
  | 'malformed_node'
  /** Faults of placeholders: */
  | 'invalid_context'
  | 'missing'
  | 'invalid'

export interface FolderIssue {
  /** The names from the root down. */
  path: readonly string[]
  code: FolderNameCode
  message: string
}

export type Refusal = { ok: false; code: FolderNameCode; message: string }
export type Verdict<T> = { ok: true; value: T } | Refusal

const controlCharacters = /\p{Cc}/u
const reservedCharacters = /[<>:"|?*/\\]/
/**
 * Such a name is refused alone or before a dot: "aux.mov" is, "CONSOLE" is not.
 */
const reservedNames = /^(CON|PRN|AUX|NUL|COM[1-9]|LPT[1-9])(\.|$)/i

export const byteLength = (text: string): number => new TextEncoder().encode(text).length

/**
 * The first rule that a name breaks gives the code, so the order matters: "..." also ends with a
 * dot, but is reported as dot_only because that rule stands earlier.
 */
const policy: readonly [FolderNameCode, (name: string) => boolean, (name: string) => string][] = [
  ['empty', (name) => !name, () => 'folder name cannot be empty'],
  ['too_long', (name) => byteLength(name) > longestName, () => `folder name exceeds ${longestName} bytes`],
  ['dot_only', (name) => /^\.+$/.test(name), () => 'folder name cannot be "." or ".."'],
  ['control_char', (name) => controlCharacters.test(name), () => 'folder name contains control characters'],
  [
    'reserved_char',
    (name) => reservedCharacters.test(name),
    () => 'folder name contains reserved characters (<>:"|?*/\\\\)',
  ],
  [
    'trailing_dot_or_space',
    (name) => /[.\s]$/.test(name),
    () => 'folder name cannot end with "." or whitespace',
  ],
  [
    'reserved_name',
    (name) => reservedNames.test(name),
    (name) => `"${name}" is a reserved Windows device name`,
  ],
]

/** Whether a folder of this name can be made on any common drive. */
export function validateFolderName(name: unknown): Verdict<string> {
  if (typeof name !== 'string')
    return { ok: false, code: 'not_string', message: 'folder name must be a string' }
  const broken = policy.find(([, isBroken]) => isBroken(name))
  return broken ? { ok: false, code: broken[0], message: broken[2](name) } : { ok: true, value: name }
}

/** The nearest name that can be a part of a folder's: a film may be called "Who's There?". */
export function asFolderName(name: string): string {
  // Trimming comes first, so that a final dot with a space after it is still found at the end.
  // Empty text stays empty and long text stays long; validateFolderName reports those.
  const plain = name.trim().replace(/[<>:"|?*/\\\p{Cc}]|\.$/gu, '-')
  // An added dash alone would not free "aux.mov", as the part before its dot counts. So the first
  // dot goes too, which gives "aux-mov-".
  return reservedNames.test(plain) ? `${plain.replace('.', '-')}-` : plain
}

export const nameOfNode = ({ name }: Record<string, unknown>): string =>
  typeof name === 'string' ? name : '?'

export const malformedNode = (path: readonly string[]): FolderIssue => ({
  path,
  code: 'malformed_node',
  message: 'node is not an object',
})

/** All that keeps a tree from being made, in its order. */
export function validateFolderTree(nodes: unknown, parentPath: readonly string[] = []): FolderIssue[] {
  // Each list of siblings has its own set, so the same name may stand again on another level or in
  // another branch.
  const seen = new Set<string>()
  return (Array.isArray(nodes) ? nodes : []).flatMap((node: unknown): FolderIssue[] => {
    // A node that is no object has no name to show, so the path ends at its parent.
    if (!isRecord(node)) return [malformedNode(parentPath)]
    const path = [...parentPath, nameOfNode(node)]
    const verdict = validateFolderName(node.name)
    const issues: FolderIssue[] = []
    if (!verdict.ok) issues.push({ path, code: verdict.code, message: verdict.message })
    else if (seen.has(verdict.value.toLowerCase())) {
      issues.push({
        path,
        code: 'duplicate_sibling',
        message: `sibling folder "${verdict.value}" already exists (case-insensitive)`,
      })
    } else seen.add(verdict.value.toLowerCase())
    // Children are checked even if their parent's name is refused, so one pass finds the faults of
    // all levels.
    return [...issues, ...validateFolderTree(node.children, path)]
  })
}
