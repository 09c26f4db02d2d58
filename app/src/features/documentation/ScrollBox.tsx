import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'

interface ScrollBoxProps {
  isDrawing?: boolean
  children: ReactNode
}

/** What is wider than the text scrolls by itself, also by keys. A group: as landmarks, many tables would hide the others. */
export function ScrollBox({ isDrawing = false, children }: ScrollBoxProps) {
  const { t } = useTranslation()
  const name = isDrawing ? t('documentation.drawing', 'Drawing') : t('documentation.table', 'Table')
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for fields
    <div role="group" className="documentation-wide" aria-label={name} tabIndex={0}>
      {children}
    </div>
  )
}
