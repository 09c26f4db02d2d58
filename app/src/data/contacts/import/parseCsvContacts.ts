import { translate } from '@/i18n'
import { parseCsvLines } from '@/shared/utils/io/parseCsv'
import { type ParsedContact, type ParseResult, parsedContact } from './parsedContact'

/** By what a column may be called, without blanks and in lower case; the first that says something counts. */
const headers = {
  name: ['name', 'fullname', 'full_name'],
  email: ['email', 'e_mail'],
  phone: ['phone', 'telephone', 'tel'],
  department: ['department', 'dept'],
  role: ['role', 'title', 'position'],
  company: ['company', 'organization', 'org'],
  notes: ['notes', 'note'],
} satisfies Partial<Record<keyof ParsedContact, string[]>>

const known = Object.entries(headers) as [keyof typeof headers, string[]][]
const keyOf = (header: string) => header.toLowerCase().replace(/["\s]/g, '')

/** Reads a table whose first line names its columns. */
export function parseCSVContacts(text: unknown): ParseResult {
  const trimmed = typeof text === 'string' ? text.trim() : ''
  if (!trimmed.includes('\n'))
    return {
      contacts: [],
      errors: [translate('contacts.import.noRows', 'File is empty or has no data rows.')],
    }
  const [first, ...rows] = parseCsvLines(trimmed)
  const columns = first?.cells.map(keyOf) ?? []
  if (!columns.some((column) => headers.name.includes(column)))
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
  const contacts: ParsedContact[] = []
  const errors: string[] = []
  for (const { line, cells } of rows) {
    const record = new Map(columns.map((column, index) => [column, cells[index] ?? '']))
    const fields = Object.fromEntries(
      known.map(([field, names]) => [field, names.map((name) => record.get(name)).find(Boolean) ?? '']),
    ) as Omit<ParsedContact, 'id'>
    if (fields.name) contacts.push(parsedContact(fields))
    else
      errors.push(
        translate('contacts.import.rowWithoutName', 'Row {row}: Missing name, skipped.', { row: line }),
      )
  }
  return { contacts, errors }
}
