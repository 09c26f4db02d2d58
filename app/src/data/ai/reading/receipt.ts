/*
 * Checks what a model or an assistant says of a receipt. `normalizeReceiptAiFields` reads the
 * single fields, then lets two or more tax lines replace the tax rate, with a confidence that
 * depends on whether they fit the amount. `normalizeAiLineItem` checks one bought item and serves
 * invoices as well. `readImportedReceipt` uses both, and turns the items into a description.
 */
import { roundMoney } from '@common/money'
import type { ReceiptFieldExtraction, TaxLine } from '@/data/scanner'
import { fitTaxLines } from '@/data/scanner/receipt/extractTaxRate'
import { isRecord, ownValue } from '@/shared/utils/plain'
import type { AiImportRow } from '../inbox/aiImportRow'
import { parseAiNumber, readAiDate, readCurrency, readPercent, readShortText, readSureFields } from './values'

const readRate = readPercent(30)

const readers = {
  vendor: readShortText(200),
  amount: parseAiNumber,
  currency: readCurrency,
  taxRate: readRate,
  date: readAiDate,
  dueDate: readAiDate,
  receiptNumber: readShortText(64),
  paymentMethod: (value: unknown) => (value === 'bank' || value === 'cash' ? value : null),
}

/** What belongs to each rate, the highest first. One line alone says no more than the rate does. */
export function normalizeAiTaxLines(list: unknown): TaxLine[] | null {
  if (!Array.isArray(list)) return null
  // A line without a usable rate is dropped, as nothing could be assigned to it. A missing tax
  // counts as 0, while a missing net stays out so that `withNet` can work it out.
  const lines = list.flatMap((line): TaxLine[] => {
    const ratePercent = readRate(ownValue(line, 'ratePercent'))
    if (ratePercent === null) return []
    const netAmount = parseAiNumber(ownValue(line, 'netAmount'))
    const taxAmount = parseAiNumber(ownValue(line, 'taxAmount')) ?? 0
    return [{ ratePercent, taxAmount, ...(netAmount !== null && { netAmount }) }]
  })
  return lines.length < 2 ? null : lines.sort((one, other) => other.ratePercent - one.ratePercent)
}

/**
 * A tax of 19 at 19 percent gives a net of 19 × 100 / 19 = 100. At a rate of 0 the tax says
 * nothing of the net, and dividing would fail, so it becomes 0.
 */
const withNet = ({ ratePercent, taxAmount, netAmount }: TaxLine): TaxLine => ({
  ratePercent,
  taxAmount,
  netAmount: netAmount ?? (ratePercent ? roundMoney((taxAmount * 100) / ratePercent) : 0),
})

/** The fields of a receipt as `extractReceiptFields` answers them; null where the model found none. */
export function normalizeReceiptAiFields(answer: unknown): ReceiptFieldExtraction | null {
  if (!isRecord(answer)) return null
  const fields: ReceiptFieldExtraction = readSureFields(answer, readers)
  const lines = normalizeAiTaxLines(answer.taxLines)
  if (lines) {
    // The rate with the most tax stands for the receipt: of 3.80 at 19 percent and 7.00 at 7
    // percent it is 7. On a tie the higher rate wins, because the lines are sorted and the
    // comparison is strict.
    const main = lines.reduce((most, line) => (line.taxAmount > most.taxAmount ? line : most))
    const { confidence } = fields.taxRate ?? { confidence: 0.85 }
    // Without an amount there is nothing to fit the lines to, so they are left out and the
    // confidence is at most 0.5.
    const taxLines = fields.amount && fitTaxLines(lines.map(withNet), fields.amount.value)
    // A person has to look where the lines tax more than was paid.
    fields.taxRate = taxLines
      ? { value: main.ratePercent, confidence, taxLines }
      : { value: main.ratePercent, confidence: Math.min(confidence, 0.5) }
  }
  return Object.keys(fields).length ? fields : null
}

export interface AiLineItem {
  name: string
  quantity: number
  unit: string | null
  unitPriceNet: number | null
  lineNet: number | null
  taxRatePercent: number | null
}

const readName = readShortText(200)
const readUnit = readShortText(24)
const readAnyRate = readPercent(100)

export function normalizeAiLineItem(item: unknown): AiLineItem | null {
  const name = readName(ownValue(item, 'name'))
  if (!name) return null
  // Only a text is taken as a unit; a number here gives null.
  const unit = ownValue(item, 'unit')
  // A quantity of 0 becomes 1, just like one that can't be read.
  return {
    name,
    quantity: parseAiNumber(ownValue(item, 'quantity')) || 1,
    unit: typeof unit === 'string' ? readUnit(unit) : null,
    unitPriceNet: parseAiNumber(ownValue(item, 'unitPriceNet')),
    lineNet: parseAiNumber(ownValue(item, 'lineNet')),
    taxRatePercent: readAnyRate(ownValue(item, 'taxRatePercent')),
  }
}

/** What an assistant says of a receipt: its fields, and what was bought in one line. */
export function readImportedReceipt({ payload }: Pick<AiImportRow, 'payload'>) {
  const items = Array.isArray(payload.lineItems) ? payload.lineItems : []
  const names = items.flatMap((item) => {
    const read = normalizeAiLineItem(item)
    // Three rolls read as "3× Gaffer tape", a single one as "Gaffer tape".
    if (read) return read.quantity === 1 ? read.name : `${read.quantity}× ${read.name}`
    return []
  })
  return { fields: normalizeReceiptAiFields(payload.fields), description: names.join(', ').slice(0, 500) }
}
