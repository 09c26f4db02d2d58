import { CopyStopped, mapCopyError } from './copyFailures'
import type { CardSurvey } from './copyTypes'
import { eachFile, sortByPath } from './enumerateFiles'
import type { CardFile } from './journal'

const quarterHour = 15 * 60_000

export interface Card {
  files: CardFile[]
  folders: string[]
}

/** All files of a card with their sizes and times. */
export async function readCard(
  source: FileSystemDirectoryHandle,
  signal?: AbortSignal,
  onProgress?: (survey: CardSurvey) => void,
): Promise<Card> {
  const files: CardFile[] = []
  let bytes = 0
  try {
    const folders = await eachFile(
      source,
      async (found) => {
        const read = await Promise.all(found.map(({ handle }) => handle.getFile()))
        for (const [index, { size, lastModified }] of read.entries()) {
          files.push({ path: found[index]?.path ?? '', size, modified: lastModified })
          bytes += size
        }
        onProgress?.({ files: files.length, bytes })
      },
      signal,
    )
    return { files: sortByPath(files), folders }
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
