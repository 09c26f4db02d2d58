import { ChevronLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import './SheetHead.css'

interface SheetHeadProps {
  title: string
  detail: ReactNode
  /** What can be done with the sheet. */
  children: ReactNode
}

/** Names the open sheet or brief, and leads back to the list. */
export function SheetHead({ title, detail, children }: SheetHeadProps) {
  const { t } = useTranslation()
  return (
    <header className="sheet-head">
      <Link
        to="?tab=call-sheets"
        className="ui-button quiet icon"
        aria-label={t('callSheet.back', 'All call sheets')}
      >
        <ChevronLeft />
      </Link>
      <h2>{title}</h2>
      <span className="secondary grow">{detail}</span>
      {children}
    </header>
  )
}
