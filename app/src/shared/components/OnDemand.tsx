import { type ReactNode, Suspense } from 'react'
import { useTranslation } from '@/i18n'
import { SectionErrorBoundary } from './SectionErrorBoundary'

interface OnDemandProps {
  /** What the part is called on screen. */
  label: string
  /** Stands there until it has loaded. */
  fallback?: ReactNode
  children: ReactNode
}

/**
 * Stands around a lazy part of a page or form. Without its code, offline or after a deployment, only the part says so: what
 * was typed beside it stays. For dialogs there is `DialogOnDemand`.
 */
export function OnDemand({ label, fallback = null, children }: OnDemandProps) {
  const { t } = useTranslation()
  return (
    <SectionErrorBoundary label={label} t={t}>
      <Suspense fallback={fallback}>{children}</Suspense>
    </SectionErrorBoundary>
  )
}
