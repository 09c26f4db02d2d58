import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useStorageActionsContext } from '@/shared/contexts/appContexts'
import { isRecord } from '@/shared/utils/plain'
import { useLongTask } from '../ui/useLongTask'

/** Saves all that is known about the person as a file. `progress` says in words how far that is. */
export function usePersonalDataFile(sayFailure?: (error: unknown) => string) {
  const { t } = useTranslation()
  const { downloadPersonalData } = useStorageActionsContext()
  const { isRunning, run, cancel } = useLongTask('usePersonalDataFile')
  const [fetched, setFetched] = useState({ done: 0, total: 0 })
  const sayWhy = (error: unknown) => {
    if (isRecord(error) && error.code === 'too_many_exports') {
      return t(
        'account.errors.tooManyExports',
        'You have exported your data 5 times in 24 hours. Try again tomorrow.',
      )
    }
    return sayFailure?.(error) ?? t('settings.yourData.notSaved', 'The file was not saved. Try again.')
  }
  const save = () => {
    setFetched({ done: 0, total: 0 })
    void run(
      (signal) => downloadPersonalData({ signal, onProgress: (done, total) => setFetched({ done, total }) }),
      sayWhy,
    )
  }
  const progress = fetched.total
    ? t('settings.yourData.fetching', 'Fetching your files: {done} of {total}', fetched)
    : t('settings.yourData.gathering', 'Gathering your data…')
  return { isRunning, save, cancel, progress: isRunning ? progress : null }
}
