import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { HistoryButtons, type HistoryButtonsProps } from './HistoryButtons'
import './MarkToolbar.css'

/** Above a page: what can be put onto it, and the way back. */
export function MarkToolbar({ history, children }: HistoryButtonsProps & { children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="mark-toolbar" role="toolbar" aria-label={t('pdfTools.editor.tools', 'Tools')}>
      {children}
      <span className="gap" />
      <HistoryButtons history={history} />
    </div>
  )
}
