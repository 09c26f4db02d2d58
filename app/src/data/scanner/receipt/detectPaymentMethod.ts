import type { Found } from './receiptFields'

const word = (words: string) => new RegExp(`(?<!\\p{L})(?:${words.replaceAll(' ', '\\s+')})(?!\\p{L})`, 'iu')
const strongCash = word('r[üu]ckgeld|gegeben|change due|cash tendered|barzahlung|bar bezahlt|paid in cash')
const weakCash = word(
  'bargeld|cash|wechselgeld|contanti|esp[èe]ces|efectivo|contant|kontant|hotovost|got[óo]wka',
)
/** Without an amount it may be the name of a bar. */
const cashLine = /^\s*(?:bar|change)[\s:.]*(?:eur|€|chf)?\s*\d/iu
const strongCard = word(
  'girocard|ec[ -]karte|ec[ -]cash|visa|mastercard|maestro|v[ -]?pay|american express|amex|apple pay|google pay',
)
const weakCard = word('kartenzahlung|kreditkarte|karte|kontaktlos|card|contactless|debit')
const noChange = /(?:r[üu]ckgeld|change\s+due)\D+0{1,2}[.,]0{1,2}(?!\d)/iu

/** Whether somebody paid by card or in cash. A receipt that speaks of both was paid by card. */
export function detectPaymentMethod(text: string): Found<'bank' | 'cash'> | undefined {
  const lines = text.split(/\r?\n/)
  let cash = strongCash.test(text) ? 0.9 : weakCash.test(text) ? 0.75 : 0
  if (!cash && lines.some((line) => cashLine.test(line))) cash = 0.6
  const card = strongCard.test(text) ? 0.9 : weakCard.test(text) ? 0.75 : 0
  if (!cash && !card) return undefined
  if (cash === 0.9 && card >= 0.75 && lines.some((line) => noChange.test(line))) cash = 0.6
  return card >= cash ? { value: 'bank', confidence: card } : { value: 'cash', confidence: cash }
}
