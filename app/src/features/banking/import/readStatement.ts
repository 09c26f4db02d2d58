import type { ColumnMapping, CsvFault, CsvTable, StatementLine, TableForm } from '@/data/banking'
import { doubtfulDay, readCsvLines, readCsvTable } from '@/data/banking'
import type { CamtStatement } from '@/data/banking/import/readCamt'
import { throughSteps } from '@/shared/utils/inSlices'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { joinStatements } from './joinStatements'
import { openFiles } from './openFiles'

const megabyte = 1024 * 1024
export const largestCsv = 10
export const largestXml = 25

/** What a file says about one account. */
export interface ReadStatement {
  iban: string | null
  lines: StatementLine[]
  faults: CsvFault[]
  pending: number
  /** Where a table says no IBAN, others of the same bank with the same columns belong to the same account. */
  table?: TableForm
  /** What an XML statement or a connected bank says of it; other formats say nothing. */
  camt?: Pick<CamtStatement, 'currency' | 'from' | 'to' | 'opening' | 'closing'>
}

export type ReadFile =
  | {
      kind: 'statements'
      source: 'csv' | 'camt053' | 'sync'
      bank: string | null
      statements: ReadStatement[]
      /** What somebody has said of its columns, and may say otherwise. */
      asked?: { table: CsvTable; known: ColumnMapping }
    }
  /** Nobody knows the columns of this bank yet. */
  | { kind: 'columns'; table: CsvTable; known?: ColumnMapping | undefined }
  | {
      kind: 'refused'
      reason: 'tooLarge' | 'notXml' | 'notCamt' | 'empty'
      /** Which of several files it is. */
      file?: string
      /** It tells of payments that a statement has, too. */
      isBesideStatement?: boolean
    }

async function readTable(
  table: CsvTable,
  mapping: ColumnMapping | undefined,
  signal: AbortSignal,
): Promise<ReadFile> {
  const { lines, faults, pending } = await throughSteps(readCsvLines(table, mapping), signal)
  if (!lines.length && !faults.length) return { kind: 'refused', reason: 'empty' }
  const bank = table.preset?.name ?? null
  const form = { bank, columns: table.columns.join('\n') }
  const statement = { iban: table.accountIban, lines, faults, pending, table: form }
  return { kind: 'statements', source: 'csv', bank, statements: [statement] }
}

/** Reads several files, and archives of them, as one import. */
export async function readStatementFiles(
  files: readonly File[],
  knownColumns: KnownColumns,
  signal: AbortSignal,
): Promise<ReadFile> {
  let opened: File[]
  try {
    opened = await openFiles(files)
  } catch (error) {
    return { kind: 'refused', reason: error instanceof RangeError ? 'tooLarge' : 'notXml' }
  }
  const statements: ReadStatement[] = []
  let read: ReadFile = { kind: 'refused', reason: 'empty' }
  for (const file of opened) {
    const answer = await readStatementFile(file, knownColumns, signal)
    // A day without payments stops nothing; a question does, and so does a file that can't be read.
    if (answer.kind === 'refused' && opened.length > 1) {
      if (answer.isBesideStatement && !statements.length) read = answer
      if (answer.isBesideStatement || answer.reason === 'empty') continue
      return { ...answer, file: file.name }
    }
    if (answer.kind !== 'statements') return answer
    statements.push(...answer.statements)
    read = answer
  }
  return read.kind === 'statements' ? { ...read, statements: joinStatements(statements) } : read
}

type KnownColumns = (columns: readonly string[]) => ColumnMapping | undefined

/** Reports within a day and notices of single payments, camt.052 and camt.054: Swiss banks pack them with the statement. */
const otherMessages = /<(?:\w+:)?BkToCstmr(?:AcctRpt|DbtCdtNtfctn)>/

/** Reads a file as what it is, whatever its name says. */
async function readStatementFile(
  file: File,
  knownColumns: KnownColumns,
  signal: AbortSignal,
): Promise<ReadFile> {
  if (file.size > largestXml * megabyte) return { kind: 'refused', reason: 'tooLarge' }
  const text = await readTextFile(file)
  signal.throwIfAborted()
  if (/^\s*</.test(text.slice(0, 200))) {
    const { CamtError, readCamt } = await import('@/data/banking/import/readCamt')
    try {
      const { statements } = await throughSteps(readCamt(text), signal)
      return {
        kind: 'statements',
        source: 'camt053',
        bank: null,
        statements: statements.map((camt) => ({
          iban: camt.iban,
          lines: camt.rows,
          faults: [],
          camt,
          pending: camt.entries - camt.rows.length,
        })),
      }
    } catch (error) {
      if (error instanceof CamtError)
        return {
          kind: 'refused',
          reason: error.reason,
          ...(otherMessages.test(text) && { isBesideStatement: true }),
        }
      throw error
    }
  }
  if (file.size > largestCsv * megabyte) return { kind: 'refused', reason: 'tooLarge' }
  const table = await throughSteps(readCsvTable(text), signal)
  if (!table.rows.length) return { kind: 'refused', reason: 'empty' }
  // What somebody has said before this bank was known still counts: their payments would read otherwise, and come twice.
  const known = knownColumns(table.columns)
  if (table.preset && !known) return readTable(table, table.preset.mapping, signal)
  // Whoever chose the columns before dates were asked about has to answer that.
  if (!known || doubtfulDay(table, known)) return { kind: 'columns', table, known }
  const read = await readTable(table, known, signal)
  return read.kind === 'statements' ? { ...read, asked: { table, known } } : read
}
