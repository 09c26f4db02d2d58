import { Circle, CircleCheckBig, Link2, Square, SquareCheckBig } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { formatPercent, formatQuantity } from '@/shared/utils/quantity'
import { formatPrice, formatSum, lineSum, useUnitName } from './figures'
import type { SalesLine } from './lineEdits'
import { isByDay, isText } from './lineParts'
import type { PriceDisplay } from './PriceDisplayToggle'

export interface LineRowProps {
  line: SalesLine
  display: PriceDisplay
  isTaxFree: boolean
  isPhone: boolean
  /** The table says above this line whether the customer decides on it. */
  hasHeading?: boolean
  subtotal?: number | undefined
  /** Called when somebody opens the line; without it nobody can change it. */
  onOpen?: ((id: string) => void) | undefined
}

/** A line as it reads on paper. Of hundreds, only the one that changes is drawn again. */
export const LineRow = memo(function LineRow({
  line,
  display,
  isTaxFree,
  isPhone,
  hasHeading = false,
  subtotal,
  onOpen,
}: LineRowProps) {
  const { t, locale } = useTranslation()
  const unitName = useUnitName()
  const { id, description = '', quantity = 0, unit, unitPrice = 0, taxRate = 0 } = line
  const [name, ...details] = description.split('\n')
  const discount = line.lineDiscountValue
    ? `−${(line.lineDiscountType === 'percent' ? formatPercent : formatQuantity)(Math.abs(line.lineDiscountValue), locale)}`
    : ''
  const followsSource = !!line.sourceRef && !line.manualOverride
  const total = formatSum(lineSum(line, display), locale)
  const isPriced = !isText(line)
  const sum = !isPriced
    ? subtotal !== undefined && formatSum(subtotal, locale)
    : line.part && !line.isChosen
      ? `(${total})`
      : total
  const Chosen = line.part === 'alternative' ? CircleCheckBig : SquareCheckBig
  // A price with tax stands beside a sum with tax; the column of large screens is headed "net".
  const withTax = isPhone && display === 'brutto' && !isTaxFree ? 1 + taxRate / 100 : 1
  const price = formatPrice(unitPrice * withTax, locale)
  const count =
    isByDay(line) && line.units !== 1
      ? `${formatQuantity(line.units, locale)} × ${formatQuantity(line.days, locale)}`
      : formatQuantity(quantity, locale)
  const content = (
    <>
      <span className="mark">
        {line.isChosen ? (
          <Chosen aria-label={t('invoices.lines.chosen', 'Chosen')} />
        ) : line.part === 'alternative' ? (
          <Circle aria-label={t('invoices.lines.alternative', 'Choice')} />
        ) : line.part === 'optional' ? (
          <Square aria-label={t('invoices.lines.optional', 'Option')} />
        ) : (
          followsSource && <Link2 aria-label={t('invoices.lines.follows', 'Follows its source')} />
        )}
      </span>
      <span className="what">
        <span>
          {name ||
            (line.part === 'subtotal'
              ? t('invoices.lines.subtotal', 'Subtotal')
              : t('invoices.lines.nameless', 'No text yet'))}
        </span>
        {details.length > 0 && !isPhone && <small>{details.join(', ')}</small>}
        {!isPriced ? null : isPhone ? (
          <small>
            {[`${count} ${unitName(unit, quantity)} × ${price}`, discount].filter(Boolean).join(', ')}
          </small>
        ) : (
          discount && <small>{discount}</small>
        )}
      </span>
      {!isPhone && isPriced && (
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
  const className = classNames('sales-line', !isPriced && 'is-text', line.part === 'subtotal' && 'is-sum')
  return (
    <li>
      {hasHeading && isPriced && (
        <div className="sales-choice">
          {line.part === 'alternative'
            ? t('invoices.lines.chooseOne', 'The customer picks one')
            : line.part === 'optional'
              ? t('invoices.lines.mayAdd', 'The customer may add these')
              : t('invoices.lines.included', 'Included in the price')}
        </div>
      )}
      {onOpen ? (
        <button type="button" className={className} data-line={id} onClick={() => onOpen(id)}>
          {content}
        </button>
      ) : (
        <div className={className}>{content}</div>
      )}
    </li>
  )
})
