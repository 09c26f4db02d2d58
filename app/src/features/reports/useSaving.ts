import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { exportTopic } from '@/shared/hooks/documents/exportFile'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { sayMissingNumber } from './sayMissingNumber'

/** Hands out a file, and says so where that fails or the file lacks something. */
export function useSaving() {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  return async (work: () => Promise<{ missing?: readonly string[] } | unknown>) => {
    try {
      const answer = (await work()) as { missing?: readonly string[] } | undefined
      const missing = answer?.missing ?? []
      if (missing.length) {
        showToast({
          type: 'warning',
          topic: exportTopic,
          message: tPlural('reports.missingCodes', missing.length, {
            one: 'The tax office won’t take this file yet: it lacks {count} official code, which it names at its top.',
            other:
              'The tax office won’t take this file yet: it lacks {count} official codes, which it names at its top.',
          }),
        })
      }
    } catch (error) {
      reportError({ message: 'A report was not saved', error, source: 'features/reports' })
      const missing = sayMissingNumber(error, t)
      showToast({
        type: 'error',
        message: missing ?? t('reports.failed', 'The file was not made. Try again.'),
        ...(missing && {
          action: {
            label: t('reports.addNumbers', 'Add numbers'),
            onClick: () => void navigate('/settings/accounting/taxes'),
          },
        }),
      })
    }
  }
}
