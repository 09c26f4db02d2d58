/*
 * Turns what became of shared files into toasts: a warning for a refused file, and one error when
 * storing failed.
 */
import type { IntakeResult, RejectedItem } from '@/data/share'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/**
 * There is no default on purpose of the types: the cases must cover each reason, so a new reason
 * needs its text here before this compiles in strict mode.
 */
function reasonText({ name, reason }: RejectedItem): string {
  const file = name || translate('shareInbox.rejected.unnamed', 'A file')
  switch (reason) {
    case 'tooLarge':
      return translate('shareInbox.rejected.tooLarge', '{file} is too large. Files may have up to 25 MB.', {
        file,
      })
    case 'empty':
      return translate('shareInbox.rejected.empty', '{file} is empty.', { file })
    case 'unsupportedType':
      return translate(
        'shareInbox.rejected.unsupported',
        '{file} can’t be used here. Share a picture, a PDF or an e-invoice.',
        { file },
      )
    case 'unreadable':
      return translate('shareInbox.rejected.unreadable', '{file} could not be read. Share it again.', {
        file,
      })
  }
}

/** Who shared a file that was not taken has to know it: the other application says that all went well. */
export function tellShareResult({ rejected }: IntakeResult): void {
  // Limits the toasts: of five refused files, the first three are named.
  for (const item of rejected.slice(0, 3))
    showToast({ type: 'warning', message: reasonText(item), duration: 8000 })
}

export const tellShareFailure = () =>
  showToast({
    type: 'error',
    code: 'QUOTA_EXCEEDED',
    message: translate(
      'shareInbox.notKept',
      'The shared files were not stored. Free some space, then open Kelvora again.',
    ),
    duration: 8000,
  })
