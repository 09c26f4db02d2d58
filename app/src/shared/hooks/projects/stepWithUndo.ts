import { inOneStep, offerUndo } from '@/core/records'

/** Does something as one step, and says so with a way back. */
export function stepWithUndo(message: string, work: () => void): void {
  const changes = inOneStep(work, { description: message })
  if (changes.length) {
    offerUndo(message, changes)
  }
}
