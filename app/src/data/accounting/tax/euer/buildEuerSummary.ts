import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { accountOf, disposalEuerContributions } from '@/data/billing'
import { isSmallOn } from '@/data/companies'
import { closingUntaxedOrders } from '@/data/invoices'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { compareTexts } from '@/shared/utils/compareTexts'
import {
  disposalsOf,
  isVatPayment,
  readCashEvents,
  type TaxBooks,
  type TaxEvent,
  taxYearOf,
} from '../../events'
import { deductibleOf } from '../deductible'
import { periodDays } from '../taxPeriod'
import { type EuerRowKind, euerRows, otherCosts } from './euerRows'

/** What one receipt gives to a row. */
export interface EuerEntry extends Pick<TaxEvent, 'source' | 'day' | 'reference' | 'isCancelled'> {
  /** The amount of the receipt, below 0 for costs. */
  amount: number
}

export interface EuerRow extends Pick<EuerRowKind, 'code' | 'section' | 'label'> {
  amount: number
  /** The receipts behind the amount, by day. */
  entries: readonly EuerEntry[]
}

export interface EuerSummary {
  taxYear: number
  isSmallBusiness: boolean
  /** The rows with money in them, in the order of the form. */
  rows: readonly EuerRow[]
  income: number
  /** All costs, as a figure below 0. */
  expenses: number
  profit: number
}

const byAccount = new Map(
  euerRows.flatMap(({ code, accounts = [] }) => accounts.map((account) => [account, code])),
)
const byLine = new Map(euerRows.flatMap(({ code, line }) => (line ? [[line, code]] : [])))

/** A line that somebody wrote into a category themselves stands as its own row. */
function rowOfCategory(category: ExpenseCategory | undefined): string {
  const line = category?.euerLine
  return line ? (byLine.get(line) ?? line) : (byAccount.get(accountOf(category)) ?? otherCosts)
}

interface Seller {
  isSmallBusiness: boolean
  /** Ids of invoices, as `closingUntaxedOrders` finds them. */
  closing: ReadonlySet<string>
}

function incomeCode(
  { source, treatment, rate, isFee }: TaxEvent,
  { isSmallBusiness, closing }: Seller,
): string {
  if (source.kind === 'disposal') return 'BMF-15'
  // Invoices from before the business was a small one still have their VAT.
  if (treatment === 'kleinunternehmer' || (isSmallBusiness && !rate)) return 'BMF-14'
  // A deposit without VAT was income already: what the sale brings with VAT is less.
  const isTaxed = rate > 0 || closing.has(source.id)
  return treatment === 'standard' && isTaxed && !isFee ? 'BMF-11' : 'BMF-12'
}

/** Code of the row and amount, for each part of the event. */
function* partsOf(event: TaxEvent, seller: Seller): Generator<[code: string, amount: number]> {
  const { type, net, vat, category } = event
  if (isVatPayment(event)) {
    yield type === 'income' ? ['vatRefunded', net + vat] : ['vatPaid', 0 - net - vat]
  } else if (type === 'income') {
    yield [incomeCode(event, seller), net]
    yield ['BMF-16', vat]
  } else {
    yield [rowOfCategory(category), 0 - deductibleOf(event)]
    yield ['inputVat', 0 - vat]
  }
}

/** What things were still worth that the business sold, lost or gave to its owner. */
const disposalEntries = (books: TaxBooks, year: number): [code: string, entry: EuerEntry][] =>
  disposalsOf(books).flatMap((row) => {
    const { codes } = disposalEuerContributions([row], year)
    return (['BMF-13', 'BMF-31'] as const).flatMap((code) => {
      const { id, name, date } = row
      const entry = { source: { kind: 'disposal' as const, id }, day: date, reference: name }
      return codes[code] ? [[code, { ...entry, amount: codes[code] }] as [string, EuerEntry]] : []
    })
  })

const sumOf = (list: readonly { amount: number }[]) =>
  roundMoney(list.reduce((sum, { amount }) => sum + amount, 0))

/** Income and costs of a year by the rows of the Anlage EÜR, each with the receipts behind it. */
export function buildEuerSummary(taxYear: number, books: TaxBooks): EuerSummary {
  const range = periodDays({ year: taxYear })
  const closing = closingUntaxedOrders(books.invoices)
  const found: [code: string, entry: EuerEntry][] = []
  for (const event of readCashEvents(books).filter((one) => taxYearOf(one) === taxYear)) {
    const { source, day, reference, isCancelled } = event
    for (const [code, amount] of partsOf(event, { closing, isSmallBusiness: isSmallOn(books, day) })) {
      if (amount) found.push([code, { source, day, reference, amount, ...(isCancelled && { isCancelled }) }])
    }
  }
  found.push(...disposalEntries(books, taxYear))
  const entries = groupBy(found, ([code]) => code)
  const own = [...entries.keys()].filter((code) => !euerRows.some((row) => row.code === code)).sort()
  const kinds = [
    ...euerRows,
    ...own.map((line): EuerRowKind => ({ code: line, section: 'expense', label: `Zeile ${line}` })),
  ]
  const rows = kinds.flatMap(({ code, section, label }) => {
    const list = (entries.get(code) ?? []).map(([, entry]) => entry)
    list.sort((one, other) => compareTexts(one.day, other.day))
    return list.length ? [{ code, section, label, amount: sumOf(list), entries: list }] : []
  })
  const income = sumOf(rows.filter(({ section }) => section === 'income'))
  const expenses = sumOf(rows.filter(({ section }) => section === 'expense'))
  const isSmallBusiness = isSmallOn(books, range.to)
  return { taxYear, isSmallBusiness, rows, income, expenses, profit: roundMoney(income + expenses) }
}
