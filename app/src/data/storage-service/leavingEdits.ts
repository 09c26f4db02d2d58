import type { LeavingEdit, LeftInDatabase } from '@/data/persistence'
import { storageNames } from '@/shared/services/storageNames'
import { generateId } from '@/shared/utils/generateId'

const prefix = `${storageNames.localPrefix}leaving:`
/** More is no edit but an import, and too much for local storage. */
const mostEdits = 200

function readLocally(): [id: string, edits: readonly LeavingEdit[]][] {
  try {
    const keys = Object.keys(localStorage).filter((key) => key.startsWith(prefix))
    return keys.map((key) => [key.slice(prefix.length), JSON.parse(localStorage.getItem(key) ?? '[]')])
  } catch {
    return [] // Blocked storage, or a text that was cut off.
  }
}

function forgetLocally(id: string) {
  try {
    localStorage.removeItem(prefix + id)
  } catch {
    // Blocked, so nothing stands there.
  }
}

/**
 * What a page had not saved when it went away. The browser drops a transaction together with its page, and nothing can
 * be merged within the call that is left. So the edits themselves are put aside at once, and merged like those of
 * another tab: by this page where it lives on, else by the next one. Each lot has an id, which the save that brings it
 * in writes beside the records: it never comes in twice, even when somebody has undone it since.
 */
export function createLeavingEdits(putInDatabase: (id: string, edits: readonly LeavingEdit[]) => void) {
  const waiting = new Set<string>()

  return {
    /** Returns once the edits are safe. */
    leave(edits: readonly LeavingEdit[]): void {
      if (!edits.length) return
      const id = generateId()
      try {
        if (edits.length > mostEdits) throw new RangeError('Too much for local storage')
        localStorage.setItem(prefix + id, JSON.stringify(edits))
        waiting.forEach(forgetLocally) // What was put aside before, and is not saved yet, is among these.
      } catch {
        putInDatabase(id, edits)
      }
      waiting.add(id)
    },
    /** The lots of other pages that nobody has brought in yet. */
    find({ mark, inDatabase }: LeftInDatabase): [id: string, edits: readonly LeavingEdit[]][] {
      const lots = [...readLocally(), ...inDatabase].filter(([id]) => !waiting.has(id))
      for (const [id] of lots) {
        if (mark.taken.includes(id)) forgetLocally(id)
      }
      return lots.filter(([id]) => !mark.taken.includes(id))
    },
    /** This page has made the edits its own. */
    keep: (id: string) => waiting.add(id),
    /** The lots that the next save brings into the database. */
    getWaiting: (): readonly string[] => [...waiting],
    forget(ids: readonly string[]): void {
      for (const id of ids) {
        forgetLocally(id)
        waiting.delete(id)
      }
    },
  }
}
