import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { type Expense, expenses } from '@/data/records/expenses'
import { extractReceiptFieldsSmart, type ReceiptFieldExtraction } from '@/data/scanner'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { addCompany, beginCompanies } from '../companies'
import { getRecord, loadRecords } from '../records'
import { replaceAppState } from '../state'
import { editExpense, readExpense, takeReceipts } from '.'

vi.mock('@/data/scanner', () => ({
  runScannerPipeline: async () => ({ ok: true, data: { pages: [{ text: 'Taxi' }], errors: [] } }),
  extractReceiptFieldsSmart: vi.fn(),
  ownNamesFromProfile: ({ companyName }: { companyName?: string }) => [companyName],
  scannerError: (kind: string) => ({ kind }),
}))

const sure = <T>(value: T) => ({ value, confidence: 0.9 })

it('lets a better reading correct an earlier one, but nothing that somebody has typed', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
  const [taken] = await takeReceipts([new File(['%PDF taxi'], 'taxi.pdf')])
  const id = taken && 'expenseId' in taken ? taken.expenseId : ''
  const readAs = async (found: ReceiptFieldExtraction) => {
    vi.mocked(extractReceiptFieldsSmart).mockResolvedValue(found)
    await readExpense(id)
    return getRecord(expenses, id)
  }
  await readAs({})
  expect(await readExpense(id)).toMatchObject({ kind: 'unknown' }) // "Taxi" alone fills in nothing.
  await readAs({
    vendor: sure('Tax1 H0lm'),
    amount: sure(1850),
    taxRate: sure(19),
    receiptNumber: sure('17'),
  })
  editExpense(id, { receiptNumber: 'R-17' })
  const taxLines = [
    { ratePercent: 19, netAmount: 5, taxAmount: 0.95 },
    { ratePercent: 7, netAmount: 11.73, taxAmount: 0.82 },
  ]
  const better = { vendor: sure('Taxi Holm'), amount: sure(18.5), receiptNumber: sure('77') }
  expect(await readAs({ ...better, taxRate: { ...sure(19), taxLines } })).toMatchObject({
    vendor: 'Taxi Holm',
    amountOriginal: 18.5,
    receiptNumber: 'R-17',
    taxAmountOriginal: 1.77,
    taxLines,
  })
  expect(await readAs({})).toMatchObject({ vendor: 'Taxi Holm', amountOriginal: 18.5 })
  // What was only read confirms nothing.
  const known = () => vi.mocked(extractReceiptFieldsSmart).mock.lastCall?.[1]?.knownVendors
  expect(known()).toEqual([])
  editExpense(id, { vendor: 'Taxi Holmes' })
  await readAs({})
  expect(known()).toEqual(['Taxi Holmes'])
})

it('takes the currency along where the same total was typed while the receipt was read', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
  const readWith = async (name: string, typed: Partial<Expense>) => {
    const [taken] = await takeReceipts([new File([`%PDF ${name}`], `${name}.pdf`)])
    const id = taken && 'expenseId' in taken ? taken.expenseId : ''
    editExpense(id, typed)
    vi.mocked(extractReceiptFieldsSmart).mockResolvedValue({ amount: sure(120), currency: sure('USD') })
    await readExpense(id)
    return getRecord(expenses, id)
  }
  const inEuros = { amountOriginal: 120, currencyOriginal: 'EUR', fxRate: 1, taxRate: 19 }
  const dollars = await readWith('same', inEuros)
  expect(dollars).toMatchObject({ amountOriginal: 120, currencyOriginal: 'USD', taxRate: 0 })
  expect([dollars?.fxRate, dollars?.amountEur]).toEqual([undefined, undefined])
  expect(await readWith('other', { ...inEuros, amountOriginal: 104 })).toMatchObject({
    amountOriginal: 104,
    currencyOriginal: 'EUR',
    taxRate: 19,
  })
  expect(await readWith('chosen', { currencyOriginal: 'CAD' })).toMatchObject({
    amountOriginal: 120,
    currencyOriginal: 'CAD',
  })
})

it('begins receipts in the money of the business, and takes another one that they name', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  replaceAppState({ ...createEmptyState(), preferences: { financials: { currency: 'CHF' } } })
  await loadRecords(expenses)
  const readAs = async (name: string, found: ReceiptFieldExtraction) => {
    const [taken] = await takeReceipts([new File([`%PDF ${name}`], `${name}.pdf`)])
    const id = taken && 'expenseId' in taken ? taken.expenseId : ''
    vi.mocked(extractReceiptFieldsSmart).mockResolvedValue({ amount: sure(45), ...found })
    await readExpense(id)
    const { currencyOriginal, amountEur } = getRecord(expenses, id) ?? {}
    return [currencyOriginal, amountEur]
  }
  expect(await readAs('train', {})).toEqual(['CHF', undefined])
  expect(await readAs('hotel', { currency: sure('EUR') })).toEqual(['EUR', 45])
  expect(await readAs('cab', { currency: sure('GBP') })).toEqual(['GBP', undefined])
})

it('takes what is still to be paid as a bill, unless somebody has said that it is none', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
  vi.mocked(extractReceiptFieldsSmart).mockResolvedValue({ amount: sure(214), dueDate: sure('2027-01-14') })
  const [taken] = await takeReceipts([new File(['%PDF hotel'], 'hotel.pdf')])
  const id = taken && 'expenseId' in taken ? taken.expenseId : ''
  await readExpense(id)
  expect(getRecord(expenses, id)).toMatchObject({ isVendorBill: true, dueDate: '2027-01-14' })
  editExpense(id, { isVendorBill: false })
  await readExpense(id)
  expect(getRecord(expenses, id)).toMatchObject({ isVendorBill: false })
})

it('takes the company whose receipt it is for no vendor, but the other one of the same person', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
  await beginCompanies()
  addCompany({ name: 'Nord Verleih', numbering: {} })
  const [taken] = await takeReceipts([new File(['%PDF taxi'], 'taxi.pdf')])
  await readExpense(taken && 'expenseId' in taken ? taken.expenseId : '')
  expect(vi.mocked(extractReceiptFieldsSmart).mock.lastCall?.[1]?.ownNames).toEqual(['Nord Verleih'])
})
