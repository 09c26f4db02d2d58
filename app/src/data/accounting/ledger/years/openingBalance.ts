import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { assetsInBooks, summarizeAssets } from '@/data/billing'
import { inEuros, isForeign, openAmountsOf } from '@/data/invoices'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { Invoice } from '@/data/records/invoices'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { accounts } from '../../chart/accounts'
import { skr04 } from '../../chart/skr04'
import { dayOf, readCashEvents, readVatEvents, type TaxBooks, type TaxEvent } from '../../events'
import { assetAccountOf } from '../postings/assetAccounts'
import type { YearOfBooks } from '../postings/projectPostings'
import { openingEntry } from './carryForward'

/** The figures with which a company begins to keep double-entry books, in euros. */
export interface OpeningInputs {
  forderungen: number
  verbindlichkeiten: number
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

/** What customers owe today. */
export function openingBalancesFromInvoices(
  invoices: readonly Invoice[],
  { companyId }: { companyId?: string | null } = {},
): OpeningInputs {
  const own = companyId ? invoices.filter((one) => !one.companyId || one.companyId === companyId) : invoices
  const open = openAmountsOf(own)
  const sum = own
    .filter(({ isCreditNote, deleted }) => !isCreditNote && !deleted)
    .reduce((total, invoice) => total + inEuros(open.get(invoice.id) ?? 0, invoice), 0)
  return { ...nothing, forderungen: roundMoney(sum) }
}

export interface OpeningBooks extends TaxBooks {
  ownedGear: readonly OwnedGearItem[]
  fixedAssets: readonly FixedAsset[]
}

function assetValuesAfter({ ownedGear, fixedAssets }: OpeningBooks, year: number) {
  const assets = new Map(assetsInBooks(ownedGear, fixedAssets).assets.map((asset) => [asset.id, asset]))
  const rows = summarizeAssets({ ownedGear, fixedAssets }, year).rows
  return [...groupBy(rows, ({ id }) => assetAccountOf(assets.get(id)))].map(([accountNumber, of]) => ({
    accountNumber,
    amount: roundMoney(of.reduce((sum, { restbuchwert }) => sum + restbuchwert, 0)),
    name: skr04.find(({ number }) => number === accountNumber)?.name ?? accountNumber,
  }))
}

/** What was owed on the morning of a day, and what the assets were worth: all that the records know of a beginning. */
export function openingBalancesAt(books: OpeningBooks, day: string): OpeningInputs {
  // What was invoiced, or paid, before the day: the difference is still owed.
  const before = (events: readonly TaxEvent[], type: TaxEvent['type']) =>
    events.reduce(
      (sum, event) =>
        event.type === type && event.day < day && !event.isFee ? sum + event.net + event.vat : sum,
      0,
    )
  const owed = readVatEvents({ ...books, taxation: 'soll' })
  // What the exchange rate has taken of a payment in euros is owed by nobody: without it, an invoice is paid in full.
  const settled = new Set(
    books.invoices
      .filter((invoice) => isForeign(invoice) && invoice.status === 'paid' && !invoice.isCreditNote)
      .flatMap(({ id, paidAt }) => (paidAt && dayOf(paidAt) < day ? id : [])),
  )
  const paid = readCashEvents({
    ...books,
    bankTransactionLinks: books.bankTransactionLinks?.filter(({ entityId }) => !settled.has(entityId)),
  })
  const open = (type: TaxEvent['type']) => Math.max(0, roundMoney(before(owed, type) - before(paid, type)))
  return {
    ...nothing,
    forderungen: open('income'),
    verbindlichkeiten: open('cost'),
    anlagevermoegen: assetValuesAfter(books, Number(day.slice(0, 4)) - 1),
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
  const debts = [line(accounts.payables, 'Verbindlichkeiten aLuL', inputs.verbindlichkeiten)].filter(
    isPositive,
  )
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
 * What the change of method adds to the profit: sales that were not taxed yet, less costs that were not deducted. A gain
 * may be spread over up to three years; a loss counts at once.
 */
export const transitionGain = ({ forderungen, verbindlichkeiten }: OpeningInputs): number =>
  roundMoney(forderungen - verbindlichkeiten)
