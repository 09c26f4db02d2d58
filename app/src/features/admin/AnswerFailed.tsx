import { useTranslation } from '@/i18n'
import { ErrorState } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'

/** Stands in place of what the server did not tell. */
export function AnswerFailed({ onRetry }: { onRetry: () => Promise<unknown> }) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  return (
    <ErrorState
      title={t('admin.failed', 'The server gave no answer')}
      description={offline}
      primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void onRetry() }}
    />
  )
}
