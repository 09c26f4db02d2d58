import { rememberLastStep } from '@/core/records'
import type { Translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** The button of a toast that takes the last step back, unless this person has made another since. */
export function undoLast(t: Translate) {
  const takeBack = rememberLastStep()
  return {
    label: t('actions.undo', 'Undo'),
    onClick: () => {
      if (!takeBack()) showToast({ message: t('actions.undoLaterFirst', 'Undo your later changes first.') })
    },
  }
}
