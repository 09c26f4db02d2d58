import { type ReactNode, Suspense, useEffect, useEffectEvent } from 'react'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { isMissingOffline } from '@/shared/utils/lazyWithRetry'
import { ErrorBoundary } from './ErrorBoundary'

interface DialogOnDemandProps {
  onClose: () => void
  children: ReactNode
}

/** Already counts as an open dialog, under which no page is loaded anew: the one here may hold typed text. */
const place = <div role="dialog" hidden />

/**
 * Stands around a lazy dialog while that is open. If its code can't be loaded, offline or after a deployment, this says
 * so and closes: the page keeps what was typed, and the next press tries again.
 */
export const DialogOnDemand = ({ onClose, children }: DialogOnDemandProps) => (
  <ErrorBoundary fallback={(error) => <Missed error={error} onClose={onClose} />}>
    <Suspense fallback={place}>{children}</Suspense>
  </ErrorBoundary>
)

function Missed({ error, onClose }: { error: Error; onClose: () => void }) {
  const { t } = useTranslation()
  const tell = useEffectEvent(() => {
    showToast({
      type: 'error',
      topic: 'missed-dialog',
      ...(isMissingOffline(error)
        ? {
            title: t('errors.modal.awayTitle', 'This is not on this device yet'),
            message: t('errors.modal.awayText', 'Try again once you are online.'),
          }
        : {
            title: t('errors.modal.title', 'Dialog failed to load'),
            message: t(
              'errors.modal.description',
              'This dialog could not load. Refresh the page and try again.',
            ),
          }),
    })
    onClose()
  })
  useEffect(() => tell(), [])
  return place
}
