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
 * Stands around a lazy part of a form, such as a dialog that a button there opens. Without its code, offline or after a
 * deployment, only the part says so: the form keeps what was typed.
 */
export function OnDemand({ label, fallback = null, children }: OnDemandProps) {
  const { t } = useTranslation()
  return (
    <SectionErrorBoundary label={label} t={t}>
      <Suspense fallback={fallback}>{children}</Suspense>
    </SectionErrorBoundary>
  )
}
