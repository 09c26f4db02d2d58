/*
 * Tests the company modules through their common index: merging scoped lists, moving from one
 * business to several, reading and patching settings, and the defaults that papers start with.
 * Most cases are pure calls with plain objects. Where two ways of storing a setting exist, the
 * tests send the same data down both and expect the same reading.
 */
import { expect, it, vi } from 'vitest'
import type { Company } from '@/data/records/companies'
import {
  buildAccountingProfile,
  buildCompanyBackup,
  currencyAfterMove,
  extractBic,
  extractIban,
  issuerOf,
  mergeScopedList,
  missingOfIssuer,
  normalizeProfileFinancials,
  patchCompany,
  patchElsterIdentity,
  patchPreferences,
  persistMcaActivation,
  planMcaActivation,
  preferencesOfCompany,
  removeInvoiceTemplate,
  renderImpressumText,
} from '.'

const nowIso = '2026-02-19T08:00:00.000Z'
const person = {
  displayName: 'Mira Vehling',
  street: 'Lindenhof',
  houseNumber: '3',
  postalCode: '24103',
  city: 'Kiel',
}

it('writes an edited list back without touching what belongs to others, or came meanwhile', () => {
  // With a as both the active and the default company, the row without a companyId belongs to a,
  // just like the last two.
  const full = [
    { id: 'old', name: 'ours' }, // from before there were companies
    { id: 'theirs', companyId: 'b', name: 'theirs' },
    { id: 'gone', companyId: 'a', name: 'ours' },
    { id: 'arrived', companyId: 'a', name: 'ours' },
  ]
  // The edit adds a row, tries to change one of company b, renames one, and leaves out both gone
  // and arrived.
  const edited = [
    { id: 'new', name: 'new' },
    { id: 'theirs', name: 'stolen' },
    { id: 'old', name: 'changed' },
  ]
  const scope = { activeCompanyId: 'a', defaultCompanyId: 'a' }
  // The set holds the ids that the editor knew. The row gone is in it and missing from the edit,
  // so it was deleted; arrived is not in it, so it stays. Known rows keep their places, and the
  // new one goes to the end with the id of the active company.
  expect(mergeScopedList(full, edited, scope, new Set(['old', 'gone']))).toEqual([
    { id: 'old', name: 'changed' },
    full[1],
    full[3],
    { id: 'new', name: 'new', companyId: 'a' },
  ])
  // Without an active company there is nothing to merge, and the edited list itself comes back.
  expect(mergeScopedList(full, edited, { activeCompanyId: null })).toBe(edited)
})

it('takes what the one business has said of itself over into the first company, and back', async () => {
  const preferences = {
    companyName: 'Vehling Kamera',
    impressum: { street: 'Lindenhof 3', postalCode: '24103', city: 'Kiel' },
    financials: {
      steuernummer: '20/418/07263',
      iban: 'DE02',
      isKleinunternehmer: true,
      dunningStageNames: ['x'],
    },
    invoiceTemplate: { invoiceNumberPrefix: 'RE' },
    branding: { logo: 'data:' },
    invoiceEmailDefaults: { signature: 'Mira Vehling' },
    datevConfig: { beraterNr: '1001', mandantNr: '7' },
    quoteSettings: { numberPrefix: 'AN', myRate: { dayRate: 380 } },
  }
  const given = { uid: 'u1', preferences, nowIso, accountingEntitiesByType: { invoices: [{ id: 'i' }] } }
  const { defaultCompany, defaultCompanyId, stampedEntities } = planMcaActivation(given)
  // The flag isKleinunternehmer in the financials has become the vatStatus of the company.
  expect(defaultCompany).toMatchObject({ name: 'Vehling Kamera', vatStatus: 'kleinunternehmer' })
  expect(stampedEntities).toEqual({ invoices: [{ id: 'i', companyId: defaultCompanyId }] })
  // With the same person behind both, an issuer read from the new company must equal the one read
  // from the old preferences, or papers would change their sender on activation.
  const sources = { companyId: null, person }
  expect(issuerOf({ ...sources, preferences: preferencesOfCompany(defaultCompany) })).toEqual(
    issuerOf({ ...sources, preferences }),
  )
  const { quoteSettings, datevConfig } = preferences
  expect(preferencesOfCompany(defaultCompany)).toMatchObject({ quoteSettings, datevConfig })
  expect(() => planMcaActivation({ ...given, uid: '' })).toThrow('planMcaActivation: uid is required')

  const setInvoices = vi.fn()
  const onError = vi.fn()
  const drainOutbox = () => Promise.reject(new Error('offline'))
  // The rejected drain is reported once and gives drained: false, yet the invoices are written. No
  // backfill is passed, so its count is null without a second report.
  expect(
    await persistMcaActivation({ stampedEntities, commerce: { setInvoices }, drainOutbox, onError }),
  ).toEqual({ persistedTypes: ['invoices'], drained: false, backfilledCount: null })
  expect([setInvoices, onError].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})

it('gives back what was set, in a company as in the preferences', () => {
  // The patch sets, clears and converts: widnr is emptied with null, and the liability arrives as
  // text, as from an input field.
  const patch = {
    preferences: {
      companyName: 'Nord',
      useCustomPdfLayouts: true,
      invoiceTemplate: { invoiceNumberPrefix: 'N' },
    },
    financials: { ustIdNr: 'DE1', defaultTaxRate: 7, dunningStageNames: ['a'], legalForm: 'ug' },
    elster: { widnr: null, priorYearVatLiability: '12.5' },
  } as const
  // Holds a widnr that the patch clears and a certKey that it doesn't mention, which has to
  // survive.
  const company: Company = { id: 'c', elsterIdentity: { widnr: 'old', certKey: 'k' } }
  // The legal form sits outside the financials here, and 'gbr' must still lose against the patched
  // 'ug'.
  const old = { elster: { widnr: 'old', certKey: 'k' }, legalForm: 'gbr' }
  // One patch takes two roads, onto a company that is then read as preferences and onto the
  // preferences directly.
  for (const preferences of [
    preferencesOfCompany(patchCompany(company, patch)),
    patchPreferences(old, patch),
  ]) {
    // The text '12.5' reads back as the number 12.5, the legal form 'ug' leads to 'bilanz', and
    // the cleared widnr stays null instead of falling back to 'old'.
    expect(buildAccountingProfile(null, preferences)).toMatchObject({
      ...patch.preferences,
      legalForm: 'ug',
      gewinnermittlungsart: 'bilanz',
      financials: { ustIdNr: 'DE1', defaultTaxRate: 7, dunningStageNames: ['a'] },
      elster: { widnr: null, certKey: 'k', priorYearVatLiability: 12.5 },
    })
  }
  // Null clears a field, while a field that the patch leaves out keeps its value.
  expect(patchElsterIdentity({ elsterIdentity: { widnr: 'x', certKey: 'k' } }, { widnr: null })).toEqual({
    widnr: null,
    certKey: 'k',
  })
})

// A lone taxId goes to the field that its form fits: 'DE123456789' to ustIdNr, '20/418/07263' to
// steuernummer. A rate of 0 and a false are choices and must not give way to defaults, while null
// does. Unknown keys such as own are kept.
it.each([
  [
    { steuernummer: '1', taxId: 'DE2' },
    { steuernummer: '1', ustIdNr: null },
  ],
  [{ taxId: 'DE123456789' }, { steuernummer: null, ustIdNr: 'DE123456789' }],
  [{ taxId: '20/418/07263' }, { steuernummer: '20/418/07263', ustIdNr: null }],
  [
    { defaultTaxRate: 0, showEpcQrOnInvoices: false },
    { defaultTaxRate: 0, showEpcQrOnInvoices: false },
  ],
  [
    { defaultTaxRate: null, dunningStageFees: 'x', own: 1 },
    { defaultTaxRate: 19, currency: 'EUR', own: 1 },
  ],
])('fills in what %j leaves out', (stored, expected) => {
  const financials = normalizeProfileFinancials(stored)
  expect(financials).toMatchObject(expected)
  // Holds in each case, even where the stored fees are the text 'x' and no list at all.
  expect(financials.dunningStageFees).toHaveLength(4)
})

it('says who writes a paper, and what is missing before the first one', () => {
  // With empty preferences everything comes from the person, whose street and house number are
  // joined into one line.
  const mira = issuerOf({ companyId: null, preferences: {}, person })
  expect(mira).toMatchObject({ name: 'Mira Vehling', street: 'Lindenhof 3', countryCode: 'DE', taxRate: 19 })
  expect(missingOfIssuer(mira)).toEqual(['taxNumber'])
  const preferences = {
    companyName: 'Nord GmbH',
    impressum: { city: 'Kiel' },
    financials: { ustIdNr: 'DE1' },
  }
  // Not half an address of the business and half of the person.
  const nord = issuerOf({ companyId: null, preferences, person })
  // The street stays empty instead of becoming the person's 'Lindenhof 3'. The ustIdNr is enough
  // as a tax number, so the address alone is missing, and until it is complete the legal text is
  // empty.
  expect([nord.street, missingOfIssuer(nord), renderImpressumText(nord, 'de')]).toEqual(['', ['address'], ''])
  const whole = { ...nord, street: 'Kai 1', postalCode: '24103', registerNumber: 'HRB 7' }
  expect(renderImpressumText(whole, 'de')).toBe('Nord GmbH · Kai 1, 24103 Kiel · HRB 7 · USt-IdNr. DE1')
})

// The country gives the rate where none is set, as 20 for AT. A stored rate of 10 goes before it,
// and a Kleinunternehmer gets 0.
it.each([
  ['AT', {}, 20],
  ['CH', {}, 8.1],
  ['AT', { defaultTaxRate: 10 }, 10],
  ['AT', { isKleinunternehmer: true }, 0],
])('begins lines of a business in %s that has set %j with %s % VAT', (countryCode, financials, rate) => {
  const impressum = { city: 'Wien', countryCode }
  expect(issuerOf({ companyId: null, preferences: { impressum, financials }, person }).taxRate).toBe(rate)
})

it('always leaves one default template', () => {
  const template = (id: string, more = {}) => ({ id, name: id, isDefault: false, updatedAt: 'b', ...more })
  // Once a is gone, b and c are equally recent and d is older; b takes over as the default.
  const all = [
    template('a', { isDefault: true }),
    template('b'),
    template('c'),
    template('d', { updatedAt: 'a' }),
  ]
  expect(removeInvoiceTemplate(all, 'a').map(({ id, isDefault }) => [id, isDefault])).toEqual([
    ['b', true],
    ['c', false],
    ['d', false],
  ])
  // An unknown id changes nothing, and the same array comes back.
  expect(removeInvoiceTemplate(all, 'x')).toBe(all)
  // Removing the last template makes a fresh one, which takes its owner from the options.
  expect(removeInvoiceTemplate([template('a')], 'a', { ownerUid: 'u' })).toMatchObject([
    { name: 'Standard', isDefault: true, ownerUid: 'u' },
  ])
})

it('backs up one company alone', () => {
  // Records without a companyId count for the default company a, and the null entry must be passed
  // over.
  const entitiesByType = {
    invoices: [{ id: '1' }, { id: '2', companyId: 'b' }, null],
    expenses: [{ id: '3', companyId: 'b' }],
    projects: [{ id: '4' }],
  }
  const backUp = (id: string) =>
    buildCompanyBackup({ company: { id }, entitiesByType, defaultCompanyId: 'a' })
  // The total is 1 although the project has no companyId either: projects are not part of the
  // backup.
  expect(backUp('a')).toMatchObject({ entities: { invoices: [{ id: '1' }] }, summary: { totalRecords: 1 } })
  expect(backUp('b').summary).toEqual({ companyId: 'b', totalRecords: 2, types: ['invoices', 'expenses'] })
  // Types without a record of the company are left out, so a company that owns nothing gets an
  // empty object.
  expect(backUp('c')).toMatchObject({ entities: {}, summary: { companyId: 'c', totalRecords: 0, types: [] } })
})

const account = 'DE59210999000004190726'

// In the first text the run after IBAN goes on into the BIC, and the German length of 22 cuts it
// off. 'DE59 2109' is too short for that length and gives nothing. No length is known for XX, so
// the general form decides: two letters, two digits and 11 to 30 more characters.
it.each([
  ['IBAN: DE59 2109 9900 0004 1907 26 BIC FOERDE21XXX', account, 'FOERDE21XXX'],
  ['Förde Bank\r\niban DE59-2109-9900-0004-1907-26\r\nSWIFT: foerde21', account, 'FOERDE21'],
  ['Konto de59 2109 9900 0004 1907 26, FOERDE21', account, 'FOERDE21'],
  ['IBAN: DE59 2109', '', ''],
  ['IBAN XX12 3456 7890 1234', 'XX12345678901234', ''],
  ['Konto 1907 26', '', ''],
])('finds the account in "%s"', (text, iban, bic) => {
  expect([extractIban(text), extractBic(text)]).toEqual([iban, bic])
})

it.each([
  ['DE', { language: 'de', taxRate: 19 }, ['taxNumber']],
  ['AT', { language: 'de', taxRate: 20 }, ['taxNumber']],
  ['GB', { language: 'en', taxRate: 20 }, ['taxNumber']],
  ['ES', { language: 'en', taxRate: 21 }, ['taxNumber']],
  // Nobody here knows its rates: German ones would be as wrong as any.
  ['TR', { language: 'en', taxRate: 0 }, []],
  ['US', { language: 'en', taxRate: 0 }, []],
])('begins papers from %s as they are usual there', (countryCode, usual, missing) => {
  const impressum = { street: '12 Mill Lane', postalCode: '90039', city: 'Elm', countryCode }
  const issuerWith = (financials: object) =>
    issuerOf({ companyId: null, person, preferences: { impressum, financials } as never })
  expect(issuerWith({})).toMatchObject(usual)
  expect(missingOfIssuer(issuerWith({}))).toEqual(missing)
  // An account number is passed on for GB and US alone; for the other countries here it comes out
  // as null although it is stored.
  const hasNumbers = ['GB', 'US'].includes(countryCode)
  expect(issuerWith({ accountNumber: '4410' }).accountNumber).toBe(hasNumbers ? '4410' : null)
  // What the business has chosen goes before what is usual in its country, in every row.
  const chosen = { documentLanguage: 'de', defaultTaxRate: 7 }
  expect(issuerWith(chosen)).toMatchObject({ language: 'de', taxRate: 7 })
})

// The currency follows the move only if it was the usual one of the old country. CHF is not that
// of DE, so somebody chose it and it stays, as does EUR in the US.
it.each([
  ['EUR', 'DE', 'US', 'USD'],
  ['USD', 'US', 'ES', 'EUR'],
  ['CHF', 'DE', 'US', 'CHF'],
  ['EUR', 'US', 'US', 'EUR'],
])('writes papers in %s that moves from %s to %s in %s', (currency, from, to, expected) => {
  expect(currencyAfterMove(currency, from, to)).toBe(expected)
})
