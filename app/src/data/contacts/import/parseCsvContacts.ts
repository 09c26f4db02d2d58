import { translate } from '@/i18n'
import { parseCsvLines } from '@/shared/utils/io/parseCsv'
import { type ParsedContact, type ParseResult, parsedContact } from './parsedContact'

const words = (text: string) => text.split(' ')

/**
 * What a column may be called, without blanks and in lower case; the first that says something counts. The later names
 * are those of address books on the web and in mail programs, in English and German.
 */
const headers = {
  name: words('name fullname full_name displayname anzeigename'),
  email: words(
    'email e_mail e-mail e-mail1-value e-mailaddress emailaddress primaryemail e-mail-adresse primäree-mail-adresse e-mail2-value secondaryemail',
  ),
  phone: words(
    'phone telephone tel mobilephone mobilenumber mobile phone1-value workphone businessphone homephone phone2-value mobiltelefon mobil-tel.-nr. mobil handy telefon telefongeschäftlich tel.dienstlich telefonprivat tel.privat',
  ),
  department: words('department dept organizationdepartment abteilung'),
  // A "Title" may be "Dr.", where the work has a column of its own.
  role: words(
    'role jobtitle organizationtitle organization1-title title position funktion beruf stellenbezeichnung',
  ),
  company: words(
    'company organization org organizationname organization1-name firma organisation unternehmen',
  ),
  notes: words('notes note notizen notiz bemerkungen'),
} satisfies Partial<Record<keyof ParsedContact, string[]>>

/** Parts of a name, for files without a column for the whole. */
const nameParts = [
  words('firstname givenname vorname'),
  words('middlename additionalname weiterevornamen'),
  words('lastname familyname surname nachname'),
]
/** Parts several numbers or addresses of one column. */
const severalMark = ' ::: '

const known = Object.entries(headers) as [keyof typeof headers, string[]][]
const keyOf = (header: string) => header.toLowerCase().replace(/["\s]/g, '')

/** Reads a table whose first line names its columns. */
export function parseCSVContacts(text: unknown): ParseResult {
  const trimmed = typeof text === 'string' ? text.trim() : ''
  if (!trimmed.includes('\n')) {
    return {
      contacts: [],
      errors: [translate('contacts.import.noRows', 'File is empty or has no data rows.')],
    }
  }
  const [first, ...rows] = parseCsvLines(trimmed)
  const columns = first?.cells.map(keyOf) ?? []
  if (!columns.some((column) => [headers.name, ...nameParts].flat().includes(column))) {
    return {
      contacts: [],
      errors: [
        translate(
          'contacts.import.noNames',
          'No column is called “name”. Known columns: {columns}. Rename them in the first line of the file.',
          { columns: known.map(([, [name]]) => name).join(', ') },
        ),
      ],
    }
  }
  const contacts: ParsedContact[] = []
  const errors: string[] = []
  for (const { line, cells } of rows) {
    const record = new Map(columns.map((column, index) => [column, cells[index] ?? '']))
    const find = (names: readonly string[]) =>
      names.map((name) => record.get(name)?.split(severalMark)[0]).find(Boolean) ?? ''
    const fields = Object.fromEntries(known.map(([field, names]) => [field, find(names)])) as Omit<
      ParsedContact,
      'id'
    >
    fields.name ||= nameParts.map(find).filter(Boolean).join(' ')
    if (fields.name) contacts.push(parsedContact(fields))
    else {
      errors.push(
        translate('contacts.import.rowWithoutName', 'Row {row}: Missing name, skipped.', { row: line }),
      )
    }
  }
  return { contacts, errors }
}
