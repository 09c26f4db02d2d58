/*
 * Wraps children in an error boundary whose fallback is a quiet status line in place of the
 * section. The thrown error picks the sentence: one for code this device lacks while offline,
 * another for all else.
 */
import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Translate } from '@/i18n'
import { isMissingOffline } from '@/shared/utils/lazyWithRetry'
import { ErrorBoundary } from './ErrorBoundary'

interface SectionErrorBoundaryProps {
  /** What the section is called on screen. */
  label?: string
  t?: Translate
  children: ReactNode
}

/**
 * Stands in when no translator is passed: it takes the English text and fills only {section}, at
 * its first place.
 */
const inEnglish: Translate = (_key, text = '', variables) =>
  text.replace('{section}', String(variables?.section ?? ''))

/** Keeps one broken section from taking the page down with it. */
export function SectionErrorBoundary({ label, t = inEnglish, children }: SectionErrorBoundaryProps) {
  // An empty label counts as none, so the sentence still has a subject.
  const section = label || t('subrental.section.fallbackLabel', 'this section')
  const tell = (error: Error) => (
    <div role="status" className="ui-card line p-4 text-quiet">
      <Info aria-hidden="true" />
      <span>
        {isMissingOffline(error)
          ? t(
              'subrental.section.away',
              '{section} is not on this device yet. It opens by itself once you are online again.',
              { section },
            )
          : t(
              'subrental.section.couldNotLoad',
              "{section} couldn't be displayed. The rest of the page is still working.",
              { section },
            )}
      </span>
    </div>
  )
  return <ErrorBoundary fallback={tell}>{children}</ErrorBoundary>
}
