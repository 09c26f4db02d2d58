import { roundMoney } from '@common/money'
import { buildExpense, splitGrossByTaxRate, taxFieldsOf } from '@/data/billing'
import { vendorKeyOf } from '@/data/billing/expenses/findDouble'
import type { Expense } from '@/data/records/expenses'
import { currencyCode } from '@/shared/utils/parseAmount'
import { stableId } from '@/shared/utils/stableId'
import { type Cells, createCells, type Row } from './cells'
import { normalizeHeader, type SevdeskMapping } from './columns'
import { mapSevdeskStatus } from './invoiceStatus'
import type { SevdeskTable } from './parseSevdeskCsv'
import { importedId } from './readInvoices'
import { createReading, type ImportContext, type Reading } from './reading'

export interface ReceiptGroup {
  doc: Row
  positions: readonly Row[]
}

/** A receipt is a row, or one for the document and one for each of its positions. */
function groupReceipts(
  rows: readonly Row[],
  { text, day }: Cells,
): { doc: Row; positions: Row[]; isWhole: boolean }[] {
  const groups: { doc: Row; positions: Row[]; isWhole: boolean; key: string }[] = []
  for (const row of rows) {
    const isPosition = !!text(row, 'position')
    const number = text(row, 'number')
    const key = `${number} ${day(row, 'date') ?? ''}`
    const last = groups.at(-1)
    if (isPosition && last && (!number || last.key === key)) last.positions.push(row)
    else groups.push({ doc: row, positions: isPosition ? [row] : [], isWhole: !isPosition, key })
  }
  return groups
}

/** What the positions of a receipt say together. */
export function aggregateReceipt(
  { doc, positions }: ReceiptGroup,
  cell: (row: Row, field: string) => string,
  amount: (row: Row, field: string) => number | null,
) {
  const shares = new Map<number, number>()
  const texts = new Set<string>()
  let category = ''
  let positionSum = 0
  for (const row of positions) {
    const rate = amount(row, 'taxRate')
    const gross = amount(row, 'gross') ?? 0
    if (rate !== null) shares.set(rate, (shares.get(rate) ?? 0) + Math.abs(gross))
    category ||= cell(row, 'category')
    if (cell(row, 'description')) texts.add(cell(row, 'description'))
    positionSum = roundMoney(positionSum + gross)
  }
  const [largest] = [...shares].sort(([rate, share], [other, more]) => more - share || other - rate)
  const own = cell(doc, 'description')
  return {
    category: category || cell(doc, 'category'),
    taxRate: largest?.[0] ?? amount(doc, 'taxRate'),
    description: [...(own && !texts.has(own) ? [own] : []), ...texts].join(' · '),
    positionSum,
    mixedTaxRates: shares.size > 1,
  }
}

/** What each VAT rate takes of a receipt, where all positions name theirs and add up to it; null for a single rate. */
function taxLinesOf({ positions }: ReceiptGroup, gross: number, sign: number, { amount, rate }: Cells) {
  const shares = new Map<number, number>()
  for (const row of positions) {
    const ratePercent = rate(row, 'taxRate')
    if (ratePercent === null) return null
    const part = sign * (amount(row, 'gross') ?? 0)
    shares.set(ratePercent, roundMoney((shares.get(ratePercent) ?? 0) + part))
  }
  const sum = roundMoney([...shares.values()].reduce((total, part) => total + part, 0))
  if (shares.size < 2 || sum !== gross) return null
  return [...shares]
    .sort(([one], [other]) => other - one)
    .map(([ratePercent, part]) => {
      const { amountNetOriginal: netAmount = part, taxAmountOriginal: taxAmount = 0 } = splitGrossByTaxRate(
        part,
        ratePercent,
      )
      return { id: `rate-${ratePercent}`, ratePercent, netAmount, taxAmount }
    })
}

/** The key of a receipt: number and day, or, as some have no number, day, vendor and amount. */
const sameReceipt = ({ receiptNumber, occurredAt, vendor, amountOriginal }: Partial<Expense>): string =>
  receiptNumber
    ? `${receiptNumber.trim()} ${occurredAt}`
    : `${occurredAt} ${vendorKeyOf({ vendor } as Expense)} ${amountOriginal}`

/** The names of categories in the file, each once. */
export function categoriesIn(table: SevdeskTable, mapping: SevdeskMapping): string[] {
  const { text } = createCells(table, mapping)
  const names = new Map(
    table.rows.map((row) => [normalizeHeader(text(row, 'category')), text(row, 'category')]),
  )
  return [...names.values()].filter(Boolean).sort((one, other) => one.localeCompare(other, 'de'))
}

interface Books extends ImportContext {
  /** The expenses of the same company. */
  expenses: readonly Expense[]
  /** Ids of categories, by the normalised names of the file. */
  categories: Readonly<Record<string, string>>
}

export function* readExpenses(
  table: SevdeskTable,
  mapping: SevdeskMapping,
  books: Books,
): Generator<void, Reading<Expense>> {
  const cells = createCells(table, mapping)
  const { text, day, amount, rate } = cells
  const { warn, count, skip, add, end } = createReading<Expense>()
  const groups = groupReceipts(table.rows, cells)
  // Some exports write costs below 0.
  const grossOf = ({ doc, positions, isWhole }: (typeof groups)[number]): number | null =>
    isWhole
      ? amount(doc, 'gross')
      : roundMoney(positions.reduce((sum, row) => sum + (amount(row, 'gross') ?? 0), 0))
  const sign = groups.filter((group) => (grossOf(group) ?? 0) < 0).length > groups.length / 2 ? -1 : 1
  // Two equal receipts without a number may both be right: as many are known as the books have.
  const known = new Map<string, number>()
  for (const expense of books.expenses) {
    if (!expense.deleted) known.set(sameReceipt(expense), (known.get(sameReceipt(expense)) ?? 0) + 1)
  }
  const seen = new Map<string, number>()
  for (const group of groups) {
    yield
    const { doc, isWhole } = group
    const receiptNumber = text(doc, 'number')
    const vendor = text(doc, 'vendor')
    const occurredAt = day(doc, 'date')
    const name = [receiptNumber, vendor].filter(Boolean).join(' ') || text(doc, 'description') || '—'
    const said = grossOf(group)
    const statusCell = text(doc, 'status')
    const openAmount = Math.abs(amount(doc, 'openAmount') ?? 0)
    const paidDate = day(doc, 'paidDate')
    const status = statusCell ? mapSevdeskStatus(statusCell) : openAmount && !paidDate ? 'sent' : 'paid'
    if (/^(einnahme|income|revenue|ertrag)/i.test(text(doc, 'kind'))) warn('income', name)
    else if (!status) warn('draft', name)
    else if (status === 'cancelled') warn('cancelled', name)
    else if (!occurredAt) warn('no-date', name)
    else if (!said) warn('no-amount', name)
    else {
      const gross = sign * said
      const read = aggregateReceipt(group, text, (row, field) =>
        field === 'taxRate' ? rate(row, field) : amount(row, field),
      )
      count(occurredAt, gross)
      const key = sameReceipt({ receiptNumber, occurredAt, vendor, amountOriginal: gross })
      const nth = (seen.get(key) ?? 0) + 1
      seen.set(key, nth)
      if (nth <= (known.get(key) ?? 0) || (receiptNumber && nth > 1)) {
        skip()
        continue
      }
      const categoryId = books.categories[normalizeHeader(read.category)]
      const currency = currencyCode(text(doc, 'currency')) || 'EUR'
      if (read.mixedTaxRates) warn('mixed-rates', name)
      if (isWhole && group.positions.length && Math.abs(read.positionSum) !== Math.abs(said))
        warn('position-sum', name)
      if (!categoryId) warn('no-category', name)
      if (currency !== 'EUR') warn('no-exchange-rate', name)
      const taxRate = read.taxRate ?? 0
      const tax = isWhole ? amount(doc, 'tax') : null
      const taxLines = taxLinesOf(group, gross, sign, cells)
      const split = taxLines
        ? taxFieldsOf(gross, taxLines)
        : tax === null
          ? splitGrossByTaxRate(gross, taxRate)
          : { taxAmountOriginal: sign * tax, amountNetOriginal: roundMoney(gross - sign * tax) }
      const id = importedId('expense', books, key, nth)
      // What another currency came to in euros is unknown without its exchange rate.
      const isOpen = currency !== 'EUR'
      const isPart = status !== 'paid' && openAmount > 0 && openAmount < Math.abs(gross)
      const isBill = isPart || (!paidDate && status === 'sent')
      const made = buildExpense(
        {
          kind: 'manual',
          occurredAt,
          vendor,
          receiptNumber,
          description: read.description,
          amountOriginal: gross,
          currencyOriginal: currency,
          ...split,
          taxRate,
          ...(categoryId && { categoryId }),
          ...(isBill && { isVendorBill: true, dueDate: day(doc, 'dueDate') ?? occurredAt }),
          importedFrom: 'sevdesk',
          importBatchId: books.batchId,
        },
        { currentUid: books.ownerUid },
      )
      const isPaidLater = !isOpen && !isPart && paidDate && paidDate !== occurredAt
      const paid = isPart ? roundMoney(gross - Math.sign(gross) * openAmount) : (made.amountEur ?? gross)
      add({
        ...made,
        id,
        createdAt: books.now,
        updatedAt: books.now,
        status: isOpen ? 'draft' : isPart ? 'partially_paid' : isPaidLater ? 'paid' : 'final',
        ...((isPaidLater || (isPart && !isOpen)) && {
          manualPayments: [{ id: stableId(`${id} paid`), amount: paid, date: paidDate ?? occurredAt }],
        }),
      })
    }
  }
  return end()
}
