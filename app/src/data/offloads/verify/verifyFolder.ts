/*
 * Checks a folder against the hash lists found inside it. The folder is enumerated once, the lists
 * in it are merged into a map of expected files, and lanes then judge each entry by size and
 * digest. All lanes share one report, which they count up as they go and of which progress
 * listeners get copies. Trouble with a single file becomes a problem in the report, while an abort
 * rejects the whole run.
 */
import { createMD5, createSHA256, createSHA512, createXXHash64 } from 'hash-wasm'
import { enumerateFiles } from '../copy/enumerateFiles'
import { createReaders, type Readers } from '../copy/fileHashes'
import { hashFileHandle } from '../copy/hashFileHandle'
import { inLanes } from '../copy/inLanes'
import { writeC4 } from '../hash-lists/ascHistory'
import { type Expectation, expectedFiles, findUnlisted, type HashKind } from './expectedFiles'
import { findHashLists } from './findHashLists'
import { resolveRelativeFileHandle } from './resolveRelativeFileHandle'
import type { VerifyProblemKind, VerifyReport } from './verifyReport'

interface VerifyOptions {
  signal: AbortSignal
  onProgress?: (report: VerifyReport) => void
}

const progressMs = 250
const hashers = { xxhash64be: createXXHash64, sha256: createSHA256, md5: createMD5, c4: createSHA512 }

/** Readers for each choice of hashes that lists make. */
function createReaderShelf() {
  const shelf = new Map<string, Readers>()
  return (kinds: readonly HashKind[]): Readers => {
    // The order of the kinds is part of the key, because digests are later looked up by the
    // position of their kind.
    const key = kinds.join()
    const readers = shelf.get(key) ?? createReaders(kinds.map((kind) => hashers[kind]))
    shelf.set(key, readers)
    return readers
  }
}

/** Reads every file that the hash lists in a folder name, and compares it. It writes nothing. */
export async function verifyFolder(
  root: FileSystemDirectoryHandle,
  { signal, onProgress }: VerifyOptions,
): Promise<VerifyReport> {
  const all = await enumerateFiles(root, signal)
  const lists = await findHashLists(all)
  const expected = expectedFiles(lists)
  const readersFor = createReaderShelf()
  const report: VerifyReport = {
    lists: lists
      // One that is none lies on the card like that, and is compared like any other file.
      .filter(({ path, list }) => list || !expected.has(path))
      .map(({ path, list, fault }) => ({ path, files: list?.entries.length ?? 0, fault })),
    files: expected.size,
    equal: 0,
    sizeOnly: 0,
    readBytes: 0,
    problems: [],
    unlisted: findUnlisted(
      all.map(({ path }) => path),
      lists,
    ),
  }
  let shownAt = 0
  const show = () => {
    if (Date.now() - shownAt < progressMs) return
    shownAt = Date.now()
    // The problems are copied since the lanes go on pushing to the shared array. Calls within 250
    // ms of the last one are dropped, so the final figures are those of the returned report.
    onProgress?.({ ...report, problems: [...report.problems] })
  }
  const onRead = (bytes: number) => {
    report.readBytes += bytes
    show()
  }

  async function judge({
    path,
    size,
    wants,
  }: Expectation): Promise<VerifyProblemKind | 'equal' | 'size-only'> {
    const found = await resolveRelativeFileHandle(root, path)
    if (!found.ok) {
      if (found.reason === 'traversal') return 'name-not-allowed'
      return found.reason === 'io_error' ? 'unreadable' : 'missing'
    }
    // A size that differs settles the matter before any content is read.
    if (size && (await found.handle.getFile()).size !== size) return 'differs'
    if (!wants.length) return 'size-only'
    // Two lists may want the same kind: md5, md5 and sha256 become two kinds, so the file is read
    // for two hashes, yet all three wants are compared.
    const kinds = [...new Set(wants.map(({ kind }) => kind))]
    const digests = await hashFileHandle(found.handle, readersFor(kinds), { signal, onRead })
    // Every want has to be met, each by one of its allowed digests. For c4 the hasher gives
    // SHA-512, which is rewritten before comparing.
    const isEqual = wants.every(({ kind, digests: allowed }) => {
      const digest = digests[kinds.indexOf(kind)] ?? ''
      return allowed.includes(kind === 'c4' ? writeC4(digest) : digest)
    })
    return isEqual ? 'equal' : 'differs'
  }

  await inLanes([...expected.values()], async (file) => {
    signal.throwIfAborted()
    const verdict = await judge(file).catch((): VerifyProblemKind => {
      // A read that was aborted fails too. Without this second check it would be reported as an
      // unreadable file.
      signal.throwIfAborted()
      return 'unreadable'
    })
    if (verdict === 'equal') report.equal += 1
    else if (verdict === 'size-only') report.sizeOnly += 1
    else report.problems.push({ path: file.path, kind: verdict })
    show()
  })
  return report
}
