import { roundMoney } from '@common/money'
import type { QuoteLineItem } from '@/data/records/customerQuotes'
import type { Translate } from '@/i18n'
import { isNumber } from '@/shared/utils/plain'
import { formatPercent } from '@/shared/utils/quantity'

/** Cents would not do for a third of something. */
const priceDecimals = 6

/** A line at what it costs and what comes on top. It remembers both, so that another markup can follow. */
export function markedUp(line: QuoteLineItem, percent: number): QuoteLineItem {
  const rawCost = line.rawCost ?? line.unitPrice ?? 0
  return {
    ...line,
    rawCost,
    markupPercentApplied: percent,
    unitPrice: roundMoney(rawCost * (1 + percent / 100), priceDecimals),
  }
}

/** All lines that others supply, at another markup. */
export const withMarkup = (lines: readonly QuoteLineItem[], percent: number): QuoteLineItem[] =>
  lines.map((line) => (isNumber(line.rawCost) ? markedUp(line, percent) : line))

/** What a rented line costs the seller, for them alone. */
export function subrentalLineCostNote(line: QuoteLineItem, t: Translate): string {
  if (line.sourceRef?.kind !== 'subrental') return ''
  const { rawCost, markupPercentApplied: markup } = line
  return [
    isNumber(rawCost) && `${t('quotes.editor.lines.rawCost', 'Raw cost')}: ${rawCost}`,
    isNumber(markup) && `${t('quotes.editor.lines.markup', 'Markup')}: ${formatPercent(markup)}`,
  ]
    .filter(Boolean)
    .join(' · ')
}
