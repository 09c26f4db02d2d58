/*
 * Tests the ledger from records to statements, mostly through what its index exports. Most tests
 * build a journal with journalOf and compare its legs as short texts from legsOf. Where a year
 * gets locked, the order is the same: build the model, pass it to planLock, then hand the closed
 * and opening entries back as journalEntries together with a year that has closedAt. Later changes
 * to the records are then read against those entries. The builders take overrides last, so a test
 * names only what matters to it.
 */
import { roundMoney } from '@common/money'
import { expect, it } from 'vitest'
import { buildDatevJournalBatch } from '@/data/datev'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { Expense } from '@/data/records/expenses'
import type { FiscalYear } from '@/data/records/fiscalYears'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { Invoice } from '@/data/records/invoices'
import type { JournalEntry } from '@/data/records/journalEntries'
import { createRandom } from '../../../../test/createRandom'
import { readVatEvents, type TaxBooks } from '../events'
import {
  type BilanzInput,
  buildBilanz,
  buildBilanzModel,
  buildGlJournalCsv,
  buildGuV,
  buildSuSa,
  computeAccountBalances,
  correctedSums,
  createJournalEntry,
  deriveEroeffnungsbilanz,
  fiscalYearAt,
  isOpeningOutdated,
  moneyHeldAt,
  type OpeningSums,
  openingBalancesAt,
  openingInputsOf,
  openingSumsOf,
  openReserveOf,
  planLock,
  shareAfter,
  skr04Seed,
  stornoEntry,
  transitionGain,
  transitionPartOf,
  unbookedLines,
  yearAfter,
} from '.'

const companyId = 'company'
const nowIso = '2026-03-01T10:00:00.000Z'
/**
 * Any day within the year would do; with no other years known, the one around 1 June is the
 * calendar year.
 */
const yearOf = (year: number): FiscalYear => fiscalYearAt(`${year}-06-01`, [], companyId)

/**
 * Tax and total follow from the one line: 100 net at 19 % gives 19 and 119. A negative net makes a
 * credit note or a cancellation. Fields in `more` replace the derived ones, but don't recompute
 * them.
 */
const invoice = (
  id: string,
  invoiceDate: string,
  net: number,
  taxRate: number,
  more: Partial<Invoice> = {},
) => ({
  id,
  invoiceNumber: id,
  invoiceDate,
  status: 'sent' as const,
  lineItems: [{ id: 'line', quantity: 1, unitPrice: net, taxRate }],
  taxAmount: roundMoney((net * taxRate) / 100),
  total: roundMoney(net * (1 + taxRate / 100)),
  ...more,
})

/** "1200 S 119": what a reader of the journal sees. */
const legsOf = ({ legs }: JournalEntry) =>
  legs.map(({ accountNumber, side, amount }) => `${accountNumber} ${side === 'soll' ? 'S' : 'H'} ${amount}`)

/**
 * The input is spread last, so a test that passes its own fiscalYear overrides the year given as
 * second argument.
 */
const journalOf = (input: Partial<BilanzInput>, year = 2025) =>
  buildBilanzModel({ companyId, fiscalYear: yearOf(year), nowIso, ...input })

/**
 * The code is the account that a receipt lands on. Receipts of "abroad" also get the pair of legs
 * for tax that the buyer owes, on 1407 and 3837.
 */
const expenseCategories = [
  { id: 'rent', code: '6835', ustvaKey: '66' },
  { id: 'abroad', code: '5923', ustvaKey: '46+67' },
  { id: 'afa', code: '0440', euerLine: '29', ustvaKey: null },
]
/**
 * 119 gross with 19 of tax, so 100 net. Without isVendorBill it counts as paid on its own day,
 * which is why several tests set that flag to have something still owed.
 */
const expense = (fields: Partial<Expense>): Expense => ({
  id: 'cost',
  status: 'final',
  occurredAt: '2025-05-01',
  vendor: 'Kranich',
  categoryId: 'rent',
  amountEur: 119,
  taxAmountEur: 19,
  taxRate: 19,
  ...fields,
})

// The category is called Requisiten in both cases and the company's chart lacks 6835. The first
// code is expected under the category's name, but 6835 under that of the usual chart, so the usual
// chart goes before the category.
it.each([
  ['its category, where no chart has it', '6333', 'Requisiten'],
  [
    'the usual chart, where that of the company lacks it',
    '6835',
    'Mieten für Einrichtungen (bewegliche Wirtschaftsgüter)',
  ],
])('names an account by %s', (_, code, name) => {
  const { journal, chart } = journalOf({
    expenses: [expense({ categoryId: 'own' })],
    expenseCategories: [{ id: 'own', code, nameDe: 'Requisiten' }],
    chartOfAccounts: skr04Seed([], companyId).filter(({ number }) => number !== '6835'),
  })
  expect(buildSuSa(journal, chart).rows).toContainEqual(expect.objectContaining({ number: code, name }))
})

// Expected legs stand in the order in which they are booked. In another currency the legs are
// converted: 119 at a rate of 0.5 is 59.5, made up of 50 and 9.5. Negative amounts swap the sides
// and stay positive, because a leg must be above 0. For tax that the buyer owes, 19 % of 100 is
// owed on 3837 in either case; a small business can't deduct it, so its cost grows to 119 instead
// of a leg on 1407.
it.each([
  [
    'an invoice',
    { invoices: [invoice('a', '2025-12-31', 100, 19)] },
    ['1200 S 119', '4400 H 100', '3806 H 19'],
  ],
  [
    'a credit note, the other way round',
    { invoices: [invoice('a', '2025-02-01', -100, 7, { isCreditNote: true })] },
    ['1200 H 107', '4300 S 100', '3801 S 7'],
  ],
  [
    'an invoice in another currency',
    { invoices: [invoice('a', '2025-02-01', 100, 19, { currency: 'USD', fxRate: 0.5 })] },
    ['1200 S 59.5', '4400 H 50', '3806 H 9.5'],
  ],
  [
    'an invoice of a small business',
    { invoices: [invoice('a', '2025-02-01', 500, 0)], isKleinunternehmer: true },
    ['1200 S 500', '4185 H 500'],
  ],
  ['a receipt', { expenses: [expense({})] }, ['6835 S 100', '1406 S 19', '3300 H 119']],
  [
    "a supplier's credit note",
    { expenses: [expense({ amountEur: -119, taxAmountEur: -19 })] },
    ['6835 H 100', '1406 H 19', '3300 S 119'],
  ],
  [
    'tax that the buyer owes, and deducts',
    { expenses: [expense({ categoryId: 'abroad', amountEur: 100, taxAmountEur: 0, taxRate: 0 })] },
    ['5923 S 100', '1407 S 19', '3300 H 100', '3837 H 19'],
  ],
  [
    'the same where it is not deducted',
    {
      expenses: [expense({ categoryId: 'abroad', amountEur: 100, taxAmountEur: 0, taxRate: 0 })],
      isKleinunternehmer: true,
    },
    ['5923 S 119', '3300 H 100', '3837 H 19'],
  ],
])('books %s', (_, sources, legs) => {
  // The expected legs are wrapped in a list because one record has to make exactly one entry. No
  // `money` is passed, so payments don't appear beside it.
  const { journal } = journalOf({ expenseCategories, ...sources })
  expect(journal.map(legsOf)).toEqual([legs])
})

it('books VAT from the day on which a company begins to charge it, as its VAT return does', () => {
  const untaxed = { taxTreatment: 'kleinunternehmer' } as const
  // Invoices b and c have their invoice day and their service on different sides of 1 July. The
  // expected legs follow the service: b, written on 2 July for June, stays untaxed, and c, written
  // on 28 June for 8 July, is taxed.
  const books = {
    invoices: [
      invoice('a', '2025-06-20', 500, 0),
      invoice('b', '2025-07-02', 300, 0, { ...untaxed, leistungsdatumEnd: '2025-06-30' }),
      invoice('c', '2025-06-28', 400, 19, { leistungsdatumStart: '2025-07-08' }),
    ],
    expenses: [expense({ id: 'before', occurredAt: '2025-06-30' }), expense({ occurredAt: '2025-07-01' })],
    expenseCategories,
  }
  // Says how it was before that day, whereas isKleinunternehmer in the input says how it is now.
  // The receipt of 30 June therefore costs the full 119, and that of 1 July only 100.
  const vatChanges = [{ day: '2025-07-01', wasSmallBusiness: true }]
  const input = { ...books, isKleinunternehmer: false, vatChanges }
  const model = journalOf(input)
  expect(model.journal.map(legsOf)).toEqual([
    ['1200 S 500', '4185 H 500'],
    ['1200 S 300', '4185 H 300'],
    ['1200 S 476', '4400 H 400', '3806 H 76'],
    ['6835 S 119', '3300 H 119'],
    ['6835 S 100', '1406 S 19', '3300 H 119'],
  ])
  // Events without tax are dropped. What remains is the 76 of invoice c and the 19 of the July
  // receipt, the same amounts that stand on 3806 and 1406 above.
  const declared = [...readVatEvents({ ...books, vatChanges, taxation: 'soll' })]
  expect(declared.map(({ vat }) => vat).filter(Boolean)).toEqual([76, 19])

  // Locked, the year stays as it was, whatever is said of the company later.
  const { isKleinunternehmer: isSmallBusiness, vatChanges: changes } = model
  // The year keeps the settings that its model was built with. They have to be stored with it,
  // since the input below no longer knows of the change in July.
  const locked = { ...yearOf(2025), closedAt: nowIso, isSmallBusiness, vatChanges: changes }
  const { closed } = planLock(model, yearOf(2026), { companyId, nowIso })
  const later = { ...input, vatChanges: [], fiscalYears: [locked], journalEntries: closed }
  // Were the locked year read with the later settings, its entries would come out differently and
  // show up here as corrections in 2026.
  expect(journalOf(later, 2026).projected).toEqual([])
})

it('books a purchase once, on the account of its asset, and what the asset loses against it', () => {
  const van = {
    id: 'van',
    name: 'Van',
    assetClass: 'vehicle',
    acquisitionCost: 6000,
    usefulLifeYears: 6,
  } as const
  // Bought in January, so 2025 bears a full year of the loss in value: 6000 over 6 years is 1000.
  const fixedAssets = [{ ...van, acquisitionDate: '2025-01-10' }]
  // 7140 less 1140 of tax is 6000, the very cost of the van, so receipt and asset describe one
  // purchase.
  const bought = expense({ linkedAssetId: 'van', amountEur: 7140, taxAmountEur: 1140 })
  // The same 1000 of depreciation, already written as an expense of its own. The ledger works it
  // out from the asset too, and has to book it once.
  const posted = expense({
    id: 'posted',
    autoSource: 'afa',
    afaTaxYear: 2025,
    linkedAssetId: 'van',
    categoryId: 'afa',
    amountEur: 1000,
    taxAmountEur: 0,
    taxRate: 0,
    occurredAt: '2025-12-31',
  })
  const books = [
    ['0520 S 6000', '1406 S 1140', '3300 H 7140'],
    ['6220 S 1000', '0520 H 1000'],
  ]
  // The journal must be the same whether or not the depreciation has been written as an expense.
  for (const expenses of [[bought], [bought, posted]])
    expect(journalOf({ fixedAssets, expenses, expenseCategories }).journal.map(legsOf)).toEqual(books)
  // With no receipt there is no tax to deduct, and the asset is booked at its bare cost against
  // 3300.
  const [withoutReceipt] = journalOf({ fixedAssets, expenseCategories }).journal
  expect(withoutReceipt && legsOf(withoutReceipt)).toEqual(['0520 S 6000', '3300 H 6000'])
  // Sold at the end of June 2026, after half a year: 6000 less 1000 for 2025 and 500 for 2026
  // leaves 4500 that goes out of the books on 4855.
  const leaves = (isInvoiced: boolean) => {
    const disposal = { date: '2026-06-30', reason: 'sold', proceedsNet: 5000, vatRate: 19, isInvoiced }
    const sold = [{ ...fixedAssets[0], disposal }]
    return journalOf(
      { fixedAssets: sold as typeof fixedAssets, expenses: [bought, posted] },
      2026,
    ).journal.map(legsOf)
  }
  // Without an invoice the sale itself has to bring in the money: 5000 and 19 % of it make 5950.
  expect(leaves(false)).toEqual([
    ['6220 S 500', '0520 H 500'],
    ['1200 S 5950', '4845 H 5000', '3806 H 950', '4855 S 4500', '0520 H 4500'],
  ])
  // With an invoice, the proceeds belong to that invoice. Only the value leaves here, or the sale
  // would count twice.
  expect(leaves(true)).toEqual([
    ['6220 S 500', '0520 H 500'],
    ['4855 S 4500', '0520 H 4500'],
  ])
})

it('books what was bought without a receipt beside what an Austrian one names, whose VAT is no part of the price', () => {
  // Five stands were bought in March and one in August, six in all at 1000 each.
  const dates = [...Array<string>(5).fill('2025-03-01'), '2025-08-01']
  const ownedGear = [{ id: 'stand', name: 'Stand', quantity: 6, purchase_price: 1000, purchase_dates: dates }]
  // 6000 less 1000 of tax is 5000, the price of five stands. Read as a price with the tax inside,
  // 6000 would seem to cover all six, and the one bought in August would be missing from the
  // books.
  const five = { linkedOwnedGearId: 'stand', amountEur: 6000, taxAmountEur: 1000, taxRate: 20 }
  const books = { expenses: [expense({ ...five, occurredAt: '2025-03-01' })], expenseCategories }
  const { journal } = journalOf({ ...books, ownedGear, money: { ...books, invoices: [], country: 'AT' } })
  const acquired = journal.filter(({ date }) => date === '2025-08-01')
  expect(acquired.map(legsOf)).toEqual([['0440 S 1000', '3300 H 1000']])
})

it('leaves out what was cancelled within its year, and keeps both in their years otherwise', () => {
  // The second invoice takes back the first, and each names the other. Only the day of the
  // cancellation differs between the cases.
  const pair = (cancelledOn: string) => [
    invoice('a', '2025-11-01', 100, 19, { status: 'cancelled', cancelledByInvoiceId: 'b' }),
    invoice('b', cancelledOn, -100, 19, { isStorno: true, cancelsInvoiceId: 'a' }),
  ]
  expect(journalOf({ invoices: pair('2025-12-01') }).journal).toEqual([])
  // Across the turn of the year neither may vanish: 2025 keeps its income of 100, and 2026 bears
  // the -100.
  const invoices = pair('2026-01-05')
  expect(buildGuV(journalOf({ invoices }).journal).ertraege).toBe(100)
  expect(buildGuV(journalOf({ invoices }, 2026).journal).ertraege).toBe(-100)
})

it('names what it could not book, and books the others', () => {
  // Tax of 300 on a receipt of 119 leaves no sensible net amount. Such a record ends up in
  // `failed` with enough to find it by, and doesn't stop the other one.
  const expenses = [expense({ id: 'wrong', taxAmountEur: 300 }), expense({})]
  const { failed, journal } = journalOf({ expenses, expenseCategories })
  expect(failed).toMatchObject([{ kind: 'expense', id: 'wrong', name: 'Kranich' }])
  expect(journal).toHaveLength(1)
})

it('says of each entry when its record came into the books, whenever somebody looks', () => {
  // Created on 20 February but dated 1 March: the entry is noted on 1 March, since it may not be
  // older than its own day. The payment is noted on the day it was made.
  const invoices = [invoice('a', '2025-03-01', 100, 19, { status: 'paid', paidAt: '2025-04-02' })]
  // Here the record came a month after its day, so both the receipt and its payment carry 3 June.
  const late = expense({ occurredAt: '2025-05-01', createdAt: '2025-06-03T08:00:00.000Z' })
  const money = {
    invoices: invoices.map((one) => ({ ...one, createdAt: '2025-02-20T08:00:00.000Z' })),
    expenses: [late],
    expenseCategories,
  }
  const { journal } = journalOf({ ...money, money })
  expect(journal.map(({ source, createdAt }) => [source.type, createdAt.slice(0, 10)])).toEqual([
    ['invoice', '2025-03-01'],
    ['payment', '2025-04-02'],
    ['payment', '2025-06-03'],
    ['expense', '2025-06-03'],
  ])
})

it('names whoever has closed an invoice or a receipt, or written into the till', () => {
  const by = <T extends string>(status: T, byUid: string) => ({ id: status, status, at: nowIso, byUid })
  // Two people appear in the history. The one who finalized the invoice counts, not the one who
  // sent it, and not its owner either.
  const invoices = [
    invoice('a', '2025-03-01', 100, 19, {
      ownerUid: 'owner',
      statusHistory: [by('finalized', 'mira'), by('sent', 'jo')],
    }),
  ]
  const expenses = [expense({ uid: 'owner', statusEvents: [by('final', 'jo')] })]
  // Kim made the entry and Mira locked it later; whoever made it is expected to be named.
  const cashBookEntries: Partial<CashBookEntry>[] = [
    {
      id: 'c',
      type: 'transfer',
      direction: 'in',
      sourceType: 'native',
      amountGross: 200,
      entryDate: '2025-06-01',
      createdAt: '2025-06-01T09:30:00.000Z',
      statusEvents: [
        { id: 'created', at: '2025-06-01T09:30:00.000Z', byUid: 'kim', action: 'created' },
        { id: 'locked', at: nowIso, byUid: 'mira', action: 'locked' },
      ],
    },
  ]
  const money = {
    invoices,
    expenses,
    expenseCategories,
    cashBookEntries: cashBookEntries as CashBookEntry[],
  }
  const { journal } = journalOf({ ...money, money })
  // The account of the first leg is enough to tell the entries apart: 1200 is the invoice, 6835
  // the receipt, 3300 its payment and 1600 the till.
  const accountsBy = (uid: string) =>
    journal.filter(({ createdBy }) => createdBy === uid).map(({ legs: [first] }) => first?.accountNumber)
  // Jo closed the receipt and so stands for its payment too. The owner closed nothing and has no
  // entry.
  expect(['mira', 'jo', 'kim', 'owner'].map(accountsBy)).toEqual([['1200'], ['3300', '6835'], ['1600'], []])
})

it('says when and by whom an asset without a receipt was noted', () => {
  const at = '2025-03-04T08:00:00.000Z'
  const fixedAssets = [
    { id: 'desk', uid: 'mira', acquisitionCost: 900, acquisitionDate: '2025-03-01', createdAt: at },
  ]
  const ownedGear = [
    { id: 'lens', name: 'Lens', purchase_price: 900, purchase_date: '2025-03-01', created_at: at },
  ]
  const { journal } = journalOf({ fixedAssets, ownedGear })
  const noted = journal.filter(({ source }) => source.type === 'asset')
  // The lens names nobody, so its entry is by "local". Both were noted after they were bought,
  // hence the time of the record stands. The order of the two entries doesn't matter here.
  expect(noted.map(({ source, createdAt, createdBy }) => [source.refId, createdAt, createdBy])).toEqual(
    expect.arrayContaining([
      ['desk', at, 'mira'],
      ['lens', at, 'local'],
    ]),
  )
})

it('refuses entries that are no entries, and reverses each one once', () => {
  // The account number has blanks around it on purpose, which have to be gone in the finished
  // entry. The cast lets wrong sides and amounts past the compiler, so that the check at run time
  // is what gets tested.
  const leg = (side: string, amount: unknown, accountNumber = ' 1800 ') =>
    ({ side, amount, accountNumber }) as object
  const create = (...legs: object[]) => createJournalEntry({ companyId, date: '2025-01-01', legs })
  expect(() => create(leg('soll', 1))).toThrow('at least two legs are required')
  // Legs are counted from 0, so "leg 1" is the second one.
  expect(() => create(leg('soll', 1), leg('left', 1))).toThrow('leg 1 invalid side "left"')
  expect(() => create(leg('soll', 1), leg('haben', 0.004))).toThrow('leg 1 amount must be a positive number')
  expect(() => create(leg('soll', 1), leg('haben', 2))).toThrow('unbalanced entry (Soll 1.00 ≠ Haben 2.00)')
  // Both sides are compared after rounding: the text "1.005" becomes 1.01 and matches the number
  // on the other side.
  const entry = create(leg('soll', '1.005'), leg('haben', 1.01, '4400'))
  expect(legsOf(entry)).toEqual(['1800 S 1.01', '4400 H 1.01'])
  const both = stornoEntry([entry], entry.id)
  // The reversal swaps the sides of the same legs, so the bank account falls from 1.01 back to 0.
  expect(buildBilanz(both).aktivaTotal).toBe(0)
  expect(() => stornoEntry(both, entry.id)).toThrow('is already reversed')
  // The reversal is the second entry of the list, as stornoEntry appends it. Taking it back as
  // well would bring the first entry to life again.
  expect(() => stornoEntry(both, both[1]?.id ?? '')).toThrow('cannot storno a storno')
})

it('opens the books with what was owed on that day', () => {
  // Only "open" is owed on 1 January, with 1190. "paid" had its money in December, and "later" is
  // not written until 2 January.
  const invoices = [
    invoice('open', '2025-12-01', 1000, 19, { status: 'paid', paidAt: '2026-01-10' }),
    invoice('paid', '2025-12-01', 500, 19, { status: 'paid', paidAt: '2025-12-10' }),
    invoice('later', '2026-01-02', 100, 19),
  ]
  // The bill of 20 December is still owed with 119. The other receipt is no vendor bill and counts
  // as paid on its day.
  const expenses = [expense({ isVendorBill: true, occurredAt: '2025-12-20' }), expense({ id: 'paid' })]
  const books = { invoices, expenses, expenseCategories, ownedGear: [], fixedAssets: [] }
  const inputs = openingBalancesAt(books, '2026-01-01')
  expect(inputs).toMatchObject({ forderungen: 1190, verbindlichkeiten: 119, anlagevermoegen: [] })
  const context = { companyId, fiscalYear: yearOf(2026), nowIso }
  // Receivables and VAT are set to 0 to keep the sums easy to follow: 1000 in the bank less 1500
  // of debts gives a capital of -500. Each balance is booked against 9000, and the capital closes
  // that account, here on the soll side because it is negative.
  const opened = deriveEroeffnungsbilanz(
    { ...inputs, forderungen: 0, umsatzsteuer: 0, bank: 1000, verbindlichkeiten: 1500 },
    context,
  )
  expect(opened.eigenkapital).toBe(-500)
  expect(opened.entries.map(legsOf)).toEqual([
    ['1800 S 1000', '9000 H 1000'],
    ['9000 S 1500', '3300 H 1500'],
    ['2900 S 500', '9000 H 500'],
  ])
  // An overdrawn bank account swaps its sides. The capital is 1190 of receivables less 300, which
  // makes 890.
  const overdrawn = deriveEroeffnungsbilanz(
    { ...inputs, umsatzsteuer: 0, verbindlichkeiten: 0, bank: -300 },
    context,
  )
  expect(overdrawn.eigenkapital).toBe(890)
  expect(overdrawn.entries.map(legsOf)).toContainEqual(['9000 S 300', '1800 H 300'])
})

// The bill is 119 with 19 of tax and unpaid on 1 January unless the case says otherwise; a
// negative number lowers the profit. The camera is an asset, so the debt for it changes nothing.
// Paying half of it, 59.5, has paid 9.5 of its tax. Of the meal, 70 % of the net 100 may be
// deducted, which gives -70.
it.each<[string, Partial<Expense>, number]>([
  ['a camera, which loses its value over the years', { linkedOwnedGearId: 'camera' }, 0],
  [
    'half a camera',
    { linkedOwnedGearId: 'camera', manualPayments: [{ id: 'half', amount: 59.5, date: '2025-12-22' }] },
    // Its VAT made less of the last profit, and comes back from the tax office.
    9.5,
  ],
  ['a meal with customers, of which 70 % may be deducted', { categoryId: 'meal' }, -70],
])('deducts of what is still owed only what makes less of a profit: %s', (_, bill, gain) => {
  const categories = [
    ...expenseCategories,
    { id: 'meal', code: '6822', ustvaKey: '66', deductibilityPct: 70 },
  ]
  const expenses = [expense({ isVendorBill: true, occurredAt: '2025-12-20', ...bill })]
  const books = { invoices: [], expenses, expenseCategories: categories, ownedGear: [], fixedAssets: [] }
  expect(transitionGain(openingBalancesAt(books, '2026-01-01'))).toBe(gain)
})

it('knows what was in bank and till on the first day, also of cash that was noted late', () => {
  const bankAccount = { id: 'giro', currency: 'EUR', openingBalance: 5000, openingBalanceDate: '2025-11-30' }
  const till = { id: 'till', openingBalance: 200, openingBalanceDate: '2025-12-01' }
  const line = (bookingDate: string, amount: number) => ({ accountId: 'giro', bookingDate, amount })
  const cash = (entryDate: string, amountGross: number, more: object = {}) => ({
    registerId: 'till',
    direction: 'out',
    sourceType: 'native',
    entryDate,
    amountGross,
    ...more,
  })
  // Noted in the till on 2 January for a receipt of 23 December that was paid in cash. It has to
  // count from the day of the receipt.
  const late = { sourceType: 'expenseReflection', sourceId: 'late', correctsId: 'till' }
  const money = {
    bankAccounts: [bankAccount],
    bankTransactions: [
      line('2025-12-31', -80),
      line('2026-01-01', 999),
      { ...line('2025-12-01', 7), accountId: '' },
    ],
    cashRegisters: [till],
    cashBookEntries: [cash('2025-12-22', 50), cash('2026-01-02', 20, late), cash('2026-01-02', 5)],
    expenses: [
      expense({
        id: 'late',
        occurredAt: '2025-12-23',
        amountEur: 20,
        paymentMethod: 'cash',
        cashRegisterId: 'till',
      }),
    ],
    invoices: [],
  } as unknown as Parameters<typeof moneyHeldAt>[0]
  // The bank has 5000 less the 80 of 31 December; the 999 of 1 January come after the opening. The
  // till has 200 less 50 and less the 20 that were noted late, but not less the 5 spent on 2
  // January.
  expect(moneyHeldAt(money, '2026-01-01')).toEqual({ bank: 4920, kasse: 130 })
  const francs = { ...bankAccount, id: 'francs', currency: 'CHF' } as (typeof money.bankAccounts)[number]
  // The account in francs can't be added to euros, and without a till there is no sum to give.
  // Both answers are null, which means unknown and must not be read as 0.
  const unknown = { ...money, bankAccounts: [...money.bankAccounts, francs], cashRegisters: [] }
  expect(moneyHeldAt(unknown, '2026-01-01')).toEqual({ bank: null, kasse: null })
  // In June neither the account nor the till has an opening balance yet.
  expect(moneyHeldAt(money, '2025-06-01')).toEqual({ bank: null, kasse: null })
})

it('notices papers of before that come after the beginning of the books, and keeps what somebody has corrected', () => {
  // What the records say about 1 January, with one unpaid bill of 119 and any further papers. The
  // till stays unknown.
  const found = (more: Partial<Expense>[] = []) => {
    const categories = [...expenseCategories, { id: 'vat', code: '3820', ustvaKey: null }]
    const expenses = [expense({ isVendorBill: true, occurredAt: '2025-12-20' }), ...more.map(expense)]
    const books = { invoices: [], expenses, expenseCategories: categories, ownedGear: [], fixedAssets: [] }
    return { ...openingBalancesAt(books, '2026-01-01'), bank: 1000, kasse: null }
  }
  const then = found()
  // Begins the books with what was found or corrected. It keeps the sums that were said apart from
  // those that were found, because only the comparison of both tells later what somebody typed.
  const begin = (corrected: OpeningSums) => {
    const inputs = openingInputsOf(then, corrected)
    return [openingSumsOf(inputs), { gain: transitionGain(inputs), found: openingSumsOf(then) }] as const
  }
  const late = found([{ id: 'late', isVendorBill: true, occurredAt: '2025-12-28' }])
  // A payment of VAT on 8 January changes no debt in euros that was said, but it belongs to the
  // last cash year and so alters the gain of the change.
  const paidInTime = { id: 'vat', categoryId: 'vat', taxAmountEur: 0, taxRate: 0, occurredAt: '2026-01-08' }
  const [said, transition] = begin({})
  expect([then, late, found([paidInTime])].map((now) => isOpeningOutdated(said, transition, now))).toEqual([
    false,
    true,
    true,
  ])
  // Nothing was corrected, so the sum follows the papers: 119 and the late 119 make 238.
  expect(openingInputsOf(late, correctedSums(said, transition.found))).toMatchObject({
    verbindlichkeiten: 238,
  })
  // A bank balance that can no longer be told is no reason to call the opening outdated. The sum
  // said before, 1000, is kept by passing it as the last argument.
  const withNewAccount = { ...then, bank: null }
  expect(isOpeningOutdated(said, transition, withNewAccount)).toBe(false)
  expect(openingInputsOf(withNewAccount, correctedSums(said, transition.found), said).bank).toBe(1000)
  // Both typed sums differ from the found ones without making the opening outdated, as the papers
  // are the same as then. They also hold when the late bill arrives: the debts stay at 500 instead
  // of rising with it.
  const [typed, after] = begin({ bank: 1200, verbindlichkeiten: 500 })
  expect(isOpeningOutdated(typed, after, then)).toBe(false)
  expect(openingInputsOf(late, correctedSums(typed, after.found))).toMatchObject({
    bank: 1200,
    kasse: 0,
    verbindlichkeiten: 500,
  })
})

// The van costs 6000 over 6 years. Bought in January 2024, it has lost 2000 by 2026. Values taken
// over from other books count as they are given. In a business year that begins in July, the van
// bought in March still opens with its full 6000. One bought after the opening has no place in it.
it.each<[string, string, Partial<FixedAsset>, number]>([
  ['depreciated here before', '2026-01-01', {}, 4000],
  [
    'taken over from other books on that day',
    '2026-01-01',
    { opening: { asOfYear: 2026, restbuchwert: 3500, accumulatedAfa: 2500 } },
    3500,
  ],
  [
    'bought in the months before a business year that begins in July',
    '2026-07-01',
    { acquisitionDate: '2026-03-01' },
    6000,
  ],
  ['bought later', '2026-01-01', { acquisitionDate: '2026-03-01' }, 0],
])(
  'opens with the value of an asset, and notices one that is noted afterwards: %s',
  (_, day, fields, value) => {
    const van = { id: 'van', assetClass: 'vehicle', acquisitionCost: 6000, usefulLifeYears: 6 } as const
    const found = (fixedAssets: FixedAsset[]) => ({
      ...openingBalancesAt(
        { invoices: [], expenses: [], expenseCategories: [], ownedGear: [], fixedAssets },
        day,
      ),
      bank: 0,
      kasse: 0,
    })
    const withVan = found([{ ...van, acquisitionDate: '2024-01-10', ...fields }])
    const { entries } = deriveEroeffnungsbilanz(withVan, { companyId, fiscalYear: yearOf(2026) })
    const legs = [`0520 S ${value}`, `9000 H ${value}`]
    // The asset is the only balance, so the capital equals its value. At a value of 0 there is
    // nothing to open with, and no entries are expected at all.
    expect(entries.map(legsOf)).toEqual(value ? [legs, [`9000 S ${value}`, `2900 H ${value}`]] : [])
    const said = { ...openingSumsOf(withVan), anlagevermoegen: withVan.anlagevermoegen }
    const isOutdatedSince = (then: typeof said) => isOpeningOutdated(then, { gain: 0, found: then }, withVan)
    // The same opening is compared once with the van and once as if the van had not been noted
    // yet. The second is outdated only where the van is worth something on that day.
    expect([said, { ...said, anlagevermoegen: [] }].map(isOutdatedSince)).toEqual([false, value > 0])
  },
)

it('opens a business year that begins in July with the units of gear that were there by then', () => {
  const lamp = { id: 'lamp', label: 'HMI', purchase_price: 1200, depreciation_years: 4, quantity: 3 }
  // The three units are bought long before, on the last day before, and on the first day of the
  // new business year. The third is not part of the opening.
  const ownedGear = [{ ...lamp, purchase_dates: ['2025-01-01', '2026-06-30', '2026-07-01'] }]
  const books = { invoices: [], expenses: [], expenseCategories: [], ownedGear, fixedAssets: [] }
  // A lamp loses 300 a year, so the first one stands at 900. The one bought on 30 June still
  // counts with its full 1200.
  expect(openingBalancesAt(books, '2026-07-01').anlagevermoegen).toMatchObject([{ amount: 900 + 1200 }])
})

it('counts as own capital what the first entries leave open: of two devices that begin at once, or of a loan that follows', () => {
  const fiscalYear = { ...yearOf(2025), transition: { gain: 0, years: 1 } }
  const nothing = openingBalancesAt(
    { invoices: [], expenses: [], expenseCategories: [], ownedGear: [], fixedAssets: [] },
    fiscalYear.start,
  )
  // Two devices open the same year with different sums. Entries for the same balance share an id.
  const begun = [
    { ...nothing, bank: 1000, kasse: 50 },
    { ...nothing, bank: 900, verbindlichkeiten: 200 },
  ].flatMap((inputs) => deriveEroeffnungsbilanz(inputs, { companyId, fiscalYear, nowIso }).entries)
  // The later entry for an id wins: the bank goes to 900, while the till with 50 and the debts of
  // 200 come from one device each. The capital that either device worked out fits this mixture no
  // more.
  const merged = new Map(begun.map((entry) => [entry.id, entry]))
  // Booked by hand against 9000 after the opening, so it leaves that account open by another 300.
  const loan = createJournalEntry({
    companyId,
    date: fiscalYear.start,
    legs: [
      { accountNumber: '9000', side: 'soll', amount: 300 },
      { accountNumber: '3150', side: 'haben', amount: 300 },
    ],
  })
  const model = journalOf({ fiscalYear, journalEntries: [...merged.values(), loan] })
  const capitalOf = (journal: readonly JournalEntry[]) =>
    buildBilanz(journal, model.chart).passiva.find(({ letter }) => letter === 'A')?.amount
  // 900 and 50, less 200 of debts and the loan of 300, is 450. The model has to add what 9000
  // still lacks to the capital.
  expect([model.consistency.isConsistent, capitalOf(model.journal)]).toEqual([true, 450])
  const rest = model.journal.filter(({ id }) => id.endsWith(':rest'))
  // Reversing the entry that the model added must not tip the balance either.
  const reversed = [...merged.values(), loan, ...stornoEntry(rest, rest[0]?.id ?? '')]
  expect(journalOf({ fiscalYear, journalEntries: reversed }).consistency.isConsistent).toBe(true)
  const { closed, opening } = planLock(model, yearOf(2026), { companyId, nowIso })
  const locked = journalOf({ fiscalYear: { ...fiscalYear, closedAt: nowIso }, journalEntries: closed })
  // The capital has to be the same in the locked year and in the opening of the next.
  expect([locked.journal, opening].map(capitalOf)).toEqual([450, 450])
  // A device that was offline has said meanwhile that there was more in the till.
  const { entries } = deriveEroeffnungsbilanz({ ...nothing, kasse: 70 }, { companyId, fiscalYear, nowIso })
  // Only the balance of the till is taken, without its counterpart in the capital, and under a new
  // id so that it replaces nothing. It belongs to the locked year.
  const late = entries.map((entry) => ({ ...entry, id: `late ${entry.id}` })).slice(0, 1)
  const next = journalOf(
    {
      fiscalYears: [{ ...fiscalYear, closedAt: nowIso }, yearOf(2026)],
      journalEntries: [...closed, ...opening, ...late],
    },
    2026,
  )
  // The 70 reach the open year, where the capital rises from 450 to 520.
  expect([next.consistency.isConsistent, capitalOf(next.journal)]).toEqual([true, 520])
})

it('lets own capital follow a balance that is reversed in the next year, before the lock of the first and after it', () => {
  const first = { ...yearOf(2025), transition: { gain: 0, years: 1 } }
  const inputs = openingBalancesAt(
    { invoices: [], expenses: [], expenseCategories: [], ownedGear: [], fixedAssets: [] },
    first.start,
  )
  const { entries } = deriveEroeffnungsbilanz(
    { ...inputs, bank: 1000, kasse: 50 },
    { companyId, fiscalYear: first, nowIso },
  )
  const next = yearOf(2026)
  // Looks at the capital in 2026 while the first year is either open or locked.
  const capitalAfter = (year: FiscalYear, journalEntries: readonly JournalEntry[]) => {
    const { journal, chart } = journalOf({ fiscalYears: [year, next], journalEntries }, 2026)
    return buildBilanz(journal, chart).passiva.find(({ letter }) => letter === 'A')?.amount
  }
  const isOfTill = ({ legs }: JournalEntry) => legs.some(({ accountNumber }) => accountNumber === '1600')
  // Without a day of its own the reversal keeps that of the entry, but it is booked in the next
  // year. The slice leaves out the journal that stornoEntry returns along with it.
  const reversalOf = (journal: readonly JournalEntry[]) =>
    stornoEntry(journal, journal.find(isOfTill)?.id ?? '', { fiscalYear: next }).slice(-1)

  const { journal } = journalOf({ fiscalYears: [first, next], journalEntries: entries }, 2026)
  // While the first year is open, the opening balances of 2026 are only worked out. The one of the
  // till has to be stored together with its reversal.
  const taken = [...journal.filter(isOfTill), ...reversalOf(journal)]
  // The books began with 1000 in the bank and 50 in the till. With the 50 taken back, 1000 of
  // capital remain.
  expect(capitalAfter(first, [...entries, ...taken])).toBe(1000)

  const model = journalOf({ fiscalYear: first, journalEntries: entries })
  const { closed, opening } = planLock(model, next, { companyId, nowIso })
  const locked = { ...first, closedAt: nowIso }
  // After the lock the opening entries are stored, and the reversal refers to the entry of the
  // locked year. The result must be the same as before the lock.
  expect(capitalAfter(locked, [...closed, ...opening, ...reversalOf(closed)])).toBe(1000)
})

it('opens with the VAT that is still to be paid, so that payments leave nothing behind', () => {
  const categories = [...expenseCategories, { id: 'vat', code: '3820', ustvaKey: null }]
  const toOffice = (occurredAt: string, amountEur: number) =>
    expense({ id: occurredAt, occurredAt, amountEur, categoryId: 'vat', taxAmountEur: 0, taxRate: 0 })
  const pounds = { currency: 'GBP', fxRate: 1.17 }
  // The tax on these is 190, then 19.02 pounds at 1.17, which is 22.25, then 19 on the deposit:
  // 231.25 together.
  const invoices = [
    invoice('open', '2025-12-01', 1000, 19, { status: 'paid', paidAt: '2026-01-10' }),
    invoice('pounds', '2025-12-02', 100.08, 19, { ...pounds, status: 'paid', paidAt: '2026-01-11' }),
    invoice('deposit', '2025-12-03', 100, 19, { isAbschlag: true, status: 'paid', paidAt: '2026-01-12' }),
  ]
  const expenses = [expense({}), toOffice('2025-12-10', 30), toOffice('2026-02-10', 182.25)]
  const money = { invoices, expenses, expenseCategories: categories }
  const inputs = openingBalancesAt({ ...money, ownedGear: [], fixedAssets: [] }, '2026-01-01')
  // From 231.25 go the 19 deducted for the receipt and the 30 paid in December. The payment of
  // February is exactly the rest, 182.25.
  expect(inputs.umsatzsteuer).toBe(182.25)
  // The receivables contain that tax, so only what exceeds it is gain.
  expect(transitionGain(inputs)).toBe(roundMoney(inputs.forderungen - 182.25))
  const { entries } = deriveEroeffnungsbilanz(inputs, { companyId, fiscalYear: yearOf(2026), nowIso })
  const { journal } = journalOf({ ...money, money, journalEntries: entries }, 2026)
  const left = computeAccountBalances(journal).filter(({ number }) =>
    ['1200', '3300', '3820'].includes(number),
  )
  // After the opening and the payments of 2026, neither customers, suppliers nor the tax office
  // may have a balance left. The invoice in pounds makes sure that rounding agrees on both ways.
  expect(left.map(({ number, rawBalance }) => [number, rawBalance])).toEqual([
    ['1200', 0],
    ['3300', 0],
    ['3820', 0],
  ])
  // The last cash year has deducted what was paid by 10 January.
  const inTime = { ...money, expenses: [...expenses, toOffice('2026-01-09', 80), toOffice('2026-01-11', 20)] }
  const later = openingBalancesAt({ ...inTime, ownedGear: [], fixedAssets: [] }, '2026-01-01')
  // The 80 paid on 9 January had lowered the last cash profit already and come back as gain. The
  // 20 of 11 January are too late for that and change nothing.
  expect(transitionGain(later)).toBe(transitionGain(inputs) + 80)
  // A negative sum means that the office owes the company, so 3820 stands on the soll side and the
  // capital grows by 50.
  const refund = deriveEroeffnungsbilanz(
    { ...inputs, forderungen: 0, umsatzsteuer: -50 },
    {
      companyId,
      fiscalYear: yearOf(2026),
    },
  )
  expect(refund.entries.map(legsOf)).toEqual([
    ['3820 S 50', '9000 H 50'],
    ['9000 S 50', '2900 H 50'],
  ])
})

it('opens with nothing owed for an invoice in another currency that euros have paid', () => {
  const dollars = { currency: 'USD', fxRate: 0.5, status: 'paid' as const, paidAt: '2025-12-20' }
  // The paid invoice comes to 1190 dollars, or 595 euros at 0.5, yet the bank received 583.
  const books = {
    invoices: [invoice('paid', '2025-12-01', 1000, 19, dollars), invoice('open', '2025-12-01', 100, 0)],
    bankTransactions: [{ id: 'line', bookingDate: '2025-12-20', amount: 583, currency: 'EUR' }],
    bankTransactionLinks: [
      { transactionId: 'line', entityType: 'invoice', entityId: 'paid', allocatedAmount: 583 },
    ],
    expenses: [],
    expenseCategories: [],
    ownedGear: [],
    fixedAssets: [],
  } as unknown as Parameters<typeof openingBalancesAt>[0]
  // The 12 euros between rate and bank are not owed by anybody, so only the open invoice of 100 is
  // left.
  expect(openingBalancesAt(books, '2026-01-01').forderungen).toBe(100)
})

it('keeps the books of three years in balance, through reversals, locks and later changes', () => {
  const random = createRandom(7)
  const chart = skr04Seed([], companyId, nowIso)
  const numbers = chart.filter(({ type }) => type !== 'eb').map(({ number }) => number)
  const years = [yearOf(2023), yearOf(2024), yearOf(2025)]
  const pick = () => numbers[random(numbers.length)] ?? '1800'
  // The three years take turns, which gives 3,000 entries to each.
  let journalEntries: JournalEntry[] = Array.from({ length: 9_000 }, (_, index) => {
    const fiscalYear = years[index % 3] ?? yearOf(2025)
    const cents = 1 + random(1_000_000)
    // Amounts are split in whole cents, so that both sides match: 100 becomes 33 and 67. Below 3
    // cents the part is 0, and its leg is left out because an entry refuses amounts of 0.
    const part = Math.floor(cents / 3)
    const date = `${fiscalYear.start.slice(0, 4)}-${String(1 + random(12)).padStart(2, '0')}-15`
    const leg = (side: string, amount: number) => ({ accountNumber: pick(), side, amount: amount / 100 })
    const legs = [leg('soll', cents), ...(part ? [leg('haben', part)] : []), leg('haben', cents - part)]
    return createJournalEntry(
      { id: `entry-${index}`, companyId, fiscalYearId: fiscalYear.id, date, legs },
      nowIso,
    )
  })
  // Every ninth of 9,000 makes 1,000 reversals. As nine is a multiple of three, they all concern
  // the first year. Only the new entry is kept, as the original is in the list already.
  const stornos = journalEntries
    .filter((_, index) => index % 9 === 0)
    .flatMap((entry) => stornoEntry([entry], entry.id, { nowIso }).slice(1))
  journalEntries = [...journalEntries, ...stornos]
  expect(journalEntries).toHaveLength(10_000)
  let invoices = years.map(({ start }, index) => invoice(`invoice-${index}`, start, 1000, 19))
  let fiscalYears = years

  // Reads the lists when it is called, so later calls see the entries, invoices and years as the
  // test has changed them by then.
  const model = (fiscalYear: FiscalYear) =>
    buildBilanzModel({
      companyId,
      fiscalYear,
      fiscalYears,
      chartOfAccounts: chart,
      journalEntries,
      invoices,
      nowIso,
    })
  // Holds for any state of the books: both sides agree, and the two statements arrive at the same
  // profit. It returns the balance sheet, so that states before and after a lock can be compared.
  const check = (fiscalYear: FiscalYear) => {
    const { journal, consistency } = model(fiscalYear)
    const bilanz = buildBilanz(journal, chart)
    const { totals, reconciles } = buildSuSa(journal, chart)
    expect(consistency).toMatchObject({ isConsistent: true, difference: 0 })
    expect([totals.soll, reconciles]).toEqual([totals.haben, true])
    expect(buildGuV(journal, chart).jahresueberschuss).toBe(bilanz.jahresueberschuss)
    return bilanz
  }
  const equityOf = (bilanz: ReturnType<typeof buildBilanz>) => bilanz.passiva[0]?.amount ?? 0

  // Locks the first two years in order and leaves 2025 open, to take the corrections further down.
  for (const fiscalYear of years.slice(0, 2)) {
    const before = check(fiscalYear)
    const next = yearAfter(fiscalYear, fiscalYears, companyId)
    // Taken before the lock, while the opening of the next year is still worked out from the open
    // one.
    const expected = check(next)
    const { closed, opening } = planLock(model(fiscalYear), next, { companyId, nowIso })
    // The numbers must run from 1 without a gap, in the order of the list.
    expect(closed.map(({ journalNo }) => journalNo)).toEqual(closed.map((_, index) => index + 1))
    // Closed entries replace stored ones with the same id. Appending them would count those
    // entries twice.
    const written = new Map([...closed, ...opening].map((entry) => [entry.id, entry]))
    journalEntries = [...journalEntries.filter(({ id }) => !written.has(id)), ...written.values()]
    fiscalYears = fiscalYears.map((year) =>
      year.id === fiscalYear.id ? { ...year, closedAt: nowIso } : year,
    )
    // The next year begins with the equity that this one ends with, its result among it.
    expect(equityOf(buildBilanz(opening, chart))).toBe(equityOf(before))
    // A lock must change no figure, neither in the locked year nor in the one after it.
    expect(check({ ...fiscalYear, closedAt: nowIso })).toEqual(before)
    expect(check(next)).toEqual(expected)
  }

  const [, , open = yearOf(2025)] = years
  const profit = check(open).jahresueberschuss
  // Raises an invoice of the locked 2023 from 1000 to 1100. The locked year can't take the
  // difference, so the open year earns the 100.
  invoices = [invoice('invoice-0', '2023-01-01', 1100, 19), ...invoices.slice(1)]
  expect(roundMoney(check(open).jahresueberschuss - profit)).toBe(100)
  expect(
    model(open).journal.find(({ description }) => description.startsWith('Korrektur 2023')),
  ).toMatchObject({
    date: '2025-01-01',
    fiscalYearId: open.id,
    source: { type: 'invoice', refId: 'invoice-0' },
  })
  // It counts once, though the year after has begun as well.
  expect(check(yearAfter(open, fiscalYears, companyId)).jahresueberschuss).toBe(0)

  // Posted on a device that had not heard of the lock.
  const [first = open] = fiscalYears
  const locked = check(first)
  const legs = [
    { accountNumber: '1800', side: 'soll', amount: 5 },
    { accountNumber: '7100', side: 'haben', amount: 5 },
  ]
  const late = {
    id: 'late',
    companyId,
    fiscalYearId: first.id,
    date: '2023-12-31',
    description: 'Zinsen',
    legs,
  }
  journalEntries = [...journalEntries, createJournalEntry(late, nowIso)]
  // The locked 2023 ignores the entry, although it names that year and a day in it.
  expect(check(first)).toEqual(locked)
  // 100 from the changed invoice and 5 of interest.
  expect(roundMoney(check(open).jahresueberschuss - profit)).toBe(105)
  // The entry keeps its id but is read with the first day of the open year and a text that names
  // the year it comes from.
  expect(model(open).journal.find(({ id }) => id === 'late')).toMatchObject({
    date: '2025-01-01',
    fiscalYearId: open.id,
    description: 'Korrektur 2023: Zinsen',
  })
})

it('hands out the journal by day and number, whatever order a device got its entries in', () => {
  // Given against the order of their days, so that sorting has something to do.
  const invoices = [invoice('c', '2025-03-01', 300, 19), invoice('a', '2025-01-10', 100, 19)]
  const { closed } = planLock(journalOf({ invoices }), yearOf(2026), { companyId, nowIso })
  const batch = { company: {}, period: { year: 2025 } }
  for (const entries of [closed, closed.toReversed()]) {
    // The first character of a row is the number of its entry, which works while numbers have one
    // digit. An empty last line would add nothing to the joined text.
    const numbers = buildGlJournalCsv(entries)
      .split('\r\n')
      .slice(1)
      .map((row) => row[0])
    // Three rows for each of the two invoices: customer, income and tax.
    expect(numbers.join('')).toBe('111222')
    // Day and month without the year, followed by the number of the invoice: 1001 is 10 January
    // and 0103 is 1 March. Here an invoice takes two rows instead of three.
    const days = buildDatevJournalBatch({ ...batch, entries }).csv.match(/;\d{4};"\w";/g)
    expect(days).toEqual([';1001;"a";', ';1001;"a";', ';0103;"c";', ';0103;"c";'])
  }
})

it('numbers a year alike on two devices that lock it at the same time', () => {
  const fiscalYear = yearOf(2025)
  const invoices = ['c', 'a', 'b'].map((id) => invoice(id, '2025-03-01', 100, 19))
  const numbered = (list: typeof invoices) => {
    const { journal, ...model } = buildBilanzModel({ companyId, fiscalYear, invoices: list })
    // Gives the entries different times in the order in which the device holds them, as if they
    // had been made a second apart.
    const made = journal.map((entry, second) => ({ ...entry, createdAt: `2026-03-01T10:00:0${second}.000Z` }))
    const { closed } = planLock({ ...model, journal: made }, yearOf(2026), { companyId, nowIso })
    return closed.map(({ id, journalNo }) => `${journalNo} ${id}`)
  }
  // All invoices are of the same day, so neither the day nor the time of making may decide about
  // the numbers, or the two devices would number them differently.
  expect(numbered(invoices)).toEqual(numbered(invoices.toReversed()))
})

it('takes nothing back of a locked year that can no longer be booked, until somebody says what it is worth', () => {
  const year = yearOf(2025)
  const open = yearOf(2026)
  // Locked as an invoice over 1000 euros; only later does somebody say that it was in francs.
  const francs = invoice('a', '2025-03-01', 1000, 0)
  const { closed, opening } = planLock(
    buildBilanzModel({ companyId, fiscalYear: year, invoices: [francs] }),
    open,
    { companyId, nowIso },
  )
  const later = (fxRate?: number) => {
    // Without a rate the field is left out altogether, which is the state in which the invoice
    // can't be converted.
    const invoices = [{ ...francs, currency: 'CHF', ...(fxRate && { fxRate }) }]
    const fiscalYears = [{ ...year, closedAt: nowIso }, open]
    const journalEntries = [...closed, ...opening]
    const model = buildBilanzModel({ companyId, fiscalYear: open, fiscalYears, journalEntries, invoices })
    return [model.failed.length, buildGuV(model.journal, model.chart).jahresueberschuss]
  }
  // The invoice is reported as failed, but the 1000 booked in 2025 are not taken back, so 2026
  // shows no loss.
  expect(later()).toEqual([1, 0])
  // At 1.1 it is worth 1100, and the open year books the 100 that the locked one lacks.
  expect(later(1.1)).toEqual([0, 100])
})

const bankLine = (id: string, bookingDate: string, amount: number) =>
  ({ id, bookingDate, amount, currency: 'EUR', status: 'matched' }) as BankTransaction
const linkOf = (
  transactionId: string,
  entityType: 'invoice' | 'expense',
  entityId: string,
  more: Partial<BankTransactionLink> = {},
) =>
  ({
    id: transactionId,
    transactionId,
    entityType,
    entityId,
    discountApplied: 0,
    ...more,
  }) as BankTransactionLink

/** With the money that moved for these documents. */
const paidBooks = (money: Partial<TaxBooks>): Partial<BilanzInput> => {
  const { invoices = [], expenses = [] } = money
  // The documents are passed twice: beside `money` for their own entries, and within it for the
  // payments. Bank lines, links or the till come in with the rest of `money`.
  return { invoices, expenses, expenseCategories, money: { invoices, expenses, expenseCategories, ...money } }
}
const paymentsIn = (books: Partial<BilanzInput>, year?: number) =>
  journalOf(books, year)
    .journal.filter(({ source }) => source.type === 'payment')
    .map(legsOf)

// Discounts are split into net and tax: 23.8 is 20 and 3.8, and 2.38 is 2 and 0.38. With them the
// whole debt is settled, 1166.2 and 23.8 being 1190. Reminder fees come on top, 119 and 40 making
// 159, and carry no tax. For the purchase abroad, 19 % of the discount of 20 is 3.8, taken off
// both what was owed and what was deducted. The Skonto bill has its payment noted by hand and
// shown by the bank, and still gets one entry.
it.each<[string, Partial<TaxBooks>, string[]]>([
  [
    'less a discount, with the VAT that nobody owes any more',
    {
      invoices: [invoice('a', '2025-03-01', 1000, 19, { status: 'paid', paidAt: '2025-03-08' })],
      bankTransactions: [bankLine('1', '2025-03-08', 1166.2)],
      bankTransactionLinks: [linkOf('1', 'invoice', 'a', { allocatedAmount: 1166.2, discountApplied: 23.8 })],
    },
    ['1800 S 1166.2', '4730 S 20', '3806 S 3.8', '1200 H 1190'],
  ],
  [
    'into the till',
    {
      invoices: [
        invoice('a', '2025-03-01', 100, 19, {
          status: 'paid',
          paidAt: '2025-03-02',
          cashPayment: { registerId: 'till', paidAt: '2025-03-02', amount: 119 },
        }),
      ],
    },
    ['1600 S 119', '1200 H 119'],
  ],
  [
    'with the fees of a reminder',
    {
      invoices: [invoice('a', '2025-03-01', 100, 19, { status: 'paid', paidAt: '2025-05-02', paidFees: 40 })],
    },
    ['1800 S 159', '4830 H 40', '1200 H 119'],
  ],
  ['to a shop, at once', { expenses: [expense({ paymentMethod: 'cash' })] }, ['3300 S 119', '1600 H 119']],
  [
    'for a purchase abroad, less a discount and the VAT that was owed for it',
    {
      expenses: [
        expense({ categoryId: 'abroad', amountEur: 1000, taxAmountEur: 0, taxRate: 0, isVendorBill: true }),
      ],
      bankTransactions: [bankLine('1', '2025-05-10', -980)],
      bankTransactionLinks: [linkOf('1', 'expense', 'cost', { allocatedAmount: 980, discountApplied: 20 })],
    },
    ['3300 S 1000', '1800 H 980', '5730 H 20', '1407 H 3.8', '3837 S 3.8'],
  ],
  [
    'for a bill, less the Skonto that somebody has noted, though the bank shows the payment too',
    {
      expenses: [
        expense({
          isVendorBill: true,
          status: 'paid',
          manualPayments: [
            { id: 'p', date: '2025-05-10', amount: 116.62, discount: 2.38, isShownByBank: true },
          ],
        }),
      ],
      bankTransactions: [bankLine('1', '2025-05-10', -116.62)],
      bankTransactionLinks: [linkOf('1', 'expense', 'cost', { allocatedAmount: 116.62 })],
    },
    ['3300 S 119', '1800 H 116.62', '5730 H 2', '1406 H 0.38'],
  ],
  [
    'between bank and till',
    {
      cashBookEntries: [
        {
          id: 'c',
          type: 'transfer',
          direction: 'in',
          sourceType: 'native',
          amountGross: 200,
          entryDate: '2025-04-01',
          belegNr: 1,
          description: 'Abhebung',
        } as CashBookEntry,
      ],
    },
    ['1600 S 200', '1800 H 200'],
  ],
])('books money that moved %s', (_, money, legs) => expect(paymentsIn(paidBooks(money))).toEqual([legs]))

// The first flag says whether the company has shares. Without them, money put in goes to 2180 and
// what is taken out to 2100; with them, both go to 3500.
it.each([
  [false, ['1600 S 200', '2180 H 200'], ['2100 S 100', '0690 H 100']],
  [true, ['1600 S 200', '3500 H 200'], ['3500 S 100', '0690 H 100']],
])(
  'books what owners put in or take out as capital, and of a GmbH (%s) as a debt',
  (hasShares, putIn, takenOut) => {
    const cash = {
      id: 'c',
      type: 'deposit',
      direction: 'in',
      sourceType: 'native',
      amountGross: 200,
    } as const
    // Depreciated over one year and withdrawn after eleven months: 1100 of the 1200 are gone, and
    // the remaining 100 is what the owner takes out.
    const desk = { id: 'desk', acquisitionCost: 1200, acquisitionDate: '2024-01-01', usefulLifeYears: 1 }
    const disposal = { date: '2024-11-30', reason: 'withdrawn_private' } as const
    const input = {
      hasShares,
      fixedAssets: [{ ...desk, disposal }],
      money: {
        ...paidBooks({}).money,
        cashBookEntries: [{ ...cash, entryDate: '2024-04-01' } as CashBookEntry],
      },
    }
    const booked = journalOf(input as Partial<BilanzInput>, 2024).journal.map(legsOf)
    // The journal has further entries, such as the depreciation, so the two are only looked for
    // among them.
    expect(booked).toEqual(expect.arrayContaining([putIn, takenOut]))
  },
)

it.each([
  ['at once', '2025-12-01', undefined],
  ['a week later', '2025-12-01', '2025-12-08'],
  ['in the next year', '2026-01-05', undefined],
])(
  'leaves nothing in the books of an invoice that was paid less its Skonto, cancelled and paid back %s',
  (_, cancelledOn, refundedOn) => {
    // 116.62 paid and 2.38 of discount settle the 119 in full.
    const manualPayments = [{ id: 'p', amount: 116.62, discount: 2.38, paidAt: '2025-11-05' }]
    const invoices = [
      invoice('a', '2025-11-01', 100, 19, {
        status: 'cancelled',
        cancelledByInvoiceId: 'b',
        paidAt: '2025-11-05',
        manualPayments,
      }),
      invoice('b', cancelledOn, -100, 19, { isStorno: true, cancelsInvoiceId: 'a' }),
    ]
    // Only the second case has a bank line for the money paid back. In the others the refund has
    // to follow from the cancellation alone.
    const books = paidBooks({
      invoices,
      ...(refundedOn && {
        bankTransactions: [bankLine('1', refundedOn, -116.62)],
        bankTransactionLinks: [linkOf('1', 'invoice', 'b', { allocatedAmount: 116.62 })],
      }),
    })
    // Adds up both years, soll as plus and haben as minus. The last case pays back in 2026 what
    // came in during 2025, so one year alone would not come to zero.
    const balances = new Map<string, number>()
    for (const { accountNumber, side, amount } of [2025, 2026].flatMap((year) =>
      journalOf(books, year).journal.flatMap(({ legs }) => legs),
    )) {
      const before = balances.get(accountNumber) ?? 0
      balances.set(accountNumber, roundMoney(before + (side === 'soll' ? amount : -amount)))
    }
    expect([...balances].filter(([, balance]) => balance)).toEqual([])

    const declared = readVatEvents({ invoices, expenses: [], expenseCategories: [], taxation: 'soll' })
    // The VAT return has to agree with the books: tax charged, lowered by the discount and taken
    // back again leaves nothing.
    expect(roundMoney(declared.reduce((sum, { vat }) => sum + vat, 0))).toBe(0)
  },
)

it('counts a payment once that somebody has booked by hand, until they say that it is another one', () => {
  const paid = paidBooks({
    invoices: [invoice('a', '2025-03-01', 100, 19, { status: 'paid', paidAt: '2025-03-08' })],
  })
  // Two days after the payment, with the same amount on the same side of a bank account and the
  // same customer account on the other leg. That is near enough to be held for the same payment.
  const byHand = createJournalEntry({
    companyId,
    date: '2025-03-10',
    legs: [
      { accountNumber: '1800', side: 'soll', amount: 119 },
      { accountNumber: '1200', side: 'haben', amount: 119 },
    ],
  })
  // Gives the number of open questions and what came into the bank. 119 means that the payment
  // counts once, 238 that both count.
  const bankOf = (fiscalYears: FiscalYear[]) => {
    const { journal, doubles } = journalOf({ ...paid, journalEntries: [byHand], fiscalYears })
    const legs = journal
      .flatMap((entry) => entry.legs)
      .filter(({ accountNumber }) => accountNumber === '1800')
    return [doubles.length, legs.reduce((sum, { amount }) => sum + amount, 0)]
  }
  // Unanswered, the payment counts once, and the question is still put to somebody.
  expect(bankOf([])).toEqual([1, 119])
  const answered = (isDouble: boolean) => [
    { ...yearOf(2025), payments: [{ id: 'invoice:a:2025-03-08', isDouble }] },
  ]
  // Either answer ends the question. Only a false brings the second 119 back.
  expect([bankOf(answered(true)), bankOf(answered(false))]).toEqual([
    [0, 119],
    [0, 238],
  ])
})

it('corrects in the open year what a payment says after its own year was locked', () => {
  // An amount of 0 leaves the bank line without its link, as if somebody had undone the
  // assignment.
  const books = (amount: number) =>
    paidBooks({
      invoices: [invoice('a', '2025-03-01', 100, 19)],
      bankTransactions: [bankLine('1', '2025-03-08', 119)],
      bankTransactionLinks: amount ? [linkOf('1', 'invoice', 'a', { allocatedAmount: amount })] : [],
    })
  const next = yearAfter(yearOf(2025), [], companyId)
  const { closed, opening } = planLock(journalOf(books(119)), next, { companyId, nowIso })
  const later = (amount: number) =>
    buildBilanz(
      journalOf(
        {
          ...books(amount),
          journalEntries: [...closed, ...opening],
          fiscalYears: [{ ...yearOf(2025), closedAt: nowIso }, next],
        },
        2026,
      ).journal,
    ).aktiva.flatMap(({ rows }) => rows.map(({ number, amount: rest }) => [number, rest]))
  // The link is unchanged, so 2026 just carries on the 119 in the bank.
  expect(later(119)).toEqual([['1800', 119]])
  // With the link gone after the lock, 2026 takes the payment back: the bank loses the 119 and the
  // customer owes them again.
  expect(later(0)).toEqual([['1200', 119]])
})

it('spreads the gain of the change to the cent, and a loss not at all', () => {
  const partsOf = (gain: number, years: number) => {
    const fiscalYears = [{ ...yearOf(2025), transition: { gain, years } }]
    return [2024, 2025, 2026, 2027, 2028].map(
      (year) => transitionPartOf(yearOf(year), fiscalYears, companyId)?.amount,
    )
  }
  // 100 over three years leaves a cent, which goes to the first year, so that the parts add up to
  // 100 again. Years before and after have no part.
  expect(partsOf(100, 3)).toEqual([undefined, 33.34, 33.33, 33.33, undefined])
  // The loss of 50 counts fully in the first year, although three were asked for.
  expect(partsOf(-50, 3)).toEqual([undefined, -50, undefined, undefined, undefined])
})

it('knows the share capital apart from what was earned, and what a UG puts aside', () => {
  const bank = 1000
  const empty = { invoices: [], expenses: [], expenseCategories, ownedGear: [], fixedAssets: [] }
  // Share capital of 1500 against 1000 in the bank means that 500 were lost before. They are
  // booked on 2970, so that 2900 shows the full share capital.
  const inputs = { ...openingBalancesAt(empty, '2025-01-01'), bank, stammkapital: 1500 }
  const { entries } = deriveEroeffnungsbilanz(inputs, { companyId, fiscalYear: yearOf(2025), nowIso })
  expect(entries.map(legsOf)).toEqual([
    ['1800 S 1000', '9000 H 1000'],
    ['9000 S 1500', '2900 H 1500'],
    ['2970 S 500', '9000 H 500'],
  ])
  // It had a Bilanz before: what customers owe was taxed there.
  expect(transitionGain({ ...inputs, forderungen: 1190, umsatzsteuer: 190 })).toBe(0)
  const earned = [invoice('a', '2025-03-01', 2500, 19)]
  const reserve = (journalEntries: JournalEntry[]) =>
    openReserveOf(journalOf({ invoices: earned, journalEntries }))
  // A quarter of 2,500 less the loss of 500.
  expect(reserve(entries)).toBe(500)
  const legs = [
    { accountNumber: '2970', side: 'soll', amount: 500 },
    { accountNumber: '2930', side: 'haben', amount: 500 },
  ]
  // Moving the 500 to 2930 fulfils the duty, and nothing is left to put aside.
  expect(reserve([...entries, createJournalEntry({ companyId, date: '2025-12-31', legs }, nowIso)])).toBe(0)
})

// The first span has nine of its twelve months after 2025. Counted by days it would be 273 of 365,
// slightly less than the 9/12 that toBe demands exactly. The second has one of two days in the new
// year, and the third ends with the old one.
it.each([
  ['2025-10-01', '2026-09-30', 9 / 12],
  ['2025-12-31', '2026-01-01', 1 / 2],
  ['2025-01-01', '2025-12-31', 0],
])('knows how much of %s to %s belongs to the next year', (from, to, share) => {
  expect(shareAfter({ from, to }, '2025-12-31')).toBe(share)
})

it('asks for no account of bank lines that the till or somebody by hand has booked', () => {
  const bank = (id: string, amount: number, bookingDate = '2025-11-03') =>
    ({ id, amount, bookingDate, currency: 'EUR', status: 'unmatched' }) as BankTransaction
  // No refId makes an entry by hand. The sign of the amount puts the bank on soll for money that
  // comes in and on haben for money that goes out, like the sign of a bank line.
  const entry = (refId: string | null, amount: number, more: Partial<JournalEntry> = {}) =>
    ({
      id: `${refId} ${amount}`,
      date: '2025-11-04',
      source: { type: refId ? 'payment' : 'manual', refId },
      stornoOf: null,
      legs: [
        { accountNumber: '1800', side: amount > 0 ? 'soll' : 'haben', amount: Math.abs(amount) },
        { accountNumber: '2180', side: amount > 0 ? 'haben' : 'soll', amount: Math.abs(amount) },
      ],
      ...more,
    }) as JournalEntry
  // The first two lines are equal in day and amount, to show that one entry can account for only
  // one of them.
  const bankTransactions = [bank('till', -300), bank('again', -300), bank('own', 5000), bank('taken', -1000)]
  const leftOf = (journal: JournalEntry[]) =>
    unbookedLines({ bankTransactions }, yearOf(2025), journal).lines.map(({ line }) => line.id)
  const transfer = entry('cash:1', -300)
  // The transfer explains one of the two lines of -300, and the entry by hand the 5000.
  expect(leftOf([transfer, entry(null, 5000)])).toEqual(['again', 'taken'])
  const taken = entry(null, -1000)
  const storno = entry(null, 1000, { stornoOf: taken.id })
  // An entry by hand that was reversed explains no line, and neither does its reversal. The
  // payment of an invoice doesn't explain the 5000 either, although the amount is the same.
  expect(leftOf([transfer, taken, storno, entry('invoice:a', 5000)])).toEqual(['again', 'own', 'taken'])
})
