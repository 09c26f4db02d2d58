import { inOneStep, offerUndo, type Step } from '@/core/records'

/** Does something as one step, and says so with a way back. */
export function stepWithUndo(message: string, work: () => void, step: Step = {}): void {
  const changes = inOneStep(work, { ...step, description: message })
  if (changes.length) offerUndo(message, changes)
}
