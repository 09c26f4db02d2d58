import { roundMoney } from '@common/money'
import { buildExpense, splitGrossByTaxRate, taxFieldsOf } from '@/data/billing'
import { vendorKeyOf } from '@/data/billing/expenses/findDouble'
import type { Expense } from '@/data/records/expenses'
import { currencyCode } from '@/shared/utils/parseAmount'
import { stableId } from '@/shared/utils/stableId'
import { type Cells, createCells, type Row } from './cells'
import { normalizeHeader, type SevdeskMapping } from './columns'
import { type ImportedStatus, mapSevdeskStatus } from './invoiceStatus'
import type { SevdeskTable } from './parseSevdeskCsv'
import { importedId } from './readInvoices'
import { createReading, type ImportContext, type Reading, type WarningReason } from './reading'

export interface ReceiptGroup {
  doc: Row
  positions: readonly Row[]
}

interface Group extends ReceiptGroup {
  /** Whether the document has a row of its own. */
  isWhole: boolean
}

/** A receipt is a row, or one for the document and one for each of its positions. */
function groupReceipts(rows: readonly Row[], { text, day }: Cells): Group[] {
  const groups: (Group & { positions: Row[]; key: string })[] = []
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

/** What the document of a receipt says by itself. */
interface Head {
  name: string
  receiptNumber: string
  vendor: string
  occurredAt: string
  /** As the file has it: some exports write costs below 0. */
  said: number
  status: ImportedStatus
  openAmount: number
  paidDate: string | null
}

const grossOf = ({ doc, positions, isWhole }: Group, { amount }: Cells): number | null =>
  isWhole
    ? amount(doc, 'gross')
    : roundMoney(positions.reduce((sum, row) => sum + (amount(row, 'gross') ?? 0), 0))

/** The head of a receipt, or why the books can't have it. */
function readHead(group: Group, cells: Cells): Head | { name: string; reason: WarningReason } {
  const { text, day, amount } = cells
  const { doc } = group
  const receiptNumber = text(doc, 'number')
  const vendor = text(doc, 'vendor')
  const name = [receiptNumber, vendor].filter(Boolean).join(' ') || text(doc, 'description') || '—'
  const openAmount = Math.abs(amount(doc, 'openAmount') ?? 0)
  const paidDate = day(doc, 'paidDate')
  const statusCell = text(doc, 'status')
  const byAmounts = openAmount && !paidDate ? 'sent' : 'paid'
  const status = statusCell ? mapSevdeskStatus(statusCell) : byAmounts
  const occurredAt = day(doc, 'date')
  const said = grossOf(group, cells)
  if (/^(einnahme|income|revenue|ertrag)/i.test(text(doc, 'kind'))) return { name, reason: 'income' }
  if (!status) return { name, reason: 'draft' }
  if (status === 'cancelled') return { name, reason: 'cancelled' }
  if (!occurredAt) return { name, reason: 'no-date' }
  if (!said) return { name, reason: 'no-amount' }
  return { name, receiptNumber, vendor, occurredAt, said, status, openAmount, paidDate }
}

/** The VAT of a receipt: by the rates of its positions, else as its document says, else by its one rate. */
function taxOf(group: Group, gross: number, taxRate: number, sign: number, cells: Cells) {
  const lines = taxLinesOf(group, gross, sign, cells)
  if (lines) return taxFieldsOf(gross, lines)
  const tax = group.isWhole ? cells.amount(group.doc, 'tax') : null
  if (tax === null) return splitGrossByTaxRate(gross, taxRate)
  return { taxAmountOriginal: sign * tax, amountNetOriginal: roundMoney(gross - sign * tax) }
}

const isPartlyPaid = ({ status, openAmount, said }: Head): boolean =>
  status !== 'paid' && openAmount > 0 && openAmount < Math.abs(said)

/** How far a receipt in euros is paid, and by which payment. */
function paymentOf(
  { id, amountEur }: Pick<Expense, 'id' | 'amountEur'>,
  gross: number,
  head: Head,
): Pick<Expense, 'status' | 'manualPayments'> {
  const { occurredAt, paidDate, openAmount } = head
  const date = paidDate ?? occurredAt
  const pay = (amount: number) => [{ id: stableId(`${id} paid`), amount, date }]
  if (isPartlyPaid(head)) {
    const paid = roundMoney(gross - Math.sign(gross) * openAmount)
    return { status: 'partially_paid', manualPayments: pay(paid) }
  }
  if (date !== occurredAt) return { status: 'paid', manualPayments: pay(amountEur ?? gross) }
  return { status: 'final' }
}

/** Two equal receipts without a number may both be right: as many are known as the books have. */
function createDoubles(expenses: readonly Expense[]) {
  const known = new Map<string, number>()
  for (const expense of expenses) {
    if (!expense.deleted) known.set(sameReceipt(expense), (known.get(sameReceipt(expense)) ?? 0) + 1)
  }
  const seen = new Map<string, number>()
  return {
    /** Counts a receipt of the file: 1 for the first with its key. */
    count(key: string): number {
      const nth = (seen.get(key) ?? 0) + 1
      seen.set(key, nth)
      return nth
    },
    isKnown: (key: string, nth: number): boolean => nth <= (known.get(key) ?? 0),
  }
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
  const below = groups.filter((group) => (grossOf(group, cells) ?? 0) < 0)
  const sign = below.length > groups.length / 2 ? -1 : 1
  const doubles = createDoubles(books.expenses)
  for (const group of groups) {
    yield
    const head = readHead(group, cells)
    const { name } = head
    if ('reason' in head) {
      warn(head.reason, name)
      continue
    }
    const { receiptNumber, vendor, occurredAt, said, status, paidDate } = head
    const gross = sign * said
    count(occurredAt, gross)
    const key = sameReceipt({ receiptNumber, occurredAt, vendor, amountOriginal: gross })
    const nth = doubles.count(key)
    if (doubles.isKnown(key, nth) || (receiptNumber && nth > 1)) {
      skip()
      continue
    }
    const read = aggregateReceipt(group, text, (row, field) =>
      field === 'taxRate' ? rate(row, field) : amount(row, field),
    )
    const categoryId = books.categories[normalizeHeader(read.category)]
    const currency = currencyCode(text(group.doc, 'currency')) || 'EUR'
    const isForeign = currency !== 'EUR'
    const hasOtherSum =
      group.isWhole && group.positions.length && Math.abs(read.positionSum) !== Math.abs(said)
    if (read.mixedTaxRates) warn('mixed-rates', name)
    if (hasOtherSum) warn('position-sum', name)
    if (!categoryId) warn('no-category', name)
    if (isForeign) warn('no-exchange-rate', name)
    const taxRate = read.taxRate ?? 0
    const isBill = isPartlyPaid(head) || (!paidDate && status === 'sent')
    const made = buildExpense(
      {
        kind: 'manual',
        occurredAt,
        vendor,
        receiptNumber,
        description: read.description,
        amountOriginal: gross,
        currencyOriginal: currency,
        ...taxOf(group, gross, taxRate, sign, cells),
        taxRate,
        ...(categoryId && { categoryId }),
        ...(isBill && { isVendorBill: true, dueDate: day(group.doc, 'dueDate') ?? occurredAt }),
        importedFrom: 'sevdesk',
        importBatchId: books.batchId,
      },
      { currentUid: books.ownerUid },
    )
    const id = importedId('expense', books, key, nth)
    add({
      ...made,
      id,
      createdAt: books.now,
      updatedAt: books.now,
      // What another currency came to in euros is unknown without its exchange rate.
      ...(isForeign ? { status: 'draft' } : paymentOf({ ...made, id }, gross, head)),
    })
  }
  return end()
}
