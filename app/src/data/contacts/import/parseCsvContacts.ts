import { getLocale, translate } from '@/i18n'
import { parseCsvLines } from '@/shared/utils/io/parseCsv'
import {
  type ImportedAddress,
  importedAddress,
  type ParsedContact,
  type ParseResult,
  parsedContact,
} from './parsedContact'

const words = (text: string) => text.split(' ')

/**
 * What a column may be called, without blanks and in lower case. The later names are those of address books on the web and
 * in mail programs, in English and German.
 */
const headers = {
  name: words('name fullname full_name displayname anzeigename'),
  department: words('department dept organizationdepartment abteilung gewerk'),
  // A "Title" may be "Dr.", where the work has a column of its own.
  role: words(
    'role jobtitle organizationtitle organization1-title title position funktion beruf stellenbezeichnung',
  ),
  company: words(
    'company organization org organizationname organization1-name firma organisation unternehmen',
  ),
  notes: words('notes note notizen notiz bemerkungen'),
} satisfies Partial<Record<keyof ParsedContact, string[]>>

const emailHeaders = words(
  'email e_mail e-mail e-mail1-value e-mailaddress emailaddress primaryemail e-mail-adresse primäree-mail-adresse e-mail2-value secondaryemail',
)
/** Mobile numbers first: those reach people on a shooting day. */
const phoneHeaders = words(
  'mobilephone mobilenumber mobile mobiltelefon mobil-tel.-nr. mobil mobilnummer handy handynummer phone telephone tel telefon telefonnummer phone1-value workphone businessphone telefongeschäftlich tel.dienstlich homephone telefonprivat tel.privat phone2-value',
)
const addressHeaders = {
  street: words(
    'street straße strasse address adresse anschrift streetaddress address1-street address1-formatted businessstreet workaddress homestreet homeaddress straßegeschäftlich straßeprivat',
  ),
  houseNumber: words('housenumber hausnummer hausnr.'),
  zip: words(
    'zip zipcode postalcode postcode plz postleitzahl address1-postalcode businesspostalcode workzipcode homepostalcode postleitzahlgeschäftlich postleitzahlprivat',
  ),
  city: words(
    'city town ort stadt wohnort address1-city businesscity workcity homecity ortgeschäftlich ortprivat',
  ),
  state: words('state region bundesland address1-region businessstate workstate homestate'),
  country: words(
    'country land address1-country businesscountry businesscountry/region workcountry homecountry homecountry/region',
  ),
} satisfies Record<Exclude<keyof ImportedAddress, 'countryCode'>, string[]>

/** Parts of a name, for files without a column for the whole. */
const nameParts = [
  words('firstname givenname vorname'),
  words('middlename additionalname weiterevornamen'),
  words('lastname familyname surname nachname'),
]
/** Parts several numbers or addresses of one column. */
const severalMark = ' ::: '

const known = Object.entries(headers) as [keyof typeof headers, string[]][]
const addressParts = Object.entries(addressHeaders) as [keyof typeof addressHeaders, string[]][]
const nameHeaders = [headers.name, ...nameParts].flat()
const readHeaders = new Set([
  ...nameHeaders,
  ...Object.values(headers).flat(),
  ...emailHeaders,
  ...phoneHeaders,
  ...Object.values(addressHeaders).flat(),
])
const keyOf = (header: string) => header.toLowerCase().replace(/["\s]/g, '')

/** Titles such as "Crew list" stand above the headings. */
const mostTitles = 10

/** Reads a table with a line that names its columns. */
export function parseCSVContacts(text: unknown): ParseResult {
  const trimmed = typeof text === 'string' ? text.trim() : ''
  if (!trimmed.includes('\n')) {
    return {
      contacts: [],
      errors: [translate('contacts.import.noRows', 'File is empty or has no data rows.')],
    }
  }
  const lines = parseCsvLines(trimmed)
  const isHead = ({ cells }: (typeof lines)[number]) =>
    cells.some((cell) => nameHeaders.includes(keyOf(cell)))
  const place = lines.slice(0, mostTitles).findIndex(isHead)
  const head = lines[place]
  if (!head) {
    const columns = ['name', 'email', 'phone', ...Object.keys(headers).slice(1)]
    return {
      contacts: [],
      errors: [
        translate(
          'contacts.import.noNames',
          'No column is called “name”. Known columns: {columns}. Rename them in the first line of the file.',
          { columns: columns.join(', ') },
        ),
      ],
    }
  }
  const columns = head.cells.map(keyOf)
  const contacts: ParsedContact[] = []
  const errors: string[] = []
  for (const { line, cells } of lines.slice(place + 1)) {
    const record = new Map(columns.map((column, index) => [column, cells[index] ?? '']))
    const findAll = (names: readonly string[]) => [
      ...new Set(names.flatMap((name) => record.get(name)?.split(severalMark) ?? []).filter(Boolean)),
    ]
    const find = (names: readonly string[]) => findAll(names)[0] ?? ''
    const name = find(headers.name) || nameParts.map(find).filter(Boolean).join(' ')
    if (!name) {
      errors.push(
        translate('contacts.import.rowWithoutName', 'Row {row}: Missing name, skipped.', { row: line }),
      )
      continue
    }
    const address = importedAddress(
      Object.fromEntries(addressParts.map(([field, names]) => [field, find(names)])),
      getLocale(),
    )
    contacts.push(
      parsedContact({
        ...Object.fromEntries(known.map(([field, names]) => [field, find(names)])),
        name,
        emails: findAll(emailHeaders),
        phones: findAll(phoneHeaders),
        ...(address && { address }),
      }),
    )
  }
  const unread = head.cells.filter(
    (header, index) =>
      header &&
      !readHeaders.has(keyOf(header)) &&
      // "Work", beside the number itself
      !/-(?:label|type)$/.test(keyOf(header)) &&
      lines.slice(place + 1).some(({ cells }) => cells[index]),
  )
  return { contacts, errors, unread }
}
