import { useEffect } from 'react'
import { type Translate, useTranslation } from '@/i18n'
import { ErrorState } from '@/shared/components'
import { isChunkFailure } from '@/shared/utils/lazyWithRetry'
import { reloadApp } from '@/shared/utils/reloadApp'
import { ErrorDetails } from '../routes/PageFailure'

function wordsFor(t: Translate, error: Error | undefined) {
  if (!error) {
    return {
      title: t('storage.silent', 'Your browser does not open your data'),
      description: t(
        'storage.silentMessage',
        'Close all other windows of Kelvora. If nothing happens, restart the browser. Keep its website data: your projects are in it.',
      ),
    }
  }
  return {
    title: t('storage.unopened', 'Your data is safe'),
    description: isChunkFailure(error)
      ? t(
          'storage.unopenedAway',
          'A part of Kelvora that opens it is not on this device yet. Go online once, and it opens by itself.',
        )
      : t('storage.unopenedMessage', 'Kelvora can’t open it right now. Go online once and refresh the page.'),
  }
}

/**
 * In place of everything when the saved data is there and can't be opened: an empty application would look like a loss.
 * Without an error the browser has not answered yet, and the application follows as soon as it does.
 */
export function UnopenedState({ error }: { error?: Error | undefined }) {
  const { t } = useTranslation()
  useEffect(() => {
    const reload = () => reloadApp()
    window.addEventListener('online', reload)
    return () => window.removeEventListener('online', reload)
  }, [])
  return (
    <main className="grid min-h-dvh">
      <ErrorState
        {...wordsFor(t, error)}
        primaryAction={{ label: t('errors.modal.refresh', 'Refresh page'), onClick: () => reloadApp() }}
      >
        {error && !isChunkFailure(error) && <ErrorDetails failure={[error, null]} />}
      </ErrorState>
    </main>
  )
}
