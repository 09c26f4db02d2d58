import { accountOf } from '../accounting/accountOf'
import { germanCashTypes } from '../accounting/germanCashTypes'
import { roundMoney } from '../money'
import { exemptionNote } from '../sales/exemptionNote'

/** A record as it was stored: nobody knows which version wrote it. */
export type StoredRecord = Readonly<Record<string, unknown>>

type ColumnKind = 'text' | 'amount' | 'date'

export interface GobdColumn {
  name: string
  kind: ColumnKind
  read: (row: StoredRecord) => unknown
}

export interface GobdTable {
  /** The kind of record, as sync names it. */
  type: string
  file: string
  title: string
  /** The field whose day decides to which period a record belongs; without one it belongs to all. */
  day?: string
  /** The field with the number by which records of one day follow each other. */
  number?: string
  /** Makes several rows of one record, such as the legs of an entry. */
  rowsOf?: (record: StoredRecord) => readonly StoredRecord[]
  columns: readonly GobdColumn[]
}

const isRecord = (value: unknown): value is StoredRecord => typeof value === 'object' && value !== null

/** Follows a path such as "customerSnapshot.name" into a record. */
const valueAt = (record: StoredRecord, path: string): unknown =>
  path.split('.').reduce<unknown>((value, name) => (isRecord(value) ? value[name] : undefined), record)

const columnsOf = (kind: ColumnKind, fields: Readonly<Record<string, string>>): GobdColumn[] =>
  Object.entries(fields).map(([name, path]) => ({ name, kind, read: (row) => valueAt(row, path) }))

/** What a stored word means, for readers who know no program. Others stay as they are. */
const inWords = (name: string, words: Readonly<Record<string, string>>, path = name): GobdColumn => ({
  name,
  kind: 'text',
  read(row) {
    const value = valueAt(row, path)
    return typeof value === 'string' && Object.hasOwn(words, value) ? words[value] : value
  },
})

const statuses = {
  draft: 'Entwurf',
  pending: 'wartet auf Nummer',
  finalized: 'fertiggestellt',
  sent: 'versendet',
  overdue: 'überfällig',
  partially_paid: 'teilweise bezahlt',
  paid: 'bezahlt',
  cancelled: 'storniert',
  final: 'fertiggestellt',
  submitted: 'eingereicht',
  approved: 'genehmigt',
  rejected: 'abgelehnt',
  reimbursed: 'erstattet',
  deleted: 'gelöscht',
}

const discountUnit = (path: string) => inWords('Rabatt_in', { percent: '%', absolute: 'Betrag' }, path)

/** As the paper itself says it. */
const taxTreatment: GobdColumn = {
  name: 'Steuerliche_Behandlung',
  kind: 'text',
  read(invoice) {
    const { taxTreatment, intraCommunityKind } = invoice as Partial<Record<string, string>>
    const buyerCountry = valueAt(invoice, 'customerSnapshot.countryCode') as string | undefined
    const note = exemptionNote({ taxTreatment, intraCommunityKind, buyerCountry }, 'de')
    return note ?? (taxTreatment === 'standard' ? 'Regelbesteuerung' : taxTreatment)
  },
}

/** Lines may have a rate that their invoice doesn't charge, as those of small businesses. */
const chargedRate: GobdColumn = {
  name: 'Steuersatz',
  kind: 'amount',
  read: (line) => {
    const treatment = valueAt(line, 'record.taxTreatment') ?? 'standard'
    return treatment === 'standard' ? line.taxRate : 0
  },
}

/** What the receipt of a business meal says beside its sums. Other receipts leave it empty. */
const ofMeal = (
  name: string,
  kind: ColumnKind,
  read: (meal: StoredRecord, expense: StoredRecord) => unknown,
): GobdColumn => ({
  name,
  kind,
  read: (expense) => (isRecord(expense.bewirtung) ? read(expense.bewirtung, expense) : null),
})

/** A tip is noted in the currency of its receipt, and stands beside sums in euros. */
function tipInEuros({ tip }: StoredRecord, { currencyOriginal = 'EUR', fxRate }: StoredRecord) {
  const rate = currencyOriginal === 'EUR' ? 1 : fxRate
  return typeof tip === 'number' && typeof rate === 'number' ? roundMoney(tip * rate) : null
}

/** The hour on the day of "Erfasst_am". Entries that are known by their day alone stand at midnight, and have none. */
const timeOfEntry: GobdColumn = {
  name: 'Erfasst_um_UTC',
  kind: 'text',
  read(leg) {
    const [, time] = String(valueAt(leg, 'record.createdAt') ?? '').split('T')
    return time === '00:00:00.000Z' ? null : time?.slice(0, 8)
  },
}

const id = columnsOf('text', { Id: 'id' })
const text = (fields: Record<string, string>) => columnsOf('text', fields)
const amount = (fields: Record<string, string>) => columnsOf('amount', fields)
const date = (fields: Record<string, string>) => columnsOf('date', fields)

const listIn =
  (field: string) =>
  (record: StoredRecord): StoredRecord[] => {
    const list = record[field]
    return Array.isArray(list) ? list.filter(isRecord).map((row) => ({ ...row, record })) : []
  }

/** All that an auditor may ask for, in the order in which it is read. */
export const gobdTables: readonly GobdTable[] = [
  {
    type: 'invoices',
    file: 'rechnungen.csv',
    title: 'Ausgangsrechnungen',
    day: 'invoiceDate',
    number: 'invoiceNumber',
    columns: [
      ...id,
      ...text({ Rechnungsnummer: 'invoiceNumber' }),
      inWords('Status', statuses, 'status'),
      ...date({ Rechnungsdatum: 'invoiceDate', Leistungsbeginn: 'leistungsdatumStart' }),
      ...text({ Kunde: 'customerSnapshot.name', Kunden_USt_Id: 'customerSnapshot.ustIdNr' }),
      ...amount({ Netto: 'subtotal', Umsatzsteuer: 'taxAmount', Brutto: 'total' }),
      ...text({ Waehrung: 'currency' }),
      taxTreatment,
      ...text({ Storniert: 'cancelsInvoiceId', Korrigiert: 'creditsInvoiceId' }),
      ...date({ Bezahlt_am: 'paidAt' }),
      // Amounts in the journal are euros.
      ...amount({ Wechselkurs_in_EUR: 'fxRate', Rabatt: 'globalDiscount.value' }),
      discountUnit('globalDiscount.type'),
    ],
  },
  {
    type: 'invoices',
    file: 'rechnungspositionen.csv',
    title: 'Positionen der Rechnungen',
    day: 'invoiceDate',
    number: 'invoiceNumber',
    rowsOf: listIn('lineItems'),
    columns: [
      ...text({ Rechnungsnummer: 'record.invoiceNumber', Position: 'position', Beschreibung: 'description' }),
      ...amount({ Menge: 'quantity', Einzelpreis: 'unitPrice' }),
      chargedRate,
      inWords(
        'Einheit',
        {
          pcs: 'Stück',
          flat: 'pauschal',
          hour: 'Stunde',
          day: 'Tag',
          percent: '%',
          lfm: 'laufender Meter',
          sqm: 'm²',
          cbm: 'm³',
          liter: 'Liter',
        },
        'unit',
      ),
      ...amount({ Rabatt: 'lineDiscountValue' }),
      discountUnit('lineDiscountType'),
      ...text({ Rechnung_Id: 'record.id' }),
    ],
  },
  {
    type: 'expenses',
    file: 'ausgaben.csv',
    title: 'Eingangsbelege',
    day: 'occurredAt',
    number: 'receiptNumber',
    columns: [
      ...id,
      ...text({ Belegnummer: 'receiptNumber' }),
      // A receipt has to be kept before anybody has finished it, and after it was taken out.
      {
        name: 'Status',
        kind: 'text',
        read: ({ deleted, status }) =>
          statuses[(deleted ? 'deleted' : (status ?? 'draft')) as keyof typeof statuses] ?? status,
      },
      ...date({ Belegdatum: 'occurredAt' }),
      ...text({ Lieferant: 'vendor', Beschreibung: 'description', Kategorie: 'categoryId' }),
      // What the receipt says. Not all of it is given back: foreign VAT is not, and small businesses get none.
      ...amount({ Brutto_EUR: 'amountEur', Umsatzsteuer_EUR: 'taxAmountEur', Steuersatz: 'taxRate' }),
      ...text({
        Pruefsumme_Beleg: 'attachmentSha256',
        Bewirtung_Anlass: 'bewirtung.occasion',
      }),
      // Whoever types no place means that of the restaurant, which the form shows in the empty field.
      ofMeal('Bewirtung_Ort', 'text', ({ place }, { vendor }) => String(place ?? '').trim() || vendor),
      ...text({ Bewirtung_Personen: 'bewirtung.attendees' }),
      ofMeal('Trinkgeld_EUR', 'amount', tipInEuros),
      ofMeal('Bewirtung_unterschrieben', 'text', ({ isSigned }) => isSigned === true),
    ],
  },
  {
    // Whoever taxes money when it moves has no journal that says when a receipt was paid, and in which parts.
    type: 'payments',
    file: 'zahlungen.csv',
    title: 'Zahlungen zu Rechnungen und Eingangsbelegen',
    day: 'day',
    columns: [
      ...date({ Bezahlt_am: 'day' }),
      inWords('Art', { invoice: 'Ausgangsrechnung', expense: 'Eingangsbeleg' }, 'kind'),
      ...text({ Beleg_Id: 'id', Belegnummer: 'reference', Name: 'name' }),
      ...amount({ Betrag_EUR: 'amount', Skonto_EUR: 'discount' }),
      ...text({ Bar: 'isCash' }),
    ],
  },
  {
    type: 'journalEntries',
    file: 'journal.csv',
    title: 'Buchungsjournal',
    day: 'date',
    number: 'journalNo',
    rowsOf: listIn('legs'),
    columns: [
      ...text({ Journalnummer: 'record.journalNo', Buchung: 'record.id' }),
      ...date({ Buchungsdatum: 'record.date', Erfasst_am: 'record.createdAt' }),
      ...text({ Konto: 'accountNumber', Seite: 'side' }),
      ...amount({ Betrag: 'amount' }),
      ...text({ Belegfeld: 'record.belegfeld1', Buchungstext: 'record.description' }),
      ...text({ Festgeschrieben: 'record.festgeschrieben', Storno_von: 'record.stornoOf' }),
      ...text({ Erfasst_von: 'record.createdBy' }),
      timeOfEntry,
    ],
  },
  {
    type: 'cashBookEntries',
    file: 'kassenbuch.csv',
    title: 'Kassenbuch',
    day: 'entryDate',
    number: 'belegNr',
    columns: [
      ...id,
      ...text({ Kasse: 'registerId', Belegnummer: 'belegNr' }),
      ...date({ Datum: 'entryDate', Erfasst_am: 'createdAt', Festgeschrieben_am: 'immutableSince' }),
      inWords('Richtung', { in: 'Einnahme', out: 'Ausgabe' }, 'direction'),
      inWords('Art', germanCashTypes, 'type'),
      ...text({ Beschreibung: 'description' }),
      ...amount({ Brutto: 'amountGross', Umsatzsteuer: 'vatAmount', Steuersatz: 'vatRate' }),
      ...text({ Storno_von: 'reversalOfId' }),
    ],
  },
  {
    // Without its first balance nobody can follow a till.
    type: 'cashRegisters',
    file: 'kassen.csv',
    title: 'Kassen',
    columns: [
      ...text({ Id: 'id', Name: 'name' }),
      ...amount({ Anfangsbestand: 'openingBalance' }),
      ...date({ Anfangsbestand_am: 'openingBalanceDate' }),
    ],
  },
  {
    type: 'bankTransactions',
    file: 'bankumsaetze.csv',
    title: 'Bankumsätze',
    day: 'bookingDate',
    columns: [
      ...id,
      ...text({ Konto: 'accountId' }),
      ...date({ Buchungsdatum: 'bookingDate', Wertstellung: 'valueDate' }),
      ...amount({ Betrag: 'amount' }),
      ...text({ Waehrung: 'currency', Name: 'counterparty', IBAN: 'counterpartyIban' }),
      ...text({ Verwendungszweck: 'purposeText' }),
      inWords(
        'Status',
        { unmatched: 'offen', suggested: 'Vorschlag', matched: 'zugeordnet', ignored: 'ohne Beleg' },
        'status',
      ),
    ],
  },
  {
    type: 'bankAccounts',
    file: 'bankkonten.csv',
    title: 'Bankkonten',
    columns: [
      ...text({ Id: 'id', Name: 'displayName', IBAN: 'iban', Waehrung: 'currency' }),
      ...amount({ Anfangsbestand: 'openingBalance' }),
      ...date({ Anfangsbestand_am: 'openingBalanceDate' }),
    ],
  },
  {
    // What is filed for a year is often filed after it, so all of them belong to each period.
    type: 'taxFilings',
    file: 'uebermittlungen.csv',
    title: 'Übermittlungen an das Finanzamt',
    columns: [
      ...id,
      ...text({ Art: 'filing_type', Zeitraum: 'period' }),
      ...date({ Uebermittelt_am: 'created_at' }),
      inWords('Status', { sent: 'übermittelt', refused: 'abgelehnt' }, 'status'),
      ...text({ Transferticket: 'transfer_ticket', Rueckgabecode: 'return_code' }),
      ...text({ Nur_Test: 'testmode', Antwort: 'acknowledgment', Fehler: 'error_text' }),
    ],
  },
  {
    type: 'fixedAssets',
    file: 'anlagen.csv',
    title: 'Anlagen',
    columns: [
      ...id,
      ...text({ Name: 'name' }),
      inWords(
        'Klasse',
        {
          equipment: 'Ausrüstung',
          vehicle: 'Fahrzeuge',
          computer: 'Computer',
          furniture: 'Möbel',
          software: 'Software',
          other: 'Sonstiges',
        },
        'assetClass',
      ),
      ...date({ Angeschafft_am: 'acquisitionDate', Abgang_am: 'disposal.date' }),
      ...amount({ Anschaffungskosten: 'acquisitionCost', Nutzungsdauer: 'usefulLifeYears' }),
    ],
  },
  {
    type: 'chartOfAccounts',
    file: 'konten.csv',
    title: 'Kontenplan',
    columns: text({ Konto: 'number', Bezeichnung: 'name', Art: 'type', Position: 'position' }),
  },
  {
    type: 'expenseCategories',
    file: 'kategorien.csv',
    title: 'Kategorien der Ausgaben',
    columns: [
      ...id,
      { name: 'Konto', kind: 'text', read: accountOf },
      // Whoever works in English may have named their own in English alone.
      { name: 'Bezeichnung', kind: 'text', read: ({ nameDe, nameEn }) => nameDe || nameEn },
      ...text({ Zeile_EUER: 'euerLine' }),
    ],
  },
]
