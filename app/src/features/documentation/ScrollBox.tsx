import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'

interface ScrollBoxProps {
  isDrawing?: boolean
  children: ReactNode
}

/** What is wider than the text scrolls by itself, also by keys. */
export function ScrollBox({ isDrawing = false, children }: ScrollBoxProps) {
  const { t } = useTranslation()
  const name = isDrawing ? t('documentation.drawing', 'Drawing') : t('documentation.table', 'Table')
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
    <section className="documentation-wide" aria-label={name} tabIndex={0}>
      {children}
    </section>
  )
}
