import { CopyStopped, mapCopyError } from './copyFailures'
import type { CardSurvey } from './copyTypes'
import type { CardFile } from './journal'
import { type FoundFile, walkFiles } from './walkFiles'

const atOnce = 64
const quarterHour = 15 * 60_000

export interface Card {
  files: (CardFile & FoundFile)[]
  folders: string[]
}

/** All files of a card with their sizes and times. */
export async function readCard(
  source: FileSystemDirectoryHandle,
  signal?: AbortSignal,
  onProgress?: (survey: CardSurvey) => void,
): Promise<Card> {
  try {
    const { files: found, folders } = await walkFiles(source, signal)
    const files: Card['files'] = []
    let bytes = 0
    for (let start = 0; start < found.length; start += atOnce) {
      signal?.throwIfAborted()
      const read = await Promise.all(found.slice(start, start + atOnce).map(({ handle }) => handle.getFile()))
      for (const [index, { size, lastModified }] of read.entries()) {
        files.push({ ...(found[start + index] as FoundFile), size, modified: lastModified })
        bytes += size
      }
      onProgress?.({ files: files.length, bytes })
    }
    return { files, folders }
  } catch (error) {
    const { code } = mapCopyError(error)
    if (code === 'aborted') throw error
    throw new CopyStopped(code === 'no_permission' ? 'no-permission' : 'card-gone', error)
  }
}

/**
 * Whether it is the card of a copy that goes on: another one may lie in the reader. Cards keep local times, so after a
 * change of the computer's clock all of them may have moved alike.
 */
export function isSameCard(known: readonly CardFile[], now: readonly CardFile[]): boolean {
  const shift = (now[0]?.modified ?? 0) - (known[0]?.modified ?? 0)
  return (
    known.length === now.length &&
    shift % quarterHour === 0 &&
    known.every(({ path, size, modified }, index) => {
      const file = now[index]
      return file?.path === path && file.size === size && file.modified - modified === shift
    })
  )
}
