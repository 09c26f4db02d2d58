import { generateId } from '@/shared/utils/generateId'
import type { SyncNotes } from './syncPorts'

/** Thrown when another tab has begun to sync meanwhile, or sync was stopped. */
export const turnIsOver = new Error('This tab no longer syncs')

/**
 * Two tabs may both believe to be the one that syncs, as when one was frozen and wakes up. Then the one that began last
 * goes on, from what the other has saved, and the other does nothing more with what it had asked the server.
 */
export function createTurns(notes: SyncNotes, catchUp: () => Promise<void>) {
  const tab = generateId()
  const isOurs = async () => (await notes.read('turn')) === tab

  return {
    /** Answers whether another tab may have been at work since the last turn of this one. */
    async take(isFirst = false): Promise<boolean> {
      if (!isFirst && (await isOurs())) return false
      await notes.write('turn', tab)
      await catchUp()
      return true
    },
    async check(): Promise<void> {
      if (!(await isOurs())) throw turnIsOver
    },
  }
}
