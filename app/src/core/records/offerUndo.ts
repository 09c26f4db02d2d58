import type { Changes } from '@/data/changes'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { takeBackStep } from './history'

/** Says what was done, with a way back for as long as the message stands. Answers the id of the toast. */
export const offerUndo = (message: string, changes: Changes): string =>
  showToast({
    type: 'success',
    message,
    topic: 'undo-step',
    action: { label: translate('actions.undo', 'Undo'), onClick: () => takeBackStep(changes) },
  })
