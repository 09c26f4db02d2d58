import type { InvoiceLineItem } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useFreeLinesWords } from './useFreeLinesWords'

interface FreeLinesNoticeProps {
  /** Those that cost nothing. */
  lines: readonly InvoiceLineItem[]
  /** Leads to the price of one. */
  onFill?: (lineId: string) => void
}

/** Says before a paper binds anybody what it gives away. */
export function FreeLinesNotice({ lines, onFill }: FreeLinesNoticeProps) {
  const { t } = useTranslation()
  const wordsOf = useFreeLinesWords()
  const [first] = lines
  if (!first) return null
  return (
    <Notice
      tone="warning"
      actions={
        onFill && (
          <Button size="sm" onClick={() => onFill(first.id)}>
            {t('invoices.finalize.fill', 'Fill in')}
          </Button>
        )
      }
    >
      {wordsOf(lines)}
    </Notice>
  )
}
