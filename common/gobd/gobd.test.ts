/*
 * Runs small hand-made records through buildGobdFiles and compares the files with literal text.
 * Cases about a single record go through rowOf, which keys the cells of one row by column name;
 * cases about several rows or files take the text apart themselves. Cells are compared as written:
 * text in quotes, amounts with a decimal comma, days bare, and nothing where a value is lacking.
 */
import { expect, it } from 'vitest'
import { buildGobdFiles, checksumOf } from './archive'

it('writes the records of a period as tables, and names what it can not read', async () => {
  const entry = { id: 'a', description: 'Müller "Licht"; GmbH', journalNo: 1, date: '2025-12-31' }
  const legs = [
    { accountNumber: '5900', side: 'soll', amount: 1234.5 },
    { accountNumber: '3300', side: 'haben', amount: 1234.5 },
  ]
  const files = new Map(
    buildGobdFiles({
      name: 'Licht & \u0001Ton',
      period: { from: '2025-01-01', to: '2025-12-31' },
      records: {
        journalEntries: [
          { ...entry, legs },
          { ...entry, legs, date: '2026-01-01' },
        ],
      },
    }).map(({ name, text }) => [name, text]),
  )
  // Tables stand first, which rowOf relies on. Kinds of record that were not passed get no file
  // and are named in FEHLT.txt by their titles.
  expect([...files.keys()]).toEqual(['journal.csv', 'index.xml', 'FEHLT.txt'])
  // Two legs make two rows that repeat their entry. The copy dated 2026-01-01 lies a day after the
  // period and is left out. The last empty string comes from the line break that ends the file.
  expect(files.get('journal.csv')?.split('\r\n').slice(1)).toEqual([
    '"1";"a";2025-12-31;;"5900";"soll";1234,5;;"Müller ""Licht""; GmbH";;;;',
    '"1";"a";2025-12-31;;"3300";"haben";1234,5;;"Müller ""Licht""; GmbH";;;;',
    '',
  ])
  // XML 1.0 has no form for the control character U+0001, not even an escaped one, so it has to
  // go, while the ampersand is escaped.
  expect(files.get('index.xml')).toContain('<Name>Licht &amp; Ton</Name>')
  expect(files.get('FEHLT.txt')).toContain('Ausgangsrechnungen')
  expect(await checksumOf('empty.txt', new Uint8Array())).toBe(
    'e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855  empty.txt\n',
  )
})

/** The first row of the first table, by the names of its columns. */
function rowOf(records: Parameters<typeof buildGobdFiles>[0]['records']) {
  const period = { from: '2025-01-01', to: '2025-12-31' }
  const [table] = buildGobdFiles({ name: 'Ton', period, records })
  // This splits at every semicolon, also within quotes, so records given to rowOf must hold none
  // in their texts, or later cells shift against their names.
  const [names = [], cells = []] = (table?.text ?? '').split('\r\n').map((row) => row.split(';'))
  return Object.fromEntries(names.map((name, place) => [name, cells[place]]))
}

// 23:30 UTC on 2 March is already 3 March in Germany, yet day and time both stay in UTC. Exactly
// midnight marks an entry known by its day alone.
it.each([
  ['2025-03-02T23:30:12.345Z', '"23:30:12"'],
  ['2025-03-02T00:00:00.000Z', ''],
])('says at which time an entry was made, where that is known: %s', (createdAt, time) => {
  // The journal has a row for each leg, so without this one there would be none to read.
  const entry = { id: 'a', date: '2025-03-01', createdAt, createdBy: 'Mira', legs: [{ side: 'soll' }] }
  expect(rowOf({ journalEntries: [entry] })).toMatchObject({
    Erfasst_am: '2025-03-02',
    Erfasst_um_UTC: time,
    Erfasst_von: '"Mira"',
  })
})

it('has a journal in the order of its numbers', () => {
  const entry = (journalNo: number, date: string) => ({ journalNo, date, legs: [{ side: 'soll' }] })
  // Sorted as text, 10 and 11 would precede 9, so the numbers must be compared as numbers.
  const journalEntries = [entry(10, '2025-03-01'), entry(11, '2025-03-02'), entry(9, '2025-03-01')]
  const [table] = buildGobdFiles({
    name: 'Ton',
    period: { from: '2025-01-01', to: '2025-12-31' },
    records: { journalEntries },
  })
  expect(table?.text.match(/^"\d+"/gm)).toEqual(['"9"', '"10"', '"11"'])
})

it('says whom a meal was for, and calls no VAT deductible that may not be', () => {
  const bewirtung = { occasion: 'Prep', place: 'Kiel', attendees: 'Mia, Jo', tip: 5, isSigned: true }
  // With no status the receipt counts as a draft, and with no currencyOriginal as one in euros, so
  // the tip stays 5.
  const meal = { id: 'a', occurredAt: '2025-03-01', amountEur: 76.5, taxAmountEur: 11.42, bewirtung }
  expect(rowOf({ expenses: [meal] })).toMatchObject({
    Status: '"Entwurf"',
    Umsatzsteuer_EUR: '11,42',
    Bewirtung_Anlass: '"Prep"',
    Bewirtung_Personen: '"Mia, Jo"',
    Trinkgeld_EUR: '5',
    Bewirtung_unterschrieben: '"ja"',
  })
})

it('names the restaurant as the place of a meal where nobody typed another one, and its tip in euros', () => {
  const abroad = { vendor: 'Beau Rivage', currencyOriginal: 'CHF', fxRate: 1.05, amountEur: 126 }
  // The tip is in francs and becomes 20 * 1.05 = 21, while amountEur is in euros already. The
  // empty place gives way to the vendor.
  const meal = { id: 'a', occurredAt: '2025-03-01', ...abroad, bewirtung: { place: '', tip: 20 } }
  expect(rowOf({ expenses: [meal] })).toMatchObject({
    Bewirtung_Ort: '"Beau Rivage"',
    Trinkgeld_EUR: '21',
    Bewirtung_unterschrieben: '"nein"',
  })
  // Without bewirtung the cell must be empty: "nein" would claim a meal that lacks its signature.
  const { bewirtung: _, ...fuel } = meal
  expect(rowOf({ expenses: [fuel] })).toMatchObject({ Bewirtung_Ort: '', Bewirtung_unterschrieben: '' })
})

it('says at which exchange rate an invoice stands in the journal, and what was taken off its lines', () => {
  const invoice = { id: 'a', invoiceDate: '2025-03-01', total: 1190, currency: 'CHF', fxRate: 1.0642 }
  const globalDiscount = { type: 'percent', value: 10 }
  expect(rowOf({ invoices: [{ ...invoice, globalDiscount }] })).toMatchObject({
    Brutto: '1190',
    Waehrung: '"CHF"',
    Wechselkurs_in_EUR: '1,0642',
    Rabatt: '10',
    Rabatt_in: '"%"',
  })
})

it('says in words whether a return has arrived, whether cash came or went, and why there is no VAT', () => {
  expect(rowOf({ taxFilings: [{ id: 'a', status: 'refused' }] }).Status).toBe('"abgelehnt"')
  const entry = { id: 'a', entryDate: '2025-03-01', direction: 'in', type: 'deposit' }
  expect(rowOf({ cashBookEntries: [entry] })).toMatchObject({
    Richtung: '"Einnahme"',
    Art: '"Privateinlage"',
  })
  const invoice = { id: 'a', invoiceDate: '2025-03-01', taxTreatment: 'reverse_charge' }
  const abroad = { ...invoice, intraCommunityKind: 'goods', customerSnapshot: { countryCode: 'AT' } }
  expect(rowOf({ invoices: [abroad] }).Steuerliche_Behandlung).toContain('innergemeinschaftliche Lieferung')
})

it('names no VAT rate of lines whose invoice charges none', () => {
  const lineItems = [{ description: 'Gaffer', taxRate: 19 }]
  const invoice = { id: 'a', invoiceDate: '2025-03-01', lineItems }
  // An invoice without taxTreatment counts as standard and keeps the 19 of its line; the other one
  // turns the same 19 into 0.
  const records = { invoices: [invoice, { ...invoice, taxTreatment: 'kleinunternehmer' }] }
  const period = { from: '2025-01-01', to: '2025-12-31' }
  const files = buildGobdFiles({ name: 'Ton', period, records })
  const { text = '' } = files.find(({ name }) => name === 'rechnungspositionen.csv') ?? {}
  const [names, ...rows] = text
    .trim()
    .split('\r\n')
    .map((row) => row.split(';'))
  expect(rows.map((row) => row[names?.indexOf('Steuersatz') ?? 0])).toEqual(['19', '0'])
})

it('says which till an entry belongs to, what was in it at first, and which invoice a credit note corrects', () => {
  const till = { id: 't', name: 'Studio', openingBalance: 150.5, openingBalanceDate: '2024-12-31' }
  // Tills have no day to filter by, so one opened before the period is still there.
  expect(rowOf({ cashRegisters: [till] })).toEqual({
    Id: '"t"',
    Name: '"Studio"',
    Anfangsbestand: '150,5',
    Anfangsbestand_am: '2024-12-31',
  })
  const note = { id: 'n', invoiceDate: '2025-03-01', isCreditNote: true, creditsInvoiceId: 'i' }
  expect(rowOf({ invoices: [note] }).Korrigiert).toBe('"i"')
})

it('names each account that the journal uses, and says what a line was in words', () => {
  const legs = [
    { accountNumber: '1200', side: 'soll', amount: 5 },
    { accountNumber: '4999', side: 'haben', amount: 5 },
    { accountNumber: '6330', side: 'soll', amount: 5 },
  ]
  const lineItems = [
    { description: 'Kamera', unit: 'day', lineDiscountType: 'percent', lineDiscountValue: 10 },
  ]
  const files = buildGobdFiles({
    name: 'Ton',
    period: { from: '2025-01-01', to: '2025-12-31' },
    records: {
      chartOfAccounts: [{ number: '4999', name: 'Eigenes' }],
      expenseCategories: [{ id: 'c', code: '6330', nameDe: 'Reinigung' }],
      journalEntries: [{ id: 'a', date: '2025-03-01', legs }],
      invoices: [{ id: 'i', invoiceDate: '2025-03-01', status: 'partially_paid', lineItems }],
    },
  })
  const textOf = (name: string) => files.find((file) => file.name === name)?.text
  // 4999 takes its name from the chart passed in and 6330 from its category; no record names 1200.
  // The s flag lets .* cross rows, so their order counts too.
  expect(textOf('konten.csv')).toMatch(
    /"4999";"Eigenes".*"1200";"Forderungen aus[^;]*;"aktiv".*"6330";"Reinigung";"aufwand"/s,
  )
  expect(textOf('rechnungen.csv')).toContain('"teilweise bezahlt"')
  expect(textOf('rechnungspositionen.csv')).toContain('"Tag";10;"%";"i"')
})

it.each([
  [{ code: '6822', nameDe: 'Bewirtung' }, '"6640"', '"Bewirtung"'],
  [{ code: '6333', nameEn: 'Props' }, '"6333"', '"Props"'],
])(
  'names a kind of expense, and the account on which the journal has it: %j',
  (category, Konto, Bezeichnung) => {
    // accountOf moves code 6822 to account 6640 and leaves 6333 as it is. Without a German name
    // the English one is used.
    expect(rowOf({ expenseCategories: [{ id: 'c', ...category }] })).toMatchObject({ Konto, Bezeichnung })
  },
)
