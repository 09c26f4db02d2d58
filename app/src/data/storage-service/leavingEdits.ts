import { migratePayload } from '@/data/migrate'
import { type StateChange, storedValue } from '@/data/persistence'
import { storageNames } from '@/shared/services/storageNames'
import { generateId } from '@/shared/utils/generateId'
import type { AppState } from '@/types'

/**
 * What a page had not saved when it went away. The browser drops a transaction that had to wait until its page was
 * gone, as happens on a busy device or behind a save under way. Local storage takes the edits within the call, and
 * the next start looks there for what the database lacks.
 */
interface LeavingEdit {
  change: StateChange
  /** What the database held there. */
  before?: unknown
}

const prefix = `${storageNames.localPrefix}leaving:`
const ownKey = prefix + generateId()
/** More is no edit but an import, and too much for local storage. */
const mostEdits = 200

const handled = new Set<string>()

export function keepLeavingEdits(stored: Partial<AppState>, changes: readonly StateChange[]): void {
  if (!changes.length || changes.length > mostEdits) return
  const edits = changes.map((change): LeavingEdit => ({ change, before: storedValue(stored, change) }))
  try {
    localStorage.setItem(ownKey, JSON.stringify(edits))
    handled.delete(ownKey)
    forgetLeavingEdits() // What this page had found of earlier ones is among its own edits now.
    handled.add(ownKey)
  } catch {
    // Full or blocked: the transaction is on its way all the same.
  }
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Loading completes what the page that is gone had made itself, such as a new project. */
function completed({ change, before }: LeavingEdit, version: AppState['version']): unknown {
  if (before === undefined || change.kind === 'order') return before
  const value = change.kind === 'record' ? [before] : before
  return storedValue(migratePayload({ version, [change.key]: value }), change)
}

/** The edits of pages that are gone, as far as nobody has changed the same place since. */
export function findLeavingEdits(stored: Partial<AppState>): StateChange[] {
  try {
    const keys = Object.keys(localStorage).filter((key) => key.startsWith(prefix))
    return keys.flatMap((key) => {
      const edits = JSON.parse(localStorage.getItem(key) ?? '[]') as LeavingEdit[]
      const missing = edits.filter((edit) => {
        const found = storedValue(stored, edit.change)
        return isSame(found, edit.before) || isSame(found, completed(edit, stored.version))
      })
      // An edit that was saved would come back as soon as the user undoes it.
      if (missing.length) handled.add(key)
      else localStorage.removeItem(key)
      return missing.map(({ change }) => change)
    })
  } catch {
    return [] // Blocked storage, or a text that was cut off.
  }
}

/** Everything is in the database. */
export function forgetLeavingEdits(): void {
  for (const key of handled) {
    try {
      localStorage.removeItem(key)
    } catch {
      // Blocked, so nothing stands there.
    }
  }
  handled.clear()
}
