import { type ReactNode, Suspense } from 'react'
import { useTranslation } from '@/i18n'
import { SectionErrorBoundary } from './SectionErrorBoundary'

interface OnDemandProps {
  /** Name of the part, as people read it. */
  label: string
  /** Stands in place of the part until it has loaded. */
  fallback?: ReactNode
  children: ReactNode
}

/**
 * Stands around a lazy part of a page or form. If its code can't be loaded, offline or after a deployment, only the
 * part says so: what was typed beside it stays. For dialogs there is `DialogOnDemand`.
 */
export function OnDemand({ label, fallback = null, children }: OnDemandProps) {
  const { t } = useTranslation()
  return (
    <SectionErrorBoundary label={label} t={t}>
      <Suspense fallback={fallback}>{children}</Suspense>
    </SectionErrorBoundary>
  )
}
