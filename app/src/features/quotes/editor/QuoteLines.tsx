import { ListPlus, Sigma, Split, Text } from 'lucide-react'
import { useMemo } from 'react'
import { useIssuer } from '@/core/companies'
import {
  daysOfService,
  orderedLines,
  sortQuoteLines,
  subrentalLineCostNote,
  subtotalsOf,
  toTableLine,
} from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu, Select } from '@/shared/components'
import { type LineEdit, LineTable, type PriceDisplay, type SalesLine } from '@/shared/components/sales'
import { generateId } from '@/shared/utils/generateId'
import { useLineSuggestions } from './useLineSuggestions'

interface QuoteLinesProps {
  quote: Quote
  display: PriceDisplay
  /** Lines can be changed only where this is given. */
  onEdit?: ((edit: LineEdit) => void) | undefined
}

const isChoice = ({ part }: SalesLine) => part === 'alternative' || part === 'optional'

/** What a line is to the customer: the choices that are there already, and a new one. */
function useParts(lines: readonly SalesLine[]) {
  const { t } = useTranslation()
  const groups = [...new Set(lines.flatMap(({ part, group }) => (part === 'alternative' && group) || []))]
  return [
    { value: 'regular', label: t('quotes.lines.regular', 'Counts') },
    { value: 'optional', label: t('quotes.lines.optional', 'Option') },
    ...groups.map((group, index) => ({
      value: `alternative:${group}`,
      label: t('quotes.lines.choice', 'Choice {number}', { number: index + 1 }),
    })),
    { value: 'alternative:', label: t('quotes.lines.newChoice', 'New choice') },
  ]
}

export function QuoteLines({ quote, display, onEdit }: QuoteLinesProps) {
  const { t } = useTranslation()
  const issuer = useIssuer(quote)
  const suggest = useLineSuggestions(quote)
  const { lineItems, currency = 'EUR', taxTreatment = 'standard', acceptedAt } = quote
  const service = daysOfService(quote)
  const { stored, lines, subtotals } = useMemo(() => {
    const sorted = sortQuoteLines(lineItems)
    const shownLines = sorted.map((line) => toTableLine(line, service))
    return { stored: sorted, lines: shownLines, subtotals: subtotalsOf(sorted) }
  }, [lineItems, service])
  const shown = useMemo(() => {
    if (!acceptedAt) return lines
    const ordered = new Set(orderedLines(quote).map(({ id }) => id))
    return lines.map((line) => (isChoice(line) && ordered.has(line.id) ? { ...line, isChosen: true } : line))
  }, [lines, acceptedAt, quote])
  const parts = useParts(lines)
  /** A line after a choice belongs to it, so that two presses give two lines to choose from. */
  const nextChoice = () => {
    const last = lines.at(-1)
    return (last?.part === 'alternative' && last.group) || generateId()
  }
  return (
    <LineTable
      lines={shown}
      onEdit={onEdit}
      currency={currency}
      display={display}
      isTaxFree={taxTreatment !== 'standard'}
      defaults={{ taxRate: issuer.taxRate, unit: 'day' }}
      suggest={suggest}
      subtotals={subtotals}
      more={(line, onChange) => {
        if (line.part === 'freetext' || line.part === 'subtotal') return null
        const source = stored.find(({ id }) => id === line.id)
        const cost = source && subrentalLineCostNote(source, t)
        return (
          <>
            {cost && <small className="muted">{cost}</small>}
            <Select
              aria-label={t('quotes.lines.part', 'What it is to the customer')}
              value={
                line.part
                  ? line.part === 'alternative'
                    ? `alternative:${line.group}`
                    : line.part
                  : 'regular'
              }
              options={parts}
              onChange={(value) => {
                const [part, group] = value.split(':')
                onChange(
                  part === 'alternative'
                    ? { part, group: group || generateId() }
                    : { part: part === 'optional' ? part : undefined, group: undefined },
                )
              }}
            />
          </>
        )
      }}
      actions={(add) => (
        <span className="line">
          <Button
            variant="quiet"
            icon={Split}
            onClick={() => add({ part: 'alternative', group: nextChoice() })}
          >
            {t('quotes.lines.addChoice', 'Choice')}
          </Button>
          <Button variant="quiet" icon={ListPlus} onClick={() => add({ part: 'optional' })}>
            {t('quotes.lines.optional', 'Option')}
          </Button>
          <Menu
            trigger={<IconButton icon={Text} label={t('quotes.lines.others', 'Text or subtotal')} />}
            items={[
              {
                label: t('quotes.lines.text', 'Text'),
                icon: Text,
                onSelect: () => add({ part: 'freetext' }),
              },
              {
                label: t('invoices.lines.subtotal', 'Subtotal'),
                icon: Sigma,
                onSelect: () => add({ part: 'subtotal' }),
              },
            ]}
          />
        </span>
      )}
    />
  )
}
