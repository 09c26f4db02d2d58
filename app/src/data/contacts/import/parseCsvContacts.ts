import { getLocale, translate } from '@/i18n'
import { departmentHeadings } from '@/shared/utils/departmentHeadings'
import { type CsvLine, type HeadedTable, parseHeadedCsv } from '@/shared/utils/io/parseCsv'
import { legalForm } from '@/shared/utils/legalForm'
import { parseAddress } from '../address'
import {
  type ImportedAddress,
  importedAddress,
  type ParsedContact,
  type ParseResult,
  parsedContact,
} from './parsedContact'
import { emailsAmong, emailsIn, mixedHeaders, phonesAmong, phonesIn, reachColumns } from './reachColumns'

/** "E-Mail 2: Adresse" and "Tel. (mobil)" have the same letters in any program; signs and blanks come and go. */
const keyOf = (header: string) => header.toLowerCase().replace(/[^\p{L}\d]/gu, '')
const words = (text: string) => text.split(' ').map(keyOf)

/** What a column may be called. The later names are those of address books on the web and in mail programs. */
const headers = {
  name: words(
    'name fullname full_name displayname anzeigename vor-undnachname vor-/nachname vornamenachname vornamename nachnamevorname namevorname',
  ),
  department: words(`${departmentHeadings} organizationdepartment`),
  // A "Title" may be "Dr.", where the work has a column of its own.
  role: words(
    'role jobtitle organizationtitle organization1-title title position funktion rolle tätigkeit beruf stellenbezeichnung ' +
      'function job crewrole crewposition positionfunktion funktionposition aufgabe fonction poste ruolo',
  ),
  company: words(
    'company organization org organizationname organization1-name companyname firma firmenname organisation unternehmen ' +
      'customer customername client clientname kunde kundin kundenname auftraggeber auftraggeberin',
  ),
  vatId: [
    ...words(
      'vatid vatno vatnumber vatregno vatregistrationnumber uidnr uidnummer mwstnr mwstnummer partitaiva',
    ),
    // "USt-IdNr.", in all the ways in which people shorten it
    ...['ust', 'umsatzsteuer'].flatMap((tax) =>
      ['id', 'idnr', 'idnummer', 'ident', 'identnr', 'identifikationsnummer'].map((number) => tax + number),
    ),
  ],
  notes: words(
    'notes note notizen notiz bemerkungen bemerkung anmerkungen anmerkung comments comment remarks kommentar',
  ),
} satisfies Partial<Record<keyof ParsedContact, string[]>>

/** "Straße u. Hausnr.", in all the ways in which people shorten it. */
const numberedStreets = ['straße', 'strasse'].flatMap((street) =>
  ['', 'und', 'u'].flatMap((and) => ['hausnummer', 'hausnr', 'nr'].map((number) => street + and + number)),
)

const addressHeaders = {
  street: [
    ...words(
      'street straße strasse address adresse anschrift streetaddress address1-street address1-formatted ' +
        'address1 addressline1 street1 adresse1 adresszeile1 anschrift1 straße1 strasse1',
    ),
    ...numberedStreets,
  ],
  houseNumber: words('housenumber hausnummer hausnr.'),
  zip: words('zip zipcode postalcode postcode plz postleitzahl address1-postalcode'),
  city: words('city town ort stadt wohnort address1-city'),
  state: words('state region bundesland address1-region'),
  country: words('country country/region land land/region staat address1-country countrycode ländercode'),
} satisfies Record<Exclude<keyof ImportedAddress, 'countryCode'>, string[]>

/** "Work City" and "Ort privat": mail programs know two addresses of a person, which must not be mixed. */
const addressSets = [
  [''],
  ['business', 'work', 'geschäftlich', 'dienstlich'],
  ['home', 'privat'],
  ['post', 'postal', 'mailing'],
  ['rechnungs', 'billing'],
].map((marks) =>
  Object.entries(addressHeaders).map(([field, names]) => {
    const marked = marks.flatMap((mark) => names.flatMap((name) => [`${mark}${name}`, `${name}${mark}`]))
    return [field, marked] as const
  }),
)

/** What stands below the street: a floor, a yard, or the street itself below a flat. */
const secondLines = words(
  'address2 addressline2 street2 adresse2 adresszeile2 anschrift2 straße2 strasse2 adresszusatz',
)

/** The address of which the row says most. */
function addressIn(find: (names: readonly string[]) => string): ImportedAddress {
  const found = addressSets.map(
    (set): ImportedAddress => Object.fromEntries(set.map(([field, names]) => [field, find(names)])),
  )
  const partsOf = ({ street, zip, city }: ImportedAddress) => [street, zip, city].filter(Boolean).length
  const [fullest = {}] = found.toSorted((one, other) => partsOf(other) - partsOf(one))
  const { street } = fullest
  const second = street && find(secondLines)
  return second ? { ...fullest, street: `${street}, ${second}` } : fullest
}

/** "20457 Hamburg" or "Boston, MA 02139" in one column. */
const townHeaders = words('plzort plzstadt plzwohnort postleitzahlort citystatezip citystatezipcode')
function townIn(text: string): Pick<ImportedAddress, 'zip' | 'city' | 'state'> {
  const { postalCode: zip, state } = parseAddress(text)
  const [before = '', after = ''] = zip ? text.split(zip) : [text]
  const [city = ''] = before.split(',')
  return { zip, city: after.trim() || city.trim(), ...(state && { state }) }
}

/** Under "Name" stand offices where the person there has a column of their own, and no other one names the company. */
function hasOffices(keys: readonly string[], rows: readonly CsvLine[]): boolean {
  const place = keys.indexOf('name')
  const isOther = (key: string) => headers.company.includes(key) || nameParts.flat().includes(key)
  return !keys.some(isOther) && rows.some(({ cells }) => legalForm.test(cells[place] ?? ''))
}

/** What the columns are called. A "Nr." behind the street is that of the house. */
function columnsOf(head: readonly string[], rows: readonly CsvLine[]): string[] {
  const keys = head.map(keyOf)
  const person = keys.find((key) => otherNames.includes(key) && !mixedHeaders.includes(key))
  const isOfOffices = !!person && hasOffices(keys, rows)
  const name = isOfOffices
    ? person
    : keys.some(isName)
      ? undefined
      : keys.find((key) => otherNames.includes(key))
  return keys.map((key, index) => {
    if (key === name) return 'name'
    if (isOfOffices && key === 'name') return 'company'
    const isOfHouse = /^(?:nr|no)$/.test(key) && addressHeaders.street.includes(keys[index - 1] ?? '')
    return isOfHouse ? 'hausnummer' : key
  })
}

/** Where no column is called "Name"; beside one, these tell of somebody else or of other things. */
const otherNames = words(
  'crewmember crewname contactname contactperson contact person member ansprechpartner ansprechpartnerin ' +
    'ansprechpartner/in ansprechperson kontaktperson kontaktname kontakt mitarbeiter mitarbeiterin mitarbeiter/in teammitglied',
)

/** Parts of a name, for files without a column for the whole. */
const nameParts = [
  words('firstname givenname vorname first prénom nome'),
  words('middlename additionalname weiterevornamen'),
  words('lastname familyname surname nachname familienname last nom cognome'),
]
/** Many lists have "Vorname" beside a "Name" that is the family's alone. */
function personIn(find: (names: readonly string[]) => string): string {
  const whole = find(headers.name)
  const [given = '', middle = '', family = ''] = nameParts.map(find)
  if (whole && (family || whole.includes(given))) return whole
  return [given, middle, whole || family].filter(Boolean).join(' ')
}

/** What columns are called that offices have as well, by what they hold. */
export const officeHeaders = {
  company: headers.company,
  contact: otherNames,
  person: nameParts,
  ...addressHeaders,
  town: townHeaders,
  notes: headers.notes,
}

const known = Object.entries(headers) as [keyof typeof headers, string[]][]
const nameHeaders = [headers.name, ...nameParts].flat()
const isName = (key: string) => nameHeaders.includes(key)
const readHeaders = new Set([
  ...nameHeaders,
  ...Object.values(headers).flat(),
  ...addressSets.flat().flatMap(([, names]) => names),
  ...townHeaders,
  ...secondLines,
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
  // Files from before 2024 call it a type.
  const kindOf = (place: number) => record.get(`phone${place}label`) ?? record.get(`phone${place}type`) ?? ''
  const isMobile = (phone: string) =>
    [1, 2, 3].some(
      (place) => /mobil|cell|handy/i.test(kindOf(place)) && record.get(`phone${place}value`)?.includes(phone),
    )
  return phones.toSorted((one, other) => Number(isMobile(other)) - Number(isMobile(one)))
}

function findHead(lines: readonly CsvLine[]): CsvLine | undefined {
  const findWith = (isWanted: (key: string) => boolean) =>
    lines.find(({ cells }) => cells.map(keyOf).some(isWanted))
  return (
    findWith(isName) ??
    findWith((key) => otherNames.includes(key)) ??
    // A list of companies; "Company" alone may stand above the headings.
    lines.find(
      ({ cells }) =>
        cells.some((cell) => headers.company.includes(keyOf(cell))) &&
        Object.values(reachColumns(cells)).some((found) => found.length),
    )
  )
}

/** Cells merged downwards leave the department beside the first of its people only, and before their names. */
function hasMergedDepartments(columns: readonly string[], lines: readonly CsvLine[]): boolean {
  const place = columns.findIndex((column) => headers.department.includes(column))
  const departments = lines.map(({ cells }) => cells[place])
  const isRepeated = departments.some((cell, index) => cell && cell === departments[index - 1])
  return place >= 0 && place < columns.findIndex(isName) && !!departments[0] && !isRepeated
}

/** "4,91713E+11": the spreadsheet took a phone number for a sum, and its last digits are gone. */
const isRounded = (phone: string) => /^\d[.,]\d+E\+\d+$/i.test(phone)

/** Stands in lists for whoever is still to be found. */
const isNobody = (name: string) => /^(n\.? ?n\.?|tb[acd]|offen)$/i.test(name)

/** "Falk, Ida", but not "Ida Falk, BVK" */
const familyFirst = /^([^,]+), (\p{Lu}\p{Ll}[^,]*)$/u

/** "Falk, Ida" is Ida Falk where most names of the table are written so: one alone may be "Kranich Film, Husum". */
function inOrder(contacts: readonly ParsedContact[]): ParsedContact[] {
  const people = contacts.filter(({ type }) => type === 'person')
  const areReversed = people.filter(({ name }) => familyFirst.test(name)).length * 2 > people.length
  return contacts.map((contact) =>
    areReversed && contact.type === 'person'
      ? { ...contact, name: contact.name.replace(familyFirst, '$2 $1') }
      : contact,
  )
}

function countKnown(head: readonly string[]): number {
  const { emails, phones } = reachColumns(head)
  const reach = new Set([...emails, ...phones])
  return head.filter((cell, index) => readHeaders.has(keyOf(cell)) || reach.has(index)).length
}

/** Reads a table below the line that names its columns. */
function readTable({ above, head, rows }: HeadedTable, isDepartment: KnowsDepartment) {
  const columns = columnsOf(head, rows)
  const reach = reachColumns(head)
  const mixed = columns.flatMap((column, index) => {
    const hasReach = ({ cells }: CsvLine) =>
      [emailsAmong, phonesAmong].some((find) => find(cells[index] ?? '').length > 0)
    return mixedHeaders.includes(column) && rows.some(hasReach) ? [index] : []
  })
  const isMerged = hasMergedDepartments(columns, rows)
  const contacts: ParsedContact[] = []
  const errors: string[] = []
  const locale = getLocale()
  let department = departmentOf(above, isDepartment)
  for (const { line, cells } of rows) {
    const record = new Map(columns.map((column, index) => [column, cells[index] ?? '']))
    const find = (names: readonly string[]) => names.map((name) => record.get(name)).find(Boolean) ?? ''
    const findAll = (places: readonly number[], partsIn: (cell: string) => readonly string[]) => [
      ...new Set(places.flatMap((place) => partsIn(cells[place] ?? '')).filter(Boolean)),
    ]
    const title = columns.length > 1 && departmentOf(cells, isDepartment)
    if (title) {
      department = title
      continue
    }
    const ownDepartment = find(headers.department)
    if (isMerged && ownDepartment) department = ownDepartment
    const person = personIn(find)
    const company = find(headers.company)
    const name = person || company
    if (!name || isNobody(name)) {
      errors.push(
        translate('contacts.import.rowWithoutName', 'Row {row}: Missing name, skipped.', { row: line }),
      )
      continue
    }
    const phones = [...findAll(reach.phones, phonesIn), ...findAll(mixed, phonesAmong)]
    for (const phone of phones.filter(isRounded)) {
      errors.push(
        translate(
          'contacts.import.roundedPhone',
          'Row {row}: Phone number left out, as the spreadsheet has rounded it to {phone}. Format the column as text.',
          { row: line, phone },
        ),
      )
    }
    const parts = addressIn(find)
    const town = !parts.zip && (parts.city || find(townHeaders))
    const address = importedAddress(town ? { ...parts, ...townIn(town) } : parts, locale)
    contacts.push(
      parsedContact({
        ...Object.fromEntries(known.map(([field, names]) => [field, find(names)])),
        name,
        // A row of an office has no person.
        ...(!person && { type: 'company', company: '' }),
        department: ownDepartment || department,
        emails: [...findAll(reach.emails, emailsIn), ...findAll(mixed, emailsAmong)],
        phones: mobileFirst(
          phones.filter((phone) => !isRounded(phone)),
          record,
        ),
        ...(address && { address }),
      }),
    )
  }
  const unread = head.filter(
    (header, index) =>
      header &&
      !readHeaders.has(columns[index] ?? '') &&
      ![...reach.emails, ...reach.phones, ...mixed].includes(index) &&
      // "Work", beside the number itself
      !/(?:label|type|typ)$/.test(keyOf(header)) &&
      rows.some(({ cells }) => cells[index]),
  )
  return { contacts, errors, unread }
}

/** Reads a table with a line that names its columns. `isDepartment` knows words such as "Kamera". */
export function parseCSVContacts(text: unknown, isDepartment: KnowsDepartment = () => false): ParseResult {
  const trimmed = typeof text === 'string' ? text.trim().normalize('NFC') : ''
  if (!trimmed.includes('\n')) {
    return {
      contacts: [],
      errors: [translate('contacts.import.noRows', 'File is empty or has no data rows.')],
    }
  }
  const tables = parseHeadedCsv(trimmed, { findHead, countKnown })
  if (!tables.length) {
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
  const read = tables.map((table) => readTable(table, isDepartment))
  return {
    contacts: inOrder(read.flatMap(({ contacts }) => contacts)),
    errors: read.flatMap(({ errors }) => errors),
    unread: [...new Set(read.flatMap(({ unread }) => unread))],
  }
}
