import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'

/** A paper that waits for its number. What it says stands in its own record, frozen. */
export interface QueuedPaper {
  /** The id of its record. */
  tempId: string
  /** The year of the number, whenever it is issued. */
  year: number
  queuedAt: string
}

interface QueueSchema<Entry> extends DBSchema {
  entries: { key: string; value: Entry }
}

export interface DrainOptions<Entry> {
  /** Gets a paper its number and stores both. An error with the code "OFFLINE" ends the run. */
  issue: (entry: Entry) => Promise<void>
  /** Whether a paper waits no longer: it must get no number. */
  shouldSkip?: (entry: Entry) => boolean | Promise<boolean>
  onFailure?: (entry: Entry, error: unknown) => void
}

export interface DrainResult {
  succeeded: number
  failed: number
  skipped: number
}

/** Makes a queue of this device alone, so that a start need not load all papers to see whether one waits. */
export function createNumberQueue<Entry extends QueuedPaper>(databaseName: string) {
  const database = createDatabase<QueueSchema<Entry>>(databaseName, 1, (opened) => {
    opened.createObjectStore('entries', { keyPath: 'tempId' })
  })
  let last: Promise<unknown> = Promise.resolve()

  const queue = {
    async add(entry: Entry): Promise<void> {
      await (await database.open()).put('entries', entry)
    },
    /** The first that was queued comes first. */
    async list(): Promise<Entry[]> {
      const entries: Entry[] = await (await database.open()).getAll('entries')
      return entries.sort((one, other) => one.queuedAt.localeCompare(other.queuedAt))
    },
    async remove(tempId: string): Promise<void> {
      await (await database.open()).delete('entries', tempId)
    },
    /**
     * Gives all that wait their numbers, one after the other in the order in which people queued them. An entry goes only
     * after its paper is stored with its number: until then each start tries again, and gets the same one. What was queued
     * during another run has its turn after it.
     */
    drain(options: DrainOptions<Entry>): Promise<DrainResult> {
      const run = last.then(() => drain(options))
      last = run.catch(() => {})
      return run
    },
  }

  async function drain({ issue, shouldSkip, onFailure }: DrainOptions<Entry>): Promise<DrainResult> {
    const result: DrainResult = { succeeded: 0, failed: 0, skipped: 0 }
    for (const entry of await queue.list()) {
      try {
        const isSkipped = (await shouldSkip?.(entry)) === true
        if (!isSkipped) await issue(entry)
        await queue.remove(entry.tempId)
        result[isSkipped ? 'skipped' : 'succeeded'] += 1
      } catch (error) {
        result.failed += 1
        onFailure?.(entry, error)
        if ((error as { code?: string } | null)?.code === 'OFFLINE') break
      }
    }
    return result
  }
  return queue
}
