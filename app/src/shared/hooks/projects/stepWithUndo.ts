import { inOneStep, takeBackStep } from '@/core/records'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Does something as one step, and says so with a way back. */
export function stepWithUndo(message: string, work: () => void): void {
  const changes = inOneStep(work, { description: message })
  if (changes.length) {
    showToast({
      message,
      topic: 'step',
      action: { label: translate('actions.undo', 'Undo'), onClick: () => takeBackStep(changes) },
    })
  }
}
