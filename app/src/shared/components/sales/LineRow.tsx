import { lineTotal } from '@common/sales/totals'
import { Link2 } from 'lucide-react'
import { memo } from 'react'
import type { InvoiceLineItem } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import { formatPrice, formatSum, useUnitName } from './figures'
import type { PriceDisplay } from './PriceDisplayToggle'

interface LineRowProps {
  line: InvoiceLineItem
  display: PriceDisplay
  isTaxFree: boolean
  isPhone: boolean
  /** Without it nobody can change the line. */
  onOpen?: ((id: string) => void) | undefined
}

/** A line as it reads on paper. Of hundreds, only the one that changes is drawn again. */
export const LineRow = memo(function LineRow({ line, display, isTaxFree, isPhone, onOpen }: LineRowProps) {
  const { t, locale } = useTranslation()
  const unitName = useUnitName()
  const { id, description = '', quantity = 0, unit, unitPrice = 0, taxRate = 0 } = line
  const [name, ...details] = description.split('\n')
  const discount = line.lineDiscountValue
    ? `−${formatQuantity(line.lineDiscountValue ?? 0, locale)}${line.lineDiscountType === 'percent' ? ' %' : ''}`
    : ''
  const followsSource = !!line.sourceRef && !line.manualOverride
  const sum = formatSum(lineTotal(line, display), locale)
  const price = formatPrice(unitPrice, locale)
  const count = formatQuantity(quantity, locale)
  const content = (
    <>
      <span className="mark">
        {followsSource && <Link2 aria-label={t('invoices.lines.follows', 'Follows its source')} />}
      </span>
      <span className="what">
        <span>{name || t('invoices.lines.nameless', 'No text yet')}</span>
        {details.length > 0 && !isPhone && <small>{details.join(', ')}</small>}
        {isPhone ? (
          <small>
            {[`${count} ${unitName(unit, quantity)} × ${price}`, discount].filter(Boolean).join(', ')}
          </small>
        ) : (
          discount && <small>{discount}</small>
        )}
      </span>
      {!isPhone && (
        <>
          <span className="figure">{count}</span>
          <span className="muted">{unitName(unit, quantity)}</span>
          <span className="figure">{price}</span>
          <span className="figure muted">{isTaxFree ? '–' : formatQuantity(taxRate, locale)}</span>
        </>
      )}
      <b className="figure">{sum}</b>
    </>
  )
  return (
    <li>
      {onOpen ? (
        <button type="button" className="sales-line" data-line={id} onClick={() => onOpen(id)}>
          {content}
        </button>
      ) : (
        <div className="sales-line">{content}</div>
      )}
    </li>
  )
})
