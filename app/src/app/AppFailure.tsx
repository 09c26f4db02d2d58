import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { ErrorState } from '@/shared/components'
import { reportError } from '@/shared/services/logger'
import { isMissingOffline } from '@/shared/utils/lazyWithRetry'
import { reloadApp } from '@/shared/utils/reloadApp'
import { ErrorDetails, type Failure, PageFailure } from './routes/PageFailure'

/** In place of everything when the frame itself fails. It may fail again, so the data can be taken along. */
export function AppFailure({ failure }: { failure: Failure }) {
  const { t } = useTranslation()
  const [hasBackupFailed, setHasBackupFailed] = useState(false)
  const saveBackup = async () => {
    setHasBackupFailed(false)
    try {
      await (await import('./boot/storageActions')).downloadBackup()
    } catch (cause) {
      reportError({ message: 'The backup could not be saved', error: cause, source: 'AppFailure' })
      setHasBackupFailed(true)
    }
  }
  if (isMissingOffline(failure[0])) {
    return (
      <main className="grid min-h-dvh">
        <PageFailure failure={failure} />
      </main>
    )
  }
  return (
    <main className="grid min-h-dvh">
      <ErrorState
        title={t('errors.app.title', 'Kelvora could not be shown')}
        description={
          hasBackupFailed
            ? t(
                'settings.backup.notSaved',
                'The backup was not saved. Make room on this device and try again.',
              )
            : t(
                'errors.app.description',
                'Your data is safe. Refresh the page. If that does not help, save a backup.',
              )
        }
        primaryAction={{ label: t('errors.modal.refresh', 'Refresh page'), onClick: () => reloadApp() }}
        secondaryAction={{
          label: t('settings.backup.saveAction', 'Save backup'),
          onClick: () => void saveBackup(),
        }}
      >
        <ErrorDetails failure={failure} />
      </ErrorState>
    </main>
  )
}
