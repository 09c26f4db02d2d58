import { accountsOfCategories } from '../accounting/accountsOfCategories'
import { positions, type StatementPosition } from '../accounting/positions'
import { type ChartEntry, skr04Entries } from '../accounting/skr04Entries'
import { escapeXml } from '../escapeXml'
import { toHex } from '../toHex'
import { type GobdColumn, type GobdTable, gobdTables, type StoredRecord } from './tables'

export interface GobdPeriod {
  /** First day ("YYYY-MM-DD"). The last one, `to`, belongs to the period. */
  from: string
  to: string
}

interface GobdBooks {
  /** The name of the business whose books these are. */
  name: string
  period: GobdPeriod
  /** Records by kind. A kind that is missing could not be read: the archive says so. */
  records: Readonly<Record<string, readonly StoredRecord[] | undefined>>
}

export interface GobdFile {
  name: string
  text: string
}

const lineEnd = '\r\n'

/** Auditors get what was stored: a guard against formulas would change it. */
function cellOf({ kind, read }: GobdColumn, row: StoredRecord): string {
  const value = read(row)
  if (value === null || value === undefined) return ''
  if (kind === 'amount') return typeof value === 'number' ? String(value).replace('.', ',') : ''
  if (kind === 'date') return String(value).slice(0, 10)
  if (typeof value === 'boolean') return value ? '"ja"' : '"nein"'
  return `"${String(value).replaceAll('"', '""').replace(/\r?\n/g, ' ')}"`
}

const isIn = ({ day }: GobdTable, record: StoredRecord, { from, to }: GobdPeriod): boolean => {
  if (!day) return true
  const value = String(record[day] ?? '').slice(0, 10)
  return value >= from && value <= to
}

const { compare } = new Intl.Collator('de', { numeric: true })

/** People read these tables, too. */
function inOrder({ day, number }: GobdTable, records: readonly StoredRecord[]): readonly StoredRecord[] {
  const read = (record: StoredRecord, field = '') => String(record[field] ?? '')
  return records.toSorted((one, other) => {
    const days = [read(one, day).slice(0, 10), read(other, day).slice(0, 10)] as const
    return days[0] === days[1] ? compare(read(one, number), read(other, number)) : days[0] < days[1] ? -1 : 1
  })
}

function csvOf(table: GobdTable, records: readonly StoredRecord[], period: GobdPeriod): string {
  const { columns, rowsOf = (record) => [record] } = table
  const wanted = records.filter((record) => isIn(table, record, period))
  const rows = inOrder(table, wanted).flatMap(rowsOf)
  return [
    columns.map(({ name }) => name).join(';'),
    ...rows.map((row) => columns.map((column) => cellOf(column, row)).join(';')),
    '',
  ].join(lineEnd)
}

const element = (name: string, content: string) => `<${name}>${content}</${name}>`
const kinds = {
  text: '<AlphaNumeric/>',
  amount: '<Numeric><Accuracy>4</Accuracy></Numeric>',
  date: '<Date><Format>YYYY-MM-DD</Format></Date>',
}

function describe({ file, title, day, columns }: GobdTable, { from, to }: GobdPeriod): string {
  const range = element('Range', element('From', from) + element('To', to))
  return element(
    'Table',
    [
      element('URL', file) + element('Name', escapeXml(title)),
      day ? element('Validity', range + element('Format', 'YYYY-MM-DD')) : '',
      '<UTF8/><DecimalSymbol>,</DecimalSymbol><DigitGroupingSymbol>.</DigitGroupingSymbol>',
      // The first line names the columns.
      element('Range', element('From', '2')),
      element(
        'VariableLength',
        [
          '<ColumnDelimiter>;</ColumnDelimiter><RecordDelimiter>&#13;&#10;</RecordDelimiter>',
          '<TextEncapsulator>"</TextEncapsulator>',
          ...columns.map(({ name, kind }) => element('VariableColumn', element('Name', name) + kinds[kind])),
        ].join('\n'),
      ),
    ].join('\n'),
  )
}

const indexOf = (name: string, tables: readonly GobdTable[], period: GobdPeriod): string =>
  [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<DataSet>',
    '<Version>1.0</Version>',
    element('DataSupplier', `${element('Name', escapeXml(name))}<Location/><Comment/>`),
    element(
      'Media',
      [element('Name', 'Buchführung'), ...tables.map((table) => describe(table, period))].join('\n'),
    ),
    '</DataSet>',
    '',
  ].join('\n')

/** Names all accounts that the journal of the period uses, also those of which a company has no record of its own. */
function withUsedAccounts({ records, period }: GobdBooks): GobdBooks['records'] {
  const { chartOfAccounts: own, journalEntries: entries = [], expenseCategories = [] } = records
  if (!own) return records
  const journal = gobdTables.find(({ type }) => type === 'journalEntries') as GobdTable
  const known = new Set(own.map(({ number }) => String(number)))
  const legs = entries
    .filter((entry) => isIn(journal, entry, period))
    .flatMap((entry) => journal.rowsOf?.(entry) ?? [])
  const missing = new Set(
    legs.map(({ accountNumber }) => String(accountNumber)).filter((number) => !known.has(number)),
  )
  const usual = Object.entries<readonly ChartEntry[]>(skr04Entries).flatMap(([key, accounts]) => {
    const position = key as StatementPosition
    const [type] = positions[position]
    return accounts.map(([number, name]) => ({ number, name, type, position }))
  })
  const ofCategories = accountsOfCategories(expenseCategories).filter(
    ({ number }) => !usual.some((account) => account.number === number),
  )
  const found = [...usual, ...ofCategories].filter(({ number }) => missing.has(number))
  return { ...records, chartOfAccounts: [...own, ...found] }
}

/** The tables of a period with their description, and a note of what is not among them. */
export function buildGobdFiles(books: GobdBooks): GobdFile[] {
  const { name, period } = books
  const records = withUsedAccounts(books)
  const known = gobdTables.filter(({ type }) => records[type])
  const missing = gobdTables.filter(({ type }) => !records[type])
  return [
    ...known.map((table) => ({ name: table.file, text: csvOf(table, records[table.type] ?? [], period) })),
    { name: 'index.xml', text: indexOf(name, known, period) },
    ...(missing.length
      ? [
          {
            name: 'FEHLT.txt',
            text: [
              'Diese Tabellen waren hier nicht zu lesen. Das ganze Archiv entsteht auf einem Gerät, das angemeldet und online ist:',
              ...missing.map(({ title }) => title),
              '',
            ].join(lineEnd),
          },
        ]
      : []),
  ]
}

/** One line of the list by which anybody can prove that a file is as it was: "<SHA-256>  <name>". */
export async function checksumOf(name: string, bytes: Uint8Array<ArrayBuffer>): Promise<string> {
  return `${toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)))}  ${name}\n`
}

export const checksumFile = 'SHA256SUMS'
/** With the name of the company, where one person has several. */
export const gobdFileName = ({ from, to }: GobdPeriod, company = ''): string =>
  `gobd-z3-${from}_${to}${company && `-${company}`}.zip`
