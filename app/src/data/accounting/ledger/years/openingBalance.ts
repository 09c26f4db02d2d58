import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { type AssetInBooks, afaInputsFromGear, assetsInBooks, summarizeAssets } from '@/data/billing'
import { isSmallOn } from '@/data/companies'
import { inEuros, isIssued, lacksRate } from '@/data/invoices'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { accounts } from '../../chart/accounts'
import { skr04 } from '../../chart/skr04'
import {
  dayOf,
  expenseCosts,
  isCounted,
  isVatPayment,
  readCashEvents,
  readMoneyMoved,
  readVatEvents,
  type TaxBooks,
  taxYearOf,
} from '../../events'
import { deductibleOf } from '../../tax/deductible'
import { assetAccountOf } from '../postings/assetAccounts'
import type { YearOfBooks } from '../postings/projectPostings'
import { openingEntry } from './carryForward'

/** The figures with which a company begins to keep double-entry books, in euros. */
export interface OpeningInputs {
  forderungen: number
  verbindlichkeiten: number
  /** VAT that the tax office still gets; below 0 it owes something back. */
  umsatzsteuer?: number
  /** What of it was paid by 10 January, and so has made less of the profit before the change already. */
  abgezogeneUmsatzsteuer?: number
  /** What of the debts to suppliers never makes less of the profit when it is paid, such as the price of a camera. */
  nichtAbziehbareVerbindlichkeiten?: number
  warenbestand: number
  geleisteteAnzahlungen: number
  arap: number
  rueckstellungen: number
  erhalteneAnzahlungen: number
  prap: number
  bank: number
  kasse: number
  anlagevermoegen: readonly { accountNumber: string; amount: number; name?: string }[]
  kapitalAccount?: string
  /** The share capital of a GmbH or UG, whatever it has earned since. */
  stammkapital?: number
}

const nothing: OpeningInputs = {
  forderungen: 0,
  verbindlichkeiten: 0,
  warenbestand: 0,
  geleisteteAnzahlungen: 0,
  arap: 0,
  rueckstellungen: 0,
  erhalteneAnzahlungen: 0,
  prap: 0,
  bank: 0,
  kasse: 0,
  anlagevermoegen: [],
}

export interface OpeningBooks extends TaxBooks {
  ownedGear: readonly OwnedGearItem[]
  fixedAssets: readonly FixedAsset[]
}

/** What assets were worth on the morning of a day. */
function assetValuesAt({ ownedGear, fixedAssets }: OpeningBooks, day: string) {
  const year = Number(day.slice(0, 4))
  const newYear = `${year}-01-01`
  const { rows } = summarizeAssets({ ownedGear, fixedAssets }, year - 1)
  const before = new Map(rows.map(({ id, restbuchwert }) => [id, restbuchwert]))
  const worthOf = ({ id, item }: AssetInBooks): number => {
    const { opening } = item
    const { base, dates } = afaInputsFromGear(item)
    const [first = newYear] = dates
    // What other books have depreciated until now has no year here yet, and its value all the same.
    const isTakenOver = opening && opening.asOfYear >= year && first < newYear
    const value = before.get(id) ?? (isTakenOver ? opening.restbuchwert : 0)
    // A business year may begin in July.
    return value + base * dates.filter((date) => date >= newYear && date < day).length
  }
  const held = assetsInBooks(ownedGear, fixedAssets).assets.filter((asset) => worthOf(asset))
  return [...groupBy(held, assetAccountOf)].map(([accountNumber, of]) => ({
    accountNumber,
    amount: roundMoney(sumOf(of.map(worthOf))),
    name: skr04.find(({ number }) => number === accountNumber)?.name ?? accountNumber,
  }))
}

/** What was open of each document on the morning of a day, as the journal would say it. */
function openAmounts(books: OpeningBooks, day: string) {
  const open = { invoice: new Map<string, number>(), expense: new Map<string, number>() }
  const add = (kind: keyof typeof open, id: string, amount: number) =>
    open[kind].set(id, (open[kind].get(id) ?? 0) + amount)
  for (const invoice of books.invoices) {
    const counts = isIssued(invoice) && !invoice.deleted && !lacksRate(invoice)
    if (counts && dayOf(invoice.invoiceDate) < day)
      add('invoice', invoice.id, inEuros(invoice.total ?? 0, invoice))
  }
  for (const expense of books.expenses) {
    if (isCounted(expense) && expense.autoSource !== 'afa' && dayOf(expense.occurredAt) < day)
      add('expense', expense.id, expense.amountEur ?? 0)
  }
  for (const { kind, id, day: paidOn, amount, discount, fee, lostToRate } of readMoneyMoved(books)) {
    const writtenOff = discount.reduce((sum, { net, vat }) => sum + net + vat, 0)
    if (paidOn < day) add(kind, id, fee - amount - writtenOff - lostToRate)
  }
  return open
}

const sumOf = (amounts: Iterable<number>): number => [...amounts].reduce((sum, amount) => sum + amount, 0)

/** Assets count by depreciation alone, and of meals with customers only a part does, also where they are paid later. */
function neverDeducted(books: OpeningBooks, open: ReadonlyMap<string, number>): number {
  const costsOf = expenseCosts(books)
  return sumOf(
    books.expenses.map((expense) => {
      const { id, amountEur } = expense
      const left = open.get(id)
      if (!left || !amountEur) return 0
      const kept = sumOf(costsOf(expense).map((cost) => cost.net - deductibleOf(cost)))
      return (kept * left) / amountEur
    }),
  )
}

/**
 * What the tax office is owed on the morning of a day; below 0 it owes something back. Invoices that nobody has paid count,
 * too, also where their VAT is due with the payment: the journal books none when they are paid.
 */
function openVat(books: OpeningBooks, day: string): number {
  const invoices = books.invoices.map((invoice) =>
    invoice.isAbschlag ? { ...invoice, isAbschlag: false } : invoice,
  )
  const sum = readVatEvents({ ...books, invoices, taxation: 'soll' })
    .filter((event) => event.day < day)
    .reduce((total, event) => {
      const { type, net, vat, owedVat = 0 } = event
      if (isVatPayment(event)) return total - net - vat
      if (isSmallOn(books, event.day)) return total + owedVat
      return type === 'income' ? total + vat : total - vat
    }, 0)
  return roundMoney(sum)
}

function vatDeductedBefore(books: OpeningBooks, day: string): number {
  const year = Number(day.slice(0, 4))
  const paid = readCashEvents(books).filter((event) => event.day >= day && taxYearOf(event) < year)
  return roundMoney(
    paid.reduce((sum, { type, net, vat }) => (type === 'cost' ? sum + net + vat : sum - net - vat), 0),
  )
}

/** What was owed on the morning of a day, and what the assets were worth: all that the records know of a beginning. */
export function openingBalancesAt(books: OpeningBooks, day: string): OpeningInputs {
  const open = openAmounts(books, day)
  return {
    ...nothing,
    forderungen: Math.max(0, roundMoney(sumOf(open.invoice.values()))),
    verbindlichkeiten: Math.max(0, roundMoney(sumOf(open.expense.values()))),
    nichtAbziehbareVerbindlichkeiten: roundMoney(neverDeducted(books, open.expense)),
    umsatzsteuer: openVat(books, day),
    abgezogeneUmsatzsteuer: vatDeductedBefore(books, day),
    anlagevermoegen: assetValuesAt(books, day),
  }
}

interface OpeningContext {
  companyId: string
  fiscalYear: Pick<YearOfBooks, 'id' | 'start'>
  nowIso?: string
}

/** The opening balance sheet as entries. What the company has beyond its debts is its capital. */
export function deriveEroeffnungsbilanz(inputs: OpeningInputs, context: OpeningContext) {
  if (!context?.companyId || !context.fiscalYear?.start)
    throw new Error('deriveEroeffnungsbilanz: ctx.companyId + fiscalYear.start required')
  const line = (accountNumber: string, name: string, amount: number) => ({
    accountNumber,
    name,
    amount: roundMoney(Number(amount) || 0),
  })
  const isPositive = ({ accountNumber, amount }: ReturnType<typeof line>) => !!accountNumber && amount > 0
  const assets = [
    ...inputs.anlagevermoegen.map(({ accountNumber, name = '', amount }) =>
      line(accountNumber, name, amount),
    ),
    line(accounts.bank, 'Bank', inputs.bank),
    line(accounts.cash, 'Kasse', inputs.kasse),
    line(accounts.receivables, 'Forderungen aLuL', inputs.forderungen),
  ].filter(isPositive)
  const vat = inputs.umsatzsteuer ?? 0
  // Payments to the tax office are booked on the same account, and so settle it.
  const vatLine = line(accounts.vatPayments, 'Umsatzsteuer', Math.abs(vat))
  if (vat < 0) assets.push(vatLine)
  const debts = [
    line(accounts.payables, 'Verbindlichkeiten aLuL', inputs.verbindlichkeiten),
    // An account that is overdrawn
    line(accounts.bank, 'Bank', 0 - inputs.bank),
    ...(vat > 0 ? [vatLine] : []),
  ].filter(isPositive)
  const sum = (lines: typeof assets) => roundMoney(lines.reduce((total, { amount }) => total + amount, 0))
  const aktivaTotal = sum(assets)
  const fremdTotal = sum(debts)
  const eigenkapital = roundMoney(aktivaTotal - fremdTotal)
  const { stammkapital = 0 } = inputs
  const capital = stammkapital
    ? [
        line(accounts.capital, 'Gezeichnetes Kapital', 0 - stammkapital),
        line(accounts.retainedEarnings, 'Gewinnvortrag', stammkapital - eigenkapital),
      ]
    : [
        line(
          inputs.kapitalAccount || accounts.capital,
          eigenkapital > 0 ? 'Eigenkapital' : 'nicht durch EK gedeckter Fehlbetrag',
          0 - eigenkapital,
        ),
      ]
  const lines = [...assets, ...debts.map((debt) => ({ ...debt, amount: 0 - debt.amount })), ...capital]
  return {
    entries: lines.filter(({ amount }) => amount).map((one) => openingEntry(one, context)),
    aktivaTotal,
    fremdTotal,
    eigenkapital,
  }
}

/**
 * What the change of method adds to the profit: sales that were not taxed yet, less costs that were not deducted, the VAT
 * that is still to be paid among them. A gain may be spread over up to three years; a loss counts at once. A company with
 * share capital had a Bilanz before, and so changes nothing.
 */
export const transitionGain = ({
  forderungen,
  verbindlichkeiten,
  umsatzsteuer = 0,
  abgezogeneUmsatzsteuer = 0,
  nichtAbziehbareVerbindlichkeiten = 0,
  stammkapital,
}: OpeningInputs): number =>
  stammkapital === undefined
    ? roundMoney(
        forderungen -
          verbindlichkeiten +
          // Somebody may have corrected the debts that it is a part of.
          Math.min(nichtAbziehbareVerbindlichkeiten, verbindlichkeiten) -
          umsatzsteuer +
          abgezogeneUmsatzsteuer,
      )
    : 0
