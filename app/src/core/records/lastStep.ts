import { inOneStep } from '../state/commitChanges'
import { takeBack } from './edit'
import { forgetStep, getPastSteps, undo } from './history'

/**
 * Remembers the last step, for a button that takes it back. That answers false where later steps of this person stand on
 * it; what others change meanwhile is no reason.
 */
export function rememberLastStep(): () => boolean {
  const entry = getPastSteps().at(-1)
  return () => {
    const past = getPastSteps()
    if (entry && past.at(-1) === entry) undo()
    else if (entry && past.includes(entry)) return false
    else if (entry) takeBack(entry.changes) // Its project was closed since.
    return true
  }
}

/**
 * Takes the last step back by `restore`, in a way of its own. As a step that would be undone next, and what just came back
 * would be gone again.
 */
export function restoreLastStep(restore: () => void): () => void {
  const changes = getPastSteps().at(-1)?.changes
  return () => {
    forgetStep(changes)
    inOneStep(restore, { isAutomatic: true })
  }
}
