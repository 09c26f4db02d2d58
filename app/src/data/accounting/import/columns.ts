/**
 * Finds out which column of an export holds which field, and from that what kind of export it is.
 * Header names and the accepted names pass through the same normalization, so they can be compared
 * as plain strings. `resolveMapping` gives each field a column index, by which rows are read
 * later. `detectFileType` resolves the same header for three kinds of file and decides by telling
 * fields first, by the number of matched fields last. Quotes stay out of that contest and have a
 * check of their own.
 */
export type SevdeskFile = 'invoices' | 'contacts' | 'expenses' | 'quotes'

/** The place of each field's column. */
export type SevdeskMapping = Readonly<Record<string, number>>

/**
 * Only small letters are needed, as the name is in lower case before they are replaced. "Währung"
 * and "WAEHRUNG" both end as "waehrung".
 */
const letters: Readonly<Record<string, string>> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss' }

/** Column names are the same whatever their case, blanks and umlauts. */
export const normalizeHeader = (name: string): string =>
  name
    .replaceAll('\uFEFF', '')
    .toLowerCase()
    .replace(/[äöüß]/g, (letter) => letters[letter] ?? letter)
    .replace(/\s+/g, ' ')
    .trim()

/**
 * The order of the names is kept and is their rank: `resolveMapping` tries them from left to
 * right.
 */
const names = (text: string): readonly string[] => text.split('|').map(normalizeHeader)

/** What German and English exports call their columns; the first name that is there counts. */
const money = {
  net: names('Summe netto|Netto|Nettobetrag|Betrag netto|Gesamt netto|Net total|Net amount|Net'),
  tax: names(
    'Summe Steuern|Steuern|Steuerbetrag|USt|MwSt|Umsatzsteuer|Summe USt|Tax total|Tax amount|Tax|VAT',
  ),
  gross: names(
    'Summe brutto|Brutto|Bruttobetrag|Betrag brutto|Gesamt brutto|Gesamtbetrag|Betrag|Summe|Gross total|Gross amount|Gross|Total|Amount',
  ),
  taxRate: names('Steuersatz|Steuersatz %|USt-Satz|MwSt-Satz|USt %|MwSt %|Tax rate|VAT rate'),
  currency: names('Währung|Currency'),
  status: names('Status|Zahlungsstatus|Rechnungsstatus|Belegstatus|Angebotsstatus|State'),
} as const
/**
 * Invoices and expenses share these names, so a match here can't tell the two apart.
 */
const paid = {
  openAmount: names(
    'Offen|Offener Betrag|Noch offen|Offener Betrag brutto|Restbetrag|Open amount|Amount due|Open',
  ),
  paidDate: names('Zahldatum|Bezahlt am|Zahlungsdatum|Datum der Zahlung|Paid on|Payment date|Pay date'),
  dueDate: names('Fälligkeitsdatum|Fällig am|Fälligkeit|Fällig|Zahlungsziel|Due date|Due on'),
} as const

/**
 * The keys are the field names under which callers find a column in the mapping. Their order
 * matters as well: fields listed earlier choose their column first.
 */
const presets: Readonly<Record<SevdeskFile, Readonly<Record<string, readonly string[]>>>> = {
  invoices: {
    number: names(
      'Rechnungsnummer|Rechnungs-Nr.|Rechnungs-Nr|Rechnungsnr.|Rechnungsnr|Invoice number|Invoice no.',
    ),
    date: names('Rechnungsdatum|Datum|Invoice date|Date'),
    ...paid,
    serviceDate: names('Leistungsdatum|Lieferdatum|Liefer-/Leistungsdatum|Delivery date|Service date'),
    subject: names('Betreff|Subject'),
    recipientAddress: names(
      'Empfänger|Empfängeradresse|Empfänger-Adresse|Rechnungsadresse|Recipient|Recipient address',
    ),
    customerNumber: names(
      'Empfänger-KdNr|Empfänger-KdNr.|Kundennummer|Kunden-Nr.|Kundennr.|Kundennr|KdNr|KdNr.|Customer number',
    ),
    customerName: names('Kunde|Kundenname|Empfängername|Customer|Customer name'),
    country: names('Land|Empfänger-Land|Country'),
    ...money,
    cancels: names('Storno von|Storno zu|Stornierte Rechnung|Bezugsrechnung|Cancelled invoice|Cancels'),
    description: names('Beschreibung|Kopftext|Description'),
  },
  contacts: {
    customerNumber: names(
      'Kundennummer|Kunden-Nr.|Kunden-Nr|Kundennr.|Kundennr|KdNr|Debitoren-Nr.|Customer number',
    ),
    surname: names('Nachname|Familienname|Surname|Last name'),
    givenName: names('Vorname|Given name|First name'),
    organisation: names(
      'Organisation|Firma|Firmenname|Unternehmen|Organisationsname|Organization|Company|Name',
    ),
    email: names('E-Mail|E-Mail-Adresse|Email|Mail|E-mail address'),
    phone: names('Telefon|Telefonnummer|Tel.|Phone|Phone number'),
    mobile: names('Mobil|Mobiltelefon|Handy|Mobile'),
    street: names('Straße|Straße und Hausnummer|Adresse|Street|Address'),
    zip: names('PLZ|Postleitzahl|ZIP|Postal code|Postcode'),
    city: names('Ort|Stadt|City|Town'),
    country: names('Land|Country'),
    vatId: names(
      'Umsatzsteuer-ID|USt-ID|USt-IdNr.|USt-IdNr|Umsatzsteuer-Identifikationsnummer|VAT ID|VAT number',
    ),
    notes: names('Notiz|Notizen|Beschreibung|Notes|Description'),
  },
  expenses: {
    number: names(
      'Belegnummer|Beleg-Nr.|Beleg-Nr|Belegnr.|Belegnr|Voucher number|Receipt number|Document number',
    ),
    date: names('Belegdatum|Datum|Voucher date|Receipt date|Date'),
    ...paid,
    kind: names('Belegtyp|Typ|Art|Einnahme / Ausgabe|Voucher type|Type'),
    vendor: names('Lieferant / Kunde|Lieferant|Lieferant/Kunde|Supplier / customer|Supplier|Vendor'),
    position: names('Position|Pos.|Positionsnummer|Item'),
    costCentre: names('Kostenstelle|Cost centre|Cost center'),
    category: names('Kategorie|Buchungskategorie|Buchungskonto|Buchungskonto Name|Konto|Category|Account'),
    description: names('Beschreibung|Verwendungszweck|Kommentar|Text|Description'),
    ...money,
  },
  quotes: {
    number: names(
      'Angebotsnummer|Angebots-Nr.|Angebots-Nr|Angebotsnr.|Quote number|Offer number|Estimate number',
    ),
    date: names('Angebotsdatum|Datum|Quote date|Offer date|Date'),
    customerText: names('Empfänger|Kunde|Kundenname|Empfängeradresse|Recipient|Customer'),
    customerNumber: names('Empfänger-KdNr|Kundennummer|Kunden-Nr.|Kundennr.|Kundennr|KdNr|Customer number'),
    subject: names('Betreff|Subject'),
    ...money,
  },
}

/**
 * Lists the fields that a kind of file can have, whether or not a header has columns for them.
 */
export const fieldsOf = (file: SevdeskFile): readonly string[] => Object.keys(presets[file])

/**
 * Fields without a column are absent from the mapping, so a check against undefined tells whether
 * one was found. Index 0 is a valid column, which a check for truthiness would miss.
 */
export function resolveMapping(
  file: SevdeskFile,
  header: readonly string[],
): { mapping: SevdeskMapping; unmatchedHeaders: string[] } {
  // Positions stay those of the header, so an index found here fits the cells of a row.
  const columns = header.map(normalizeHeader)
  const taken = new Set<number>()
  const mapping: Record<string, number> = {}
  // Both records have to change together: `taken` keeps a column from serving two fields and from
  // being reported as unmatched.
  const take = (field: string, column: number) => {
    mapping[field] = column
    taken.add(column)
  }
  for (const [field, accepted] of Object.entries(presets[file])) {
    // The rank of the names decides, not the place in the header. With "Netto" before "Summe
    // netto", the net amount comes from "Summe netto", and "Netto" is left unmatched. Of two
    // columns with the same name, `indexOf` sees only the first.
    const column = accepted.map((name) => columns.indexOf(name)).find((at) => at >= 0 && !taken.has(at))
    if (column !== undefined) take(field, column)
  }
  // Invoices have their text in a column without a name.
  const nameless = columns.findIndex((name, at) => !name && !taken.has(at))
  // This has to wait until the named fields are done, since a column called "Beschreibung" or the
  // like goes first. Only the first nameless column is used.
  if (file === 'invoices' && mapping.description === undefined && nameless >= 0) take('description', nameless)
  // Unmatched names are returned as the header spells them, not normalized. Empty ones are left
  // out.
  return { mapping, unmatchedHeaders: header.filter((name, at) => name && !taken.has(at)) }
}

/**
 * The order settles ties between equal scores: the earlier kind wins.
 */
const detected = ['invoices', 'contacts', 'expenses'] as const
type Detected = (typeof detected)[number]

/** What an export holds, by its columns. */
export function detectFileType(header: readonly string[]): {
  fileType: Detected | null
  scores: Record<Detected, number>
} {
  // A nameless column may count as the description of an invoice here, which adds one to the score
  // of invoices alone.
  const of = (file: Detected) => resolveMapping(file, header).mapping
  const invoices = of('invoices')
  const contacts = of('contacts')
  const expenses = of('expenses')
  const count = (mapping: SevdeskMapping) => Object.keys(mapping).length
  const scores = { invoices: count(invoices), contacts: count(contacts), expenses: count(expenses) }
  const has = (mapping: SevdeskMapping, ...fields: string[]) =>
    fields.every((field) => mapping[field] !== undefined)
  // Only a higher score replaces the best so far, so an equal one changes nothing.
  const most = detected.reduce((best, file) => (scores[file] > scores[best] ? file : best))
  // The order of the checks matters. Fields that point to one kind come first; the score, which
  // also counts columns that several kinds share, comes last. The result can therefore differ from
  // the kind with the highest score.
  const decide = (): Detected | null => {
    if (has(contacts, 'surname') || has(contacts, 'givenName', 'email')) return 'contacts'
    // The vendor field can't serve for this, because it also accepts a plain "Lieferant".
    const isOfBoth = header.some((name) => normalizeHeader(name) === 'lieferant / kunde')
    if (has(expenses, 'position') || has(expenses, 'costCentre') || isOfBoth) return 'expenses'
    if (has(invoices, 'recipientAddress') || has(invoices, 'subject')) return 'invoices'
    // A due date alone could belong to an expense too; the number makes the difference, as it
    // accepts only names of invoice numbers.
    if (has(invoices, 'dueDate', 'number')) return 'invoices'
    if (has(expenses, 'category')) return 'expenses'
    // "Datum", "Betrag" and "Status" score 3 for invoices and 3 for expenses, so the tie gives
    // invoices. With "Datum" and "Betrag" alone the best score is 2, and the answer is null.
    return scores[most] >= 3 ? most : null
  }
  // The scores are returned even where no kind was found.
  return { fileType: decide(), scores }
}

/** Quotes have columns like those of invoices, but a number of their own. */
export const isQuoteHeader = (header: readonly string[]): boolean =>
  resolveMapping('quotes', header).mapping.number !== undefined
