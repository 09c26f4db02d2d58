import { strFromU8, unzipSync } from 'fflate'
import { beforeEach, expect, it, vi } from 'vitest'
import {
  buildBilanz,
  buildBilanzModel,
  createAccountRecord,
  doubledBeginnings,
  fiscalYearAt,
  isDeferred,
  journalWithin,
} from '@/data/accounting/ledger'
import { createEmptyState } from '@/data/createEmptyState'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { chartOfAccounts } from '@/data/records/chartOfAccounts'
import { expenseCategories } from '@/data/records/expenseCategories'
import { expenses } from '@/data/records/expenses'
import { fiscalYears } from '@/data/records/fiscalYears'
import { type Invoice, invoices } from '@/data/records/invoices'
import { journalEntries } from '@/data/records/journalEntries'
import { ownedGear } from '@/data/records/ownedGear'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { addBankAccount } from '../banking'
import { addCompany, beginCompanies, chooseCompany, getCompanies } from '../companies'
import { addImported } from '../invoices'
import {
  addRecord,
  getLoaded,
  getRecords,
  loadRecords,
  removeRecord,
  takeBack,
  updateRecord,
} from '../records'
import { replaceAppState } from '../state'
import {
  beginBooks,
  buildGobdArchive,
  deferToNextYear,
  keepBeginning,
  lockYear,
  postEntry,
  reverseEntry,
  saveAccount,
  toggleAccount,
  YearLockedError,
} from '.'

const companyId = 'company'
const today = '2026-02-03'

const sale: Invoice = {
  id: 'sale',
  invoiceNumber: 'RE-1',
  invoiceDate: '2025-03-01',
  status: 'sent',
  lineItems: [{ id: 'line', quantity: 1, unitPrice: 100, taxRate: 19 }],
  taxAmount: 19,
  total: 119,
}
const model = (day: string, isKleinunternehmer = false) => {
  const stored = getRecords(fiscalYears)
  return buildBilanzModel({
    companyId,
    fiscalYear: fiscalYearAt(day, stored, companyId),
    fiscalYears: stored,
    journalEntries: getLoaded(journalEntries),
    invoices: getLoaded(invoices),
    isScoped: true,
    expenses: getLoaded(expenses),
    isKleinunternehmer,
  })
}
const totalOf = (day: string) => {
  const { journal, chart } = model(day)
  return buildBilanz(journal, chart).aktivaTotal
}
const legs = [
  { accountNumber: '1800', side: 'soll', amount: 50 },
  { accountNumber: '2180', side: 'haben', amount: 50 },
]

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await Promise.all([journalEntries, invoices, expenses, bankTransactions].map((kind) => loadRecords(kind)))
  addRecord(invoices, sale)
})

it('reverses what comes from an invoice as a whole, and takes that back', () => {
  const [entry] = model('2025-01-01').journal
  const changes = entry && reverseEntry(entry, model('2025-01-01'), companyId, today)
  updateRecord(invoices, 'sale', { paidAmount: 119, status: 'paid' })
  expect(model('2025-01-01').journal.map(({ id, date }) => [id.slice(0, 4), date])).toEqual([
    ['auto', '2025-03-01'],
    [expect.any(String), '2025-03-01'],
  ])
  expect(totalOf('2025-01-01')).toBe(0)
  const input = { companyId, invoices: getLoaded(invoices), journalEntries: getLoaded(journalEntries) }
  const found = journalWithin(input, { from: '2024-07-01', to: '2026-01-31' })
  expect(found.map(({ date }) => date)).toEqual(['2025-03-01', '2025-03-01'])
  if (changes) takeBack(changes)
  expect(totalOf('2025-01-01')).toBe(119)
})

it('takes the share of the next year back once its receipt is deleted, also from that year', () => {
  const receipt = { status: 'final', occurredAt: '2025-10-01', amountEur: 1200, taxRate: 0 } as const
  const { id } = addRecord(expenses, receipt)
  const resultOf = (day: string) => {
    const { journal, chart } = model(day)
    return buildBilanz(journal, chart).jahresueberschuss
  }
  const before = [resultOf('2025-01-01'), resultOf('2026-01-01')]
  const entry = model('2025-01-01').journal.find(({ source }) => source.refId === id)
  const period = { from: '2025-10-01', to: '2026-09-30' }
  if (entry) deferToNextYear(entry, period, model('2025-01-01'), companyId)
  expect([resultOf('2025-01-01'), resultOf('2026-01-01')]).toEqual([-200, -900])
  updateRecord(expenses, id, { deleted: true })
  expect([resultOf('2025-01-01'), resultOf('2026-01-01')]).toEqual([100, 0])
  updateRecord(expenses, id, { deleted: false })
  expect(resultOf('2026-01-01')).toBe(-900)
  expect(before).toEqual([-1100, 0])
})

it('asks for the account of a payment again once its entry by hand is reversed', async () => {
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const line = { accountId, bookingDate: '2025-04-02', amount: 50, status: 'ignored' }
  const { id } = addRecord(bankTransactions, line as Omit<BankTransaction, 'id'>)
  const statusOf = () => getLoaded(bankTransactions).find((one) => one.id === id)?.status
  const manual = postEntry({ date: '2025-04-01', legs, description: 'Einlage' }, companyId)
  const changes = reverseEntry(manual, model('2025-01-01'), companyId, today)
  expect(statusOf()).toBe('unmatched')
  takeBack(changes)
  expect(statusOf()).toBe('ignored')
})

it('has one account of a number that two devices add apart', () => {
  const add = () =>
    saveAccount({ number: '4645', name: 'Kfz', type: 'ertrag', normalBalance: 'haben' }, companyId).id
  const studio = add()
  removeRecord(chartOfAccounts, studio)
  expect(add()).toBe(studio)
})

it('switches off an account that only a category has named so far', () => {
  const account = createAccountRecord({
    id: 'props',
    companyId,
    number: '6333',
    name: 'Requisiten',
    type: 'aufwand',
    normalBalance: 'soll',
  })
  toggleAccount(account, companyId)
  expect(getRecords(chartOfAccounts)).toContainEqual(
    expect.objectContaining({ id: 'props', name: 'Requisiten', active: false }),
  )
})

it('has one entry of a bank line that two devices book apart, and another one once that is reversed', () => {
  const book = () => postEntry({ date: '2025-04-01', legs, standsFor: 'bank line a' }, companyId)
  const studio = book()
  removeRecord(journalEntries, studio.id)
  const train = book()
  expect(train.id).toBe(studio.id)
  reverseEntry(train, model('2025-01-01'), companyId, today)
  expect(book().id).not.toBe(train.id)
})

it('locks a year for good: later entries and reversals belong to the open one', () => {
  beginBooks(fiscalYearAt('2025-01-01', [], companyId), opening, companyId)
  const manual = postEntry({ date: '2025-04-01', legs, description: 'Einlage' }, companyId)
  expect(totalOf('2025-01-01')).toBe(1169)
  lockYear(model('2025-01-01'), getRecords(fiscalYears), companyId)
  expect(
    model('2025-01-01')
      .journal.map(({ journalNo }) => journalNo)
      .sort(),
  ).toEqual([1, 2, 3, 4])
  expect(totalOf('2026-01-01')).toBe(1169)
  expect(() => postEntry({ date: '2025-12-31', legs }, companyId)).toThrow(YearLockedError)
  expect(() => removeRecord(journalEntries, manual.id)).toThrow('no longer changes')
  expect(() => updateRecord(journalEntries, manual.id, { description: 'Other' })).toThrow('no longer changes')
  reverseEntry(manual, model('2025-01-01'), companyId, today)
  expect([totalOf('2025-01-01'), totalOf('2026-01-01')]).toEqual([1169, 1119])
})

it('leaves a locked year as it was when the company charges VAT from the next one on', () => {
  addRecord(expenses, {
    id: 'rent',
    status: 'final',
    occurredAt: '2025-05-01',
    amountEur: 119,
    taxAmountEur: 19,
    taxRate: 19,
  })
  lockYear(model('2025-01-01', true), getRecords(fiscalYears), companyId)
  expect(model('2026-01-01').journal.filter(({ source }) => source.type !== 'opening')).toEqual([])
})

it('takes out what belongs to the next year, and brings it back there in the same step', () => {
  const insurance = postEntry(
    {
      date: '2025-10-01',
      description: 'Versicherung',
      legs: [
        { accountNumber: '6400', side: 'soll', amount: 1200 },
        { accountNumber: '3300', side: 'haben', amount: 1200 },
      ],
    },
    companyId,
  )
  const costOf = (day: string) =>
    model(day)
      .journal.flatMap((entry) => entry.legs)
      .filter(({ accountNumber }) => accountNumber === '6400')
      .reduce((sum, { side, amount }) => (side === 'soll' ? sum + amount : sum - amount), 0)
  const period = { from: '2025-10-01', to: '2026-09-30' }
  const changes = deferToNextYear(insurance, period, model('2025-01-01'), companyId)
  expect([costOf('2025-01-01'), costOf('2026-01-01')]).toEqual([300, 900])
  expect(isDeferred(insurance, model('2025-01-01').journal)).toBe(true)
  takeBack(changes)
  expect([costOf('2025-01-01'), costOf('2026-01-01')]).toEqual([1200, 0])

  // A wrong period: either half takes the other one along, and so does the cost itself.
  for (const [day, part, left] of [
    ['2025-01-01', 'Abgrenzung: Versicherung', 1200],
    ['2026-01-01', 'Abgrenzung: Versicherung', 1200],
    ['2025-01-01', 'Versicherung', 0],
  ] as const) {
    deferToNextYear(insurance, period, model('2025-01-01'), companyId)
    const { journal } = model(day)
    const entry = journal.find(
      ({ id, description }) => description === part && !journal.some(({ stornoOf }) => stornoOf === id),
    )
    if (entry) reverseEntry(entry, model(day), companyId, today)
    expect([costOf('2025-01-01'), costOf('2026-01-01')]).toEqual([left, 0])
  }
})

const opening = {
  forderungen: 0,
  verbindlichkeiten: 0,
  warenbestand: 0,
  geleisteteAnzahlungen: 0,
  arap: 0,
  rueckstellungen: 0,
  erhalteneAnzahlungen: 0,
  prap: 0,
  bank: 1000,
  kasse: 0,
  anlagevermoegen: [],
}

it('says who has opened a year, and of balances that no lock has made final only their day', () => {
  const openedIn = (day: string) =>
    model(day)
      .journal.filter(({ source }) => source.type === 'opening')
      .map(({ createdAt, createdBy }) => [createdAt.endsWith('T00:00:00.000Z'), createdBy])
  beginBooks(fiscalYearAt('2025-01-01', [], companyId), opening, companyId)
  expect(new Set(openedIn('2025-01-01').map(String))).toEqual(new Set(['false,local']))
  expect(new Set(openedIn('2026-01-01').map(String))).toEqual(new Set(['true,']))
  lockYear(model('2025-01-01'), getRecords(fiscalYears), companyId)
  expect(new Set(openedIn('2026-01-01').map(String))).toEqual(new Set(['false,local']))
})

it('begins on another day once somebody says so, and leaves nothing in the year that was wrong', () => {
  const wrong = fiscalYearAt('2025-01-01', [], companyId)
  const right = fiscalYearAt('2026-01-01', [], companyId)
  beginBooks(wrong, { ...opening, kasse: 50 }, companyId)
  beginBooks(right, opening, companyId, { begunAs: wrong })
  expect(getRecords(fiscalYears).map(({ start }) => start)).toEqual(['2026-01-01'])
  expect(new Set(getLoaded(journalEntries).map(({ date }) => date))).toEqual(new Set(['2026-01-01']))
  const short = { ...right, end: '2026-06-30' }
  beginBooks(short, opening, companyId, { begunAs: right })
  expect(getRecords(fiscalYears)).toMatchObject([{ start: '2026-01-01', end: '2026-06-30' }])
  expect(totalOf('2026-01-01')).toBe(1000)
})

it.each([
  ['2025-01-01', 1169, ['2025-01-01', '2026-01-01']],
  ['2026-01-01', 700, ['2026-01-01']],
])(
  'begins on the day that somebody chooses (%s) of those that two devices have said apart',
  (day, total, starts) => {
    beginBooks(fiscalYearAt('2025-01-01', [], companyId), opening, companyId)
    beginBooks(fiscalYearAt('2026-01-01', [], companyId), { ...opening, bank: 650, kasse: 0 }, companyId)
    postEntry({ date: '2026-02-01', legs, description: 'Einlage' }, companyId)
    const kept = doubledBeginnings(getRecords(fiscalYears)).find(({ start }) => start === day)
    const changes = kept && keepBeginning(kept, companyId, '')
    expect(doubledBeginnings(getRecords(fiscalYears))).toEqual([])
    expect(
      getRecords(fiscalYears)
        .map(({ start }) => start)
        .sort(),
    ).toEqual(starts)
    expect(totalOf('2026-02-01')).toBe(total)
    if (changes) takeBack(changes)
    expect(doubledBeginnings(getRecords(fiscalYears))).toHaveLength(2)
  },
)

it('begins with what was said last, also where somebody has reversed a balance before', () => {
  const year = fiscalYearAt('2025-01-01', [], companyId)
  const begin = (bank: number) => beginBooks(year, { ...opening, bank }, companyId)
  begin(1000)
  const { journal } = model('2025-01-01')
  const inBank = journal.find((entry) => entry.legs.some(({ accountNumber }) => accountNumber === '1800'))
  if (inBank) reverseEntry(inBank, model('2025-01-01'), companyId, today)
  expect(totalOf('2025-01-01')).toBe(119)
  begin(1200)
  expect(totalOf('2025-01-01')).toBe(1319)
})

/** What auditors get of a year, by the names of its tables. */
async function archiveOf(year: string) {
  const { blob } = await buildGobdArchive(
    { from: `${year}-01-01`, to: `${year}-12-31` },
    { signal: new AbortController().signal, onProgress: () => {} },
  )
  const files = unzipSync(new Uint8Array(await blob.arrayBuffer()))
  const linesOf = (name: string) =>
    strFromU8(files[name] ?? new Uint8Array())
      .trim()
      .split('\r\n')
  const rowsOf = (name: string) =>
    linesOf(name)
      .slice(1)
      .map((row) => row.split(';'))
  return { linesOf, rowsOf }
}

it('hands auditors the PDFs of imported invoices, and names those that came without one', async () => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  await loadRecords(invoices)
  const issued = { status: 'sent', invoiceDate: '2024-05-02', importedFrom: 'einvoice' } as const
  await addImported({ ...issued, invoiceNumber: 'A-1' }, new Blob(['%PDF-1'], { type: 'application/pdf' }))
  await addImported({ ...issued, invoiceNumber: 'A-1' }, new Blob(['%PDF-2'], { type: 'application/pdf' }))
  await addImported({ ...issued, invoiceNumber: 'A-2' }, new Blob(['<xml/>'], { type: 'text/xml' }))
  const { linesOf } = await archiveOf('2024')
  const papers = ['A-1', 'A-1 2'].flatMap((name) => linesOf(`rechnungen/${name}.pdf`))
  expect(papers.sort()).toEqual(['%PDF-1', '%PDF-2'])
  expect(linesOf('FEHLENDE-BELEGE.txt')).toEqual(['rechnungen/A-2.pdf'])
})

it('hands auditors own gear among the assets, and what is bought later with its own year', async () => {
  const lamp = { label: 'HMI', purchase_price: 3570, purchase_date: '2024-12-01' }
  addRecord(ownedGear, lamp)
  addRecord(ownedGear, { ...lamp, label: 'Van', purchase_date: '2025-01-02' })
  const { rowsOf } = await archiveOf('2024')
  expect(rowsOf('anlagen.csv').map((row) => row.slice(1))).toEqual([
    ['"HMI"', '"Ausrüstung"', '2024-12-01', '', '3570', '5'],
  ])
})

it('hands auditors the payments of the company that they look at, and of no other one', async () => {
  await beginCompanies()
  const pay = (displayName: string) => {
    const { id: accountId } = addBankAccount({ displayName })
    addRecord(bankTransactions, {
      accountId,
      bookingDate: '2024-03-01',
      amount: 1,
      counterparty: displayName,
    } as Omit<BankTransaction, 'id'>)
  }
  await loadRecords(bankTransactions)
  pay('Vehling')
  addCompany({ name: 'Lumenhaus GmbH', numbering: {} })
  pay('Lumenhaus')
  addRecord(expenseCategories, { code: '6835', nameDe: 'Miete' })
  const told = async () => {
    const { rowsOf } = await archiveOf('2024')
    return [rowsOf('bankumsaetze.csv').map((row) => row[6]), rowsOf('kategorien.csv').length]
  }
  expect(await told()).toEqual([['"Lumenhaus"'], 1])
  chooseCompany(getCompanies().defaultCompanyId)
  expect(await told()).toEqual([['"Vehling"'], 1])
})

it('tells auditors on which days each document was paid, and in which parts', async () => {
  const part = (id: string, amount: number, date: string) => ({ id, amount, date })
  addRecord(expenses, {
    id: 'light',
    vendor: 'Lichtwerft',
    receiptNumber: 'L-7',
    status: 'paid',
    isVendorBill: true,
    occurredAt: '2024-12-20',
    amountEur: 119,
    manualPayments: [
      part('half', 50, '2024-12-22'),
      { ...part('most', 66.62, '2024-12-29'), discount: 1.88 },
      part('rest', 0.5, '2025-01-02'),
    ],
  })
  const { rowsOf } = await archiveOf('2024')
  expect(rowsOf('zahlungen.csv').map((row) => row.join(' '))).toEqual([
    '2024-12-22 "Eingangsbeleg" "light" "L-7" "Lichtwerft" 50 0 "nein"',
    '2024-12-29 "Eingangsbeleg" "light" "L-7" "Lichtwerft" 66,62 1,88 "nein"',
  ])
})
