import type { MhlHashEntry } from '../hash-lists/parseHashLists'
import type { FoundList } from './findHashLists'

export type HashKind = 'xxhash64be' | 'sha256' | 'md5' | 'c4'

/** All kinds of hashes; the first of these that a list has is compared. */
const kinds: readonly HashKind[] = ['xxhash64be', 'sha256', 'md5', 'c4']

export interface Expectation {
  path: string
  /** 0 for any. */
  size: number
  /** What each list wants; a list may allow several forms of one digest. Without any, only the size is known. */
  wants: { kind: HashKind; digests: string[] }[]
}

const bytesReversed = (digest: string) => digest.match(/../g)?.reverse().join('') ?? ''

function wantOf({ hashes }: MhlHashEntry, format: string): Expectation['wants'] {
  const kind = kinds.find((known) => hashes[known])
  const digest = kind && hashes[kind]
  if (!kind || !digest) return []
  // "xxhash64" of older lists has its bytes in the order of the processor.
  const isEither = kind === 'xxhash64be' && format === 'mhl-1.1'
  return [{ kind, digests: isEither ? [digest, bytesReversed(digest)] : [digest] }]
}

/** What one list, or all generations of a history, say of their files: the first that noted a file counts. */
function readHistory(lists: readonly FoundList[]): Map<string, Expectation> {
  const expected = new Map<string, Expectation>()
  for (const { base, list } of lists) {
    for (const entry of list?.entries ?? []) {
      const path = base + entry.path
      const before = entry.previousPath ? base + entry.previousPath : path
      const known = expected.get(before)
      if (before !== path) expected.delete(before)
      if (known) expected.set(path, { ...known, path })
      else if (!entry.isFailed)
        expected.set(path, { path, size: entry.size, wants: wantOf(entry, list?.format ?? '') })
    }
  }
  return expected
}

/** All files that the lists name, each once, with whatever any of them wants. */
export function expectedFiles(lists: readonly FoundList[]): Map<string, Expectation> {
  const histories = new Map<string, FoundList[]>()
  for (const list of lists) {
    const name = list.generation ? `history of ${list.base}` : list.path
    histories.set(name, [...(histories.get(name) ?? []), list])
  }
  const expected = new Map<string, Expectation>()
  for (const history of histories.values()) {
    for (const [path, { size, wants }] of readHistory(history)) {
      const known = expected.get(path) ?? { path, size, wants: [] }
      const added = wants.filter(
        ({ kind, digests: [digest = ''] }) =>
          !known.wants.some((other) => other.kind === kind && other.digests.includes(digest)),
      )
      expected.set(path, { path, size: known.size || size, wants: [...known.wants, ...added] })
    }
  }
  return expected
}

const toPattern = (glob: string) =>
  new RegExp(
    `(^|/)${glob
      .replace(/^\/|\/$/g, '')
      .replace(/[\\^$+.()|{}[\]]/g, '\\$&')
      .replace(/\*+/g, '[^/]*')
      .replaceAll('?', '[^/]')}(/|$)`,
  )

const always = ['.DS_Store', 'ascmhl', '*.mhl', '*.ascmhl']

/** Files that a list should name and none does. A list beside a folder speaks of that folder alone. */
export function findUnlisted(paths: readonly string[], lists: readonly FoundList[]): string[] {
  const named = expectedFiles(lists)
  const covered = lists.flatMap(({ base, generation, list }) => {
    if (!list) return []
    const ignores = [...always, ...list.ignores].map(toPattern)
    const tops = list.entries.map(({ path }) => path.slice(0, path.indexOf('/') + 1))
    const starts = generation || tops.includes('') ? [base] : [...new Set(tops)].map((top) => base + top)
    return starts.map((start) => ({ start, base, ignores }))
  })
  return paths.filter(
    (path) =>
      !named.has(path) &&
      covered.some(({ start }) => path.startsWith(start)) &&
      covered.every(
        ({ start, base, ignores }) =>
          !path.startsWith(start) || !ignores.some((pattern) => pattern.test(path.slice(base.length))),
      ),
  )
}
