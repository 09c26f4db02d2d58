/*
 * Runs the company functions against the real record store: settings are written with patchProfile
 * and read back through getIssuer, seriesOf or the records themselves. Where a patch lands depends
 * on the moment: before beginCompanies it goes to the preferences, afterwards to the company whose
 * books are open. beginCompanies opens the first company's books, and addCompany those of the new
 * one, so the order of steps within a test matters. The later tests import price lists and work
 * out since when a business charges VAT.
 */
import { beforeEach, expect, it } from 'vitest'
import { isSmallOn, readVatChanges } from '@/data/companies'
import { createEmptyState } from '@/data/createEmptyState'
import { readProductsCsv } from '@/data/invoices'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { companies } from '@/data/records/companies'
import { type Invoice, invoices } from '@/data/records/invoices'
import { invoiceTemplates } from '@/data/records/invoiceTemplates'
import { preferences } from '@/data/records/preferences'
import { products } from '@/data/records/products'
import { syncEngineState } from '@/data/sync'
import {
  addRecord,
  getLoaded,
  getRecord,
  getRecords,
  getSingle,
  loadRecords,
  receivedRecords,
  updateRecord,
  updateSingle,
} from '../records'
import { replaceAppState } from '../state'
import {
  addCompany,
  addTemplate,
  backUpCompany,
  beginCompanies,
  chooseCompany,
  endCompanies,
  fillFirstCompany,
  followOldDetails,
  getCompanies,
  getIssuer,
  importProducts,
  isOfTaxpayer,
  patchProfile,
  seriesOf,
  setDefaultTemplate,
} from '.'
import { vatChangesAfter } from './vatChanges'

// The store is shared by the tests, so each begins with an empty state and with the invoices
// loaded again.
beforeEach(async () => {
  replaceAppState(createEmptyState())
  await loadRecords(invoices)
})

it('keeps two companies apart: names, numbers, settings and backups', async () => {
  patchProfile({
    preferences: { companyName: 'Vehling Kamera', invoiceTemplate: { invoiceNumberPrefix: 'RE' } },
    financials: { iban: 'DE02120300000000202051' },
  })
  // Written while there is one business, so it has no company until beginCompanies stamps it.
  const old = addRecord(invoices, { status: 'paid', invoiceNumber: 'RE-2026-0001' })
  expect([seriesOf(old), getIssuer(old).name]).toEqual([{ companyId: null, prefix: 'RE' }, 'Vehling Kamera'])

  await beginCompanies()
  const { defaultCompanyId } = getCompanies()
  expect(getRecord(invoices, old.id)?.companyId).toBe(defaultCompanyId)
  // The stamp does not begin a new series: invoices of the first company still count under null,
  // so their numbers go on from those written before.
  expect(seriesOf(old)).toEqual({ companyId: null, prefix: 'RE' })

  // Also opens the new company's books, which is why the next patch needs no id to reach it.
  const nord = addCompany({ name: 'Nord Verleih', numbering: { invoice: { prefix: 'NV' } } })
  patchProfile({ financials: { iban: 'DE89370400440532013000' } })
  const theirs = addRecord(invoices, { companyId: nord.id })
  // Without an argument the issuer is the company whose books are open; with an invoice it is the
  // one that the invoice names, whatever is open.
  expect([getIssuer(), getIssuer(theirs), getIssuer(old)].map(({ name, iban }) => [name, iban])).toEqual([
    ['Nord Verleih', 'DE89370400440532013000'],
    ['Nord Verleih', 'DE89370400440532013000'],
    ['Vehling Kamera', 'DE02120300000000202051'],
  ])
  expect(seriesOf(theirs)).toEqual({ companyId: nord.id, prefix: 'NV' })
  // A form that saves after somebody opened other books.
  chooseCompany(defaultCompanyId)
  patchProfile({ financials: { bic: 'LATE' } }, nord.id)
  expect([getIssuer(theirs).bic, getIssuer(old).bic]).toEqual(['LATE', null])

  // The company stands on the account alone. The backup has to find it for the payment through the
  // account, and for the link through the payment, so payments must be resolved before links.
  const pay = (accountId: string, companyId: string | null) => {
    addRecord(bankAccounts, { id: accountId, companyId } as never)
    addRecord(bankTransactions, { id: `payment to ${accountId}`, accountId } as never)
    addRecord(bankTransactionLinks, {
      id: `link of ${accountId}`,
      transactionId: `payment to ${accountId}`,
    } as never)
  }
  await Promise.all([bankTransactions, bankTransactionLinks].map(loadRecords))
  pay('old', null)
  pay('new', nord.id)
  // toMatchObject compares the length of arrays too, so this also proves that nothing of the old
  // account is in the file.
  expect((await backUpCompany(nord.id)).entities).toMatchObject({
    invoices: [{ id: theirs.id }],
    bankAccounts: [{ id: 'new' }],
    bankTransactions: [{ id: 'payment to new' }],
    bankTransactionLinks: [{ id: 'link of new' }],
  })
  // Two companies are left, and their details cannot go into one set of preferences.
  expect(endCompanies()).toBe(false)
})

it('lets nobody sign for a company that has not arrived yet', () => {
  // The id stays in the series, but without a prefix, and the name is empty: falling back to the
  // first company would put a wrong sender on the invoice.
  const stray: Invoice = { id: 'x', companyId: 'unknown' }
  expect([seriesOf(stray), getIssuer(stray).name]).toEqual([{ companyId: 'unknown' }, ''])
})

it('charges no VAT in a second business of somebody whose first one is small', async () => {
  await beginCompanies()
  const vatChanges = [{ day: '2026-01-01', wasSmallBusiness: false }]
  // Lands in the first company. The second is added without a legal form, so addCompany copies the
  // VAT status and its changes from there.
  patchProfile({ financials: { isKleinunternehmer: true, vatChanges } })
  addCompany({ name: 'Nord Verleih', numbering: {} })
  expect(getIssuer().vatStatus).toEqual({ isSmallBusiness: true, vatChanges })
})

it('counts the sales of all businesses together that somebody runs alone, and those of a GbR by themselves', async () => {
  await beginCompanies()
  const { defaultCompanyId: own } = getCompanies()
  const trade = addCompany({ name: 'Nord Verleih', numbering: {} }).id
  const gbr = addCompany({ name: 'Vehling & Holm', numbering: {} }).id
  // Goes to the company added last, as its books are open. The other two have no legal form and
  // therefore count as run by the same person.
  patchProfile({ financials: { legalForm: 'gbr' } })
  const countedWith = (companyId: string) =>
    [own, trade, gbr].filter((other) => isOfTaxpayer({ companyId })({ companyId: other }))
  expect([own, trade, gbr].map(countedWith)).toEqual([[own, trade], [own, trade], [gbr]])
  // What was written before there were several is the first one's.
  expect([trade, gbr].map((companyId) => isOfTaxpayer({ companyId })({}))).toEqual([true, false])
})

it('goes back to one business with all that it has said', async () => {
  // No detail of a company, so it has to outlast the way there and back untouched.
  updateSingle(preferences, { theme: 'dark' })
  const terms = { id: 'old', name: 'Terms 2025.pdf', type: 'application/pdf', size: 9, blobKey: 'old' }
  patchProfile({ preferences: { companyName: 'Vehling' }, financials: { defaultEmailAttachments: [terms] } })
  addRecord(invoices, { id: 'i' })
  await beginCompanies()
  expect(getIssuer().mailFiles).toEqual([terms])
  // An empty list says that the files were taken out, unlike an empty text, which would leave the
  // known value standing.
  patchProfile({ financials: { ustIdNr: 'DE1', defaultEmailAttachments: [] } })
  expect(endCompanies()).toBe(true)
  // Asks by the company that the invoice was stamped with, if it still names it: with one business
  // left, that one is the issuer.
  expect(getIssuer({ companyId: getRecord(invoices, 'i')?.companyId })).toMatchObject({
    name: 'Vehling',
    ustIdNr: 'DE1',
    mailFiles: [], // Nobody gets old terms again.
  })
  expect([getSingle(preferences).theme, getCompanies().isMultiCompanyEnabled]).toEqual(['dark', false])
  // Ending the companies removes the company's record, not its books.
  expect(getLoaded(invoices)).toHaveLength(1)
})

it('takes over what a device types into the old details that has yet to hear of the companies', async () => {
  patchProfile({
    preferences: { companyName: 'Vehling', impressum: { city: 'Kiel' } },
    financials: { iban: 'DE1' },
  })
  await beginCompanies()
  // Reaches the company alone: the preferences keep DE1, and the two now differ.
  patchProfile({ financials: { iban: 'DE2' } })
  const stop = followOldDetails()
  const before = getSingle(preferences)
  const after = {
    ...before,
    impressum: { city: 'Lübeck' },
    financials: { ...before.financials, iban: 'DE3', isKleinunternehmer: true },
  }
  // Plays a change that arrives from another device. The city was Kiel in both places, so Lübeck
  // is taken over. The IBAN went from DE1 to DE3 there, but the company has had DE2 since, and its
  // own value stands.
  receivedRecords.commit([{ key: preferences.key, id: '', before, after }])
  stop()
  expect(getIssuer()).toMatchObject({ city: 'Lübeck', iban: 'DE2', isSmallBusiness: true })
})

it('gives the first company the settings that older versions left behind, but none that it has by now', async () => {
  const quoteSettings = { numberPrefix: 'AN', myRate: { dayRate: 380 } }
  const datevConfig = { beraterNr: '1001' }
  patchProfile({ preferences: { quoteSettings, datevConfig, invoiceEmailDefaults: { signature: 'Mira' } } })
  await beginCompanies()
  const { defaultCompanyId } = getCompanies()
  // Brings the company into the state to be repaired: two fields are missing and one is there but
  // empty.
  updateRecord(companies, defaultCompanyId, ({ emailDefaults: _, preferencesOverflow: __, ...left }) => ({
    ...left,
    datevConfig: {},
  }))
  // Gives the company a signature of its own again, which the older one in the preferences must
  // not replace.
  patchProfile({ preferences: { invoiceEmailDefaults: { signature: 'M. Vehling' } } })
  await fillFirstCompany()
  const filled = getRecord(companies, defaultCompanyId)
  expect(filled).toMatchObject({
    emailDefaults: { signature: 'M. Vehling' },
    datevConfig,
    preferencesOverflow: { quoteSettings },
  })
  // A second run finds nothing to fill and must not write: toBe asks for the very same object.
  await fillFirstCompany()
  expect(getRecord(companies, defaultCompanyId)).toBe(filled)

  // Back in one business, what was taken out meanwhile stays out.
  const later = {
    quoteSettings: { ...quoteSettings, numberPrefix: '' },
    invoiceEmailDefaults: { signature: '' },
  }
  patchProfile({ preferences: later })
  expect(endCompanies()).toBe(true)
  const { quoteSettings: quotes, invoiceEmailDefaults: mails, datevConfig: datev } = getSingle(preferences)
  // These settings come back whole. Merged field by field, the emptied prefix would count as
  // unknown and AN would return from the preferences, as would the old signature.
  expect([quotes, mails, datev]).toEqual([later.quoteSettings, later.invoiceEmailDefaults, datevConfig])
})

it('writes no empty details over known ones, as an older version left them on a new device', async () => {
  patchProfile({ preferences: { companyName: 'Vehling' }, financials: { iban: 'DE1', bic: 'OLD' } })
  // Somebody is signed in whose data has not been downloaded, so beginCompanies refuses before it
  // writes anything.
  syncEngineState.currentUserUid = 'new here'
  await expect(beginCompanies()).rejects.toThrow('not on this device yet')
  syncEngineState.currentUserUid = null

  await beginCompanies()
  // The placeholder name and the empty IBAN say nothing, so the known ones survive the way back;
  // the new BIC does say something and replaces OLD.
  patchProfile({ preferences: { companyName: 'My Company' }, financials: { iban: '', bic: 'NEW' } })
  endCompanies()
  expect(getIssuer()).toMatchObject({ name: 'Vehling', iban: 'DE1', bic: 'NEW' })
})

it('keeps the standard texts beside the first own ones, until others become the default', () => {
  const defaults = () => getRecords(invoiceTemplates).map(({ name, isDefault }) => [name, isDefault])
  // The first own template brings the standard one into the list as a record, and that one stays
  // the default.
  addTemplate({ name: 'Short' })
  expect(defaults()).toEqual([
    ['Standard', true],
    ['Short', false],
  ])
  setDefaultTemplate(getRecords(invoiceTemplates).find(({ name }) => name === 'Short')?.id ?? '')
  expect(defaults()).toEqual([
    ['Standard', false],
    ['Short', true],
  ])
})

it('changes by a price list only what it has columns for', () => {
  const take = (text: string) => importProducts(readProductsCsv(text).products)
  take('nameDe;nameEn;sku;defaultUnit;defaultTaxRate;defaultDescription\nBuch;Book;B1;hour;7;With pictures')
  // Has no columns for unit, tax rate or English name, so the book keeps hour, 7 and Book and gets
  // just its price. The pen is new and takes the usual values.
  take('nameDe;sku;defaultUnitPrice\nBuch;B1;120\nStift;S1;2')
  // Without a number column the name finds the book. The description has a column, so its empty
  // cell clears the text.
  take('nameDe;defaultDescription\nBuch;')
  patchProfile({ financials: { defaultTaxRate: 20 } })
  take('nameDe\nKran')
  take('nameDe;defaultTaxRate\nDolly;')
  const [book, pen, crane, dolly] = getRecords(products)
  // Not every business is a German one.
  expect(crane).toMatchObject({ defaultTaxRate: 20 })
  // An empty tax cell is no rate of zero: a new product then gets the default of the business, as
  // if the column were missing.
  expect(dolly).toMatchObject({ defaultTaxRate: 20 })
  expect(book).toMatchObject({
    nameEn: 'Book',
    defaultUnit: 'hour',
    defaultUnitPrice: 120,
    defaultTaxRate: 7,
  })
  expect(book?.defaultDescription).toBe('')
  expect(pen).toMatchObject({ nameDe: 'Stift', defaultUnit: 'pcs', defaultTaxRate: 19 })
  expect(getRecords(products)).toHaveLength(4)
})

it.each([
  ['nameDe;defaultUnitPrice;Preis\nKran;1.200;1.200\nStift;2,5;', [1200, 2.5], ['Preis']],
  ['nameDe;defaultUnitPrice\nKran;1.200\nStift;2.55', [1.2, 2.55], []],
  ['nameDe,defaultUnitPrice\nKran,"1,200"\nKilometer,1.125', [1200, 1.125], []],
])('reads prices as the program wrote them that made the list %j', (text, prices, unread) => {
  // The same 1.200 means 1200 beside 2,5 and 1.2 beside 2.55, so a price can be read only with the
  // rest of its list. A column that is not known is reported, not dropped in silence.
  const list = readProductsCsv(text)
  expect(list.products.map(({ defaultUnitPrice }) => defaultUnitPrice)).toEqual(prices)
  expect(list.unread).toEqual(unread)
})

// Rows that fit a known product exactly go first, whatever their order; what is left is matched by
// name. So a lone Kran without a number clears K7, but next to a row Kran;K7 it becomes a second
// product.
it.each([
  ['their numbers, each to one of them', 'Kran;\n', 'Kran;K7\nKran;K9', ['K7', 'K9']],
  ['no number any more', 'Kran;K7\n', 'Kran;', ['']],
  ['what their own row says where another has the same name', 'Kran;K7\nKran;', 'Kran;\nKran;K7', ['K7', '']],
  ['nothing where the same name is another product', 'Kran;K7', 'Kran;K7\nKran;', ['K7', '']],
])('gives known products by a price list %s', (_, before, list, numbers) => {
  const take = (rows: string) => importProducts(readProductsCsv(`nameDe;sku\n${rows}`).products)
  take(before)
  take(list)
  expect(getRecords(products).map(({ sku }) => sku)).toEqual(numbers)
})

it.each([
  ['of its own', { taxTreatment: 'kleinunternehmer' }],
  ['from another program', { taxTreatment: 'standard' }],
] as const)(
  'knows from invoices %s whether a business has begun to charge VAT, or said so by mistake',
  async (_, untaxed) => {
    // The state before the switch is pressed. Without invoices there is no past to keep, so no
    // change is noted.
    const small = { isSmallBusiness: true, vatChanges: [] }
    expect(await vatChangesAfter(small)).toEqual([])
    const issued = { status: 'paid' as const, invoiceDate: '2020-12-18', total: 500 }
    addRecord(invoices, { ...issued, ...untaxed })
    const since = await vatChangesAfter(small)
    // Taken from the clock, as the change is dated to the first day of the running year. The
    // invoice of 2020 lies before it and stays one of a small business.
    const day = `${new Date().getFullYear()}-01-01`
    expect(since).toEqual([{ day, wasSmallBusiness: true }])
    // Nobody was billed VAT since then: the switch was pressed by mistake.
    expect(await vatChangesAfter({ isSmallBusiness: false, vatChanges: since })).toEqual([])
    // An older version takes back the switch alone. The past stays as it was, and the day is known when it is pressed again.
    const taken = { isSmallBusiness: true, vatChanges: since }
    expect(isSmallOn(taken, '2020-12-18')).toBe(true)
    expect(readVatChanges(taken).since).toBe('')
    // Pressing the switch again finds the change that is already noted and adds no second one.
    expect(await vatChangesAfter(taken)).toEqual(since)
  },
)
