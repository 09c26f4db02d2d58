import { getLocale, translate } from '@/i18n'
import { parseCsvLines, sniffCsvSeparator } from '@/shared/utils/io/parseCsv'
import { parseAddress } from '../address'
import {
  type ImportedAddress,
  importedAddress,
  type ParsedContact,
  type ParseResult,
  parsedContact,
} from './parsedContact'

/** "E-Mail 2: Adresse" and "Tel. (mobil)" have the same letters in any program; signs and blanks come and go. */
const keyOf = (header: string) => header.toLowerCase().replace(/[^\p{L}\d]/gu, '')
const words = (text: string) => text.split(' ').map(keyOf)

/** What a column may be called. The later names are those of address books on the web and in mail programs. */
const headers = {
  name: words(
    'name fullname full_name displayname anzeigename vor-undnachname vor-/nachname vornamenachname vornamename',
  ),
  department: words('department dept organizationdepartment abteilung gewerk'),
  // A "Title" may be "Dr.", where the work has a column of its own.
  role: words(
    'role jobtitle organizationtitle organization1-title title position funktion rolle tätigkeit beruf stellenbezeichnung',
  ),
  company: words(
    'company organization org organizationname organization1-name firma organisation unternehmen',
  ),
  notes: words('notes note notizen notiz bemerkungen bemerkung anmerkungen anmerkung'),
} satisfies Partial<Record<keyof ParsedContact, string[]>>

const emailHeaders = words(
  'email mail mailadresse e-mail1-value e-mailaddress primaryemail e-mail-adresse primäree-mail-adresse e-mail2-value e-mail2address e-mail2:adresse secondaryemail e-mail3-value e-mail3address e-mail3:adresse workemail e-mailgeschäftlich e-mail-dienstlich homeemail e-mailprivat',
)
/** Mobile numbers first: those reach people on a shooting day. */
const phoneHeaders = words(
  'mobilephone mobilenumber mobile cellphone cell mobiltelefon mobil-tel.-nr. mobil tel.mobil telefonmobil mobilnummer handy handynummer handynr phone telephone tel tel.nr telefon telefonnummer phone1-value workphone businessphone telefongeschäftlich tel.dienstlich businessphone2 telefongeschäftlich2 homephone telefonprivat tel.privat phone2-value phone3-value',
)
const addressHeaders = {
  street: words(
    'street straße strasse address adresse anschrift streetaddress address1-street address1-formatted straßeundhausnummer strasseundhausnummer straßehausnummer straßehausnr straßeundnr straßenr',
  ),
  houseNumber: words('housenumber hausnummer hausnr.'),
  zip: words('zip zipcode postalcode postcode plz postleitzahl address1-postalcode'),
  city: words('city town ort stadt wohnort address1-city'),
  state: words('state region bundesland address1-region'),
  country: words('country country/region land land/region address1-country countrycode ländercode'),
} satisfies Record<Exclude<keyof ImportedAddress, 'countryCode'>, string[]>

/** "Work City" and "Ort privat": mail programs know two addresses of a person, which must not be mixed. */
const addressSets = [[''], ['business', 'work', 'geschäftlich', 'dienstlich'], ['home', 'privat']].map(
  (marks) =>
    Object.entries(addressHeaders).map(([field, names]) => {
      const marked = marks.flatMap((mark) => names.flatMap((name) => [`${mark}${name}`, `${name}${mark}`]))
      return [field, marked] as const
    }),
)

/** The address of which the row says most. */
function addressIn(find: (names: readonly string[]) => string): ImportedAddress {
  const found = addressSets.map(
    (set): ImportedAddress => Object.fromEntries(set.map(([field, names]) => [field, find(names)])),
  )
  const partsOf = ({ street, zip, city }: ImportedAddress) => [street, zip, city].filter(Boolean).length
  const [fullest = {}] = found.toSorted((one, other) => partsOf(other) - partsOf(one))
  return fullest
}

/** "20457 Hamburg" in one column. */
const townHeaders = words('plzort plzstadt plzwohnort postleitzahlort')
function townIn(text: string): Pick<ImportedAddress, 'zip' | 'city'> {
  const { postalCode: zip } = parseAddress(text)
  return { zip, city: zip ? text.slice(text.indexOf(zip) + zip.length).trim() : text }
}

/** What the columns are called. A "Nr." behind the street is that of the house. */
const columnsOf = (head: readonly string[]): string[] =>
  head.map(keyOf).map((key, index, all) => {
    const isOfHouse = /^(?:nr|no)$/.test(key) && addressHeaders.street.includes(all[index - 1] ?? '')
    return isOfHouse ? 'hausnummer' : key
  })

/** Parts of a name, for files without a column for the whole. */
const nameParts = [
  words('firstname givenname vorname first'),
  words('middlename additionalname weiterevornamen'),
  words('lastname familyname surname nachname familienname last'),
]
/** Many lists have "Vorname" beside a "Name" that is the family's alone. */
function personIn(find: (names: readonly string[]) => string): string {
  const whole = find(headers.name)
  const [given = '', middle = '', family = ''] = nameParts.map(find)
  if (whole && (family || whole.includes(given))) return whole
  return [given, middle, whole || family].filter(Boolean).join(' ')
}

/** Parts several numbers or addresses of one column. */
const severalMark = ' ::: '

const known = Object.entries(headers) as [keyof typeof headers, string[]][]
const nameHeaders = [headers.name, ...nameParts].flat()
const readHeaders = new Set([
  ...nameHeaders,
  ...Object.values(headers).flat(),
  ...emailHeaders,
  ...phoneHeaders,
  ...addressSets.flat().flatMap(([, names]) => names),
  ...townHeaders,
])
type KnowsDepartment = (word: string) => unknown

/** "KAMERA" or "Licht & Bühne", alone in its line, is the department of the people below. */
function departmentOf(cells: readonly string[], isDepartment: KnowsDepartment): string {
  const [text = '', ...more] = cells.filter(Boolean)
  const parts = text.split(/[^\p{L}-]+|\b(?:und|and)\b/u).filter(Boolean)
  return !more.length && parts.length && parts.every(isDepartment) ? text : ''
}

/** Web address books say beside each number what it is: the mobile one reaches people on a shooting day. */
const mobileFirst = (phones: readonly string[], record: ReadonlyMap<string, string>) => {
  const isMobile = (phone: string) =>
    [1, 2, 3].some(
      (place) =>
        /mobil|cell|handy/i.test(record.get(`phone${place}label`) ?? '') &&
        record.get(`phone${place}value`)?.includes(phone),
    )
  return phones.toSorted((one, other) => Number(isMobile(other)) - Number(isMobile(one)))
}

/** Titles such as "Crew list" stand above the headings. */
const mostTitles = 10

const isHead = ({ cells }: { cells: readonly string[] }) =>
  cells.some((cell) => nameHeaders.includes(keyOf(cell)))

/** Addresses and notes can hold more commas than the table has semicolons: the headings decide. */
function separatorOf(text: string): string {
  const usual = sniffCsvSeparator(text)
  const knownColumns = (separator: string) => {
    const head = parseCsvLines(text, { separator, maxRows: mostTitles }).find(isHead)
    return head?.cells.filter((cell) => readHeaders.has(keyOf(cell))).length ?? 0
  }
  return [usual, ';', '\t', ','].toSorted((one, other) => knownColumns(other) - knownColumns(one))[0] ?? usual
}

/** Reads a table with a line that names its columns. `isDepartment` knows words such as "Kamera". */
export function parseCSVContacts(text: unknown, isDepartment: KnowsDepartment = () => false): ParseResult {
  const trimmed = typeof text === 'string' ? text.trim() : ''
  if (!trimmed.includes('\n')) {
    return {
      contacts: [],
      errors: [translate('contacts.import.noRows', 'File is empty or has no data rows.')],
    }
  }
  const lines = parseCsvLines(trimmed, { separator: separatorOf(trimmed) })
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
  const columns = columnsOf(head.cells)
  const contacts: ParsedContact[] = []
  const errors: string[] = []
  let department = ''
  for (const { line, cells } of lines.slice(place + 1)) {
    const record = new Map(columns.map((column, index) => [column, cells[index] ?? '']))
    const findAll = (names: readonly string[]) => [
      ...new Set(names.flatMap((name) => record.get(name)?.split(severalMark) ?? []).filter(Boolean)),
    ]
    const find = (names: readonly string[]) => findAll(names)[0] ?? ''
    const title = columns.length > 1 && departmentOf(cells, isDepartment)
    if (title) {
      department = title
      continue
    }
    const person = personIn(find)
    const company = find(headers.company)
    const name = person || company
    if (!name) {
      errors.push(
        translate('contacts.import.rowWithoutName', 'Row {row}: Missing name, skipped.', { row: line }),
      )
      continue
    }
    const parts = addressIn(find)
    const town = !parts.zip && (parts.city || find(townHeaders))
    const address = importedAddress(town ? { ...parts, ...townIn(town) } : parts, getLocale())
    contacts.push(
      parsedContact({
        ...Object.fromEntries(known.map(([field, names]) => [field, find(names)])),
        name,
        // A row of an office has no person.
        ...(!person && { type: 'company', company: '' }),
        department: find(headers.department) || department,
        emails: findAll(emailHeaders),
        phones: mobileFirst(findAll(phoneHeaders), record),
        ...(address && { address }),
      }),
    )
  }
  const unread = head.cells.filter(
    (header, index) =>
      header &&
      !readHeaders.has(columns[index] ?? '') &&
      // "Work", beside the number itself
      !/(?:label|type|typ)$/.test(keyOf(header)) &&
      lines.slice(place + 1).some(({ cells }) => cells[index]),
  )
  return { contacts, errors, unread }
}
