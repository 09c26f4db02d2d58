import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'

/** What is wider than the text scrolls by itself, also by keys. */
export function ScrollBox({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
    <section className="documentation-wide" aria-label={t('documentation.table', 'Table')} tabIndex={0}>
      {children}
    </section>
  )
}
