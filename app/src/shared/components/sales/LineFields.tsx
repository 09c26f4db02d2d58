import { ArrowDown, ArrowUp } from 'lucide-react'
import type { ReactNode, RefObject } from 'react'
import { LINE_UNITS } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { DeleteButton, IconButton, Segmented, Select, TextArea } from '..'
import { AmountField } from '../AmountField'
import { formatPrice, readPrice, useUnitName } from './figures'
import type { SalesLine } from './lineEdits'
import { isByDay, isText } from './lineParts'

interface LineFieldsProps {
  line: SalesLine
  currency: string
  /** Names the fields, which column heads do in a row. */
  hasLabels?: boolean
  isTaxFree?: boolean
  description?: RefObject<HTMLTextAreaElement | null>
  /** What the Enter key of a phone is called in the description. */
  descriptionKey?: 'next'
  quantity?: RefObject<HTMLInputElement | null>
  /** Suggestions of what the description may mean. */
  meant?: ReactNode
  more?: ReactNode
  onChange: (patch: Partial<SalesLine>) => void
  onMove: (by: -1 | 1) => void
  onRemove: () => void
}

/** All that can be said of a line, in the order of its columns; the rest stands below. */
export function LineFields({
  line,
  currency,
  hasLabels = false,
  isTaxFree = false,
  description,
  descriptionKey,
  quantity,
  meant,
  more,
  onChange,
  onMove,
  onRemove,
}: LineFieldsProps) {
  const { t } = useTranslation()
  const unitName = useUnitName()
  const named = (label: string) => (hasLabels ? { label } : { 'aria-label': label })
  const unitLabel = t('invoices.lines.unit', 'Unit')
  const units = LINE_UNITS.map((unit) => ({ value: unit as string, label: unitName(unit, line.quantity) }))
  const isPercent = line.lineDiscountType !== 'absolute'
  const setDiscount = (value: number | null, type = isPercent ? 'percent' : 'absolute') =>
    onChange({
      lineDiscountType: value ? (type as 'percent' | 'absolute') : null,
      lineDiscountValue: value || null,
    })
  return (
    <>
      <TextArea
        ref={description}
        className="what"
        {...named(t('invoices.lines.description', 'Description'))}
        rows={1}
        enterKeyHint={descriptionKey}
        value={line.description}
        onChange={(text) => onChange({ description: text })}
      />
      {meant}
      {!isText(line) && (
        <>
          {isByDay(line) ? (
            <>
              <AmountField
                ref={quantity}
                className="figure"
                {...named(t('invoices.lines.units', 'Units'))}
                value={line.units}
                read={readQuantity}
                format={formatQuantity}
                onFocus={(event) => event.target.select()}
                onChange={(value) => onChange({ units: value ?? 0, quantity: (value ?? 0) * line.days })}
              />
              <AmountField
                className="figure"
                {...named(t('invoices.lines.days', 'Days'))}
                suffix={unitName('day', line.days)}
                value={line.days}
                read={readQuantity}
                format={formatQuantity}
                onFocus={(event) => event.target.select()}
                onChange={(value) => onChange({ days: value ?? 0, quantity: line.units * (value ?? 0) })}
              />
            </>
          ) : (
            <>
              <AmountField
                ref={quantity}
                className="figure"
                {...named(t('invoices.lines.quantity', 'Quantity'))}
                value={line.quantity}
                read={readQuantity}
                format={formatQuantity}
                onFocus={(event) => event.target.select()}
                onChange={(value) => onChange({ quantity: value ?? 0 })}
              />
              <Select
                {...named(unitLabel)}
                value={line.unit ?? 'pcs'}
                options={units}
                onChange={(unit) => onChange({ unit })}
              />
            </>
          )}
          <AmountField
            className="figure"
            {...named(
              t('invoices.lines.netPrice', 'Net price {currency}', {
                currency: currencyUnit(currency),
              }),
            )}
            value={line.unitPrice}
            read={readPrice}
            format={formatPrice}
            onFocus={(event) => event.target.select()}
            onChange={(value) => onChange({ unitPrice: value ?? 0 })}
          />
          <AmountField
            className="figure tax"
            {...named(t('invoices.lines.taxRate', 'VAT %'))}
            value={line.taxRate}
            format={formatQuantity}
            disabled={isTaxFree}
            onFocus={(event) => event.target.select()}
            onChange={(value) => onChange({ taxRate: Math.min(100, Math.max(0, value ?? 0)) })}
          />
        </>
      )}
      <div className="more">
        {isByDay(line) && (
          <Select
            label={unitLabel}
            value={line.unit ?? 'pcs'}
            options={units}
            onChange={(unit) => onChange({ unit })}
          />
        )}
        {!isText(line) && (
          <>
            <AmountField
              label={t('invoices.lines.discount', 'Discount')}
              value={line.lineDiscountValue}
              placeholder={t('invoices.lines.noDiscount', 'None')}
              onFocus={(event) => event.target.select()}
              onChange={(value) =>
                setDiscount(value && Math.min(Math.abs(value), isPercent ? 100 : Infinity))
              }
            />
            <Segmented
              label={t('invoices.lines.discountIn', 'Discount in')}
              value={isPercent ? 'percent' : 'absolute'}
              segments={[
                { value: 'percent', label: '%' },
                { value: 'absolute', label: currencyUnit(currency) },
              ]}
              onChange={(type) => {
                const value = line.lineDiscountValue ?? null
                onChange({
                  lineDiscountType: type,
                  lineDiscountValue: value && type === 'percent' ? Math.min(value, 100) : value,
                })
              }}
            />
          </>
        )}
        {more}
        <span className="moves">
          <IconButton icon={ArrowUp} label={t('invoices.lines.up', 'Move up')} onClick={() => onMove(-1)} />
          <IconButton
            icon={ArrowDown}
            label={t('invoices.lines.down', 'Move down')}
            onClick={() => onMove(1)}
          />
          <DeleteButton label={t('invoices.lines.remove', 'Delete line')} onDelete={onRemove} />
        </span>
      </div>
    </>
  )
}
