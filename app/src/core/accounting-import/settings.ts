import {
  appendBatchLog,
  type ImportBatch,
  type SevdeskFile,
  type SevdeskMapping,
} from '@/data/accounting/import'
import { hashString53 } from '@/data/banking'
import { preferences } from '@/data/records/preferences'
import { getSingle, updateSingle, useSingle } from '../records'

const read = () => getSingle(preferences).accountingImport ?? {}
const write = (changes: ReturnType<typeof read>): void =>
  updateSingle(
    preferences,
    (own) => ({ ...own, accountingImport: { ...own.accountingImport, ...changes } }),
    { isAutomatic: true },
  )

/** What was imported, the newest first. */
export const useImportBatches = (): readonly ImportBatch[] =>
  useSingle(preferences).accountingImport?.batches ?? []

export const noteBatch = (batch: ImportBatch): void =>
  write({ batches: appendBatchLog(read().batches ?? [], batch) })

export const forgetBatch = (batchId: string): void =>
  write({ batches: (read().batches ?? []).filter(({ id }) => id !== batchId) })

/** What somebody chose for the categories of the other program. */
export const knownCategories = (): Readonly<Record<string, string>> => read().categories ?? {}
export const rememberCategories = (chosen: Readonly<Record<string, string>>): void =>
  write({ categories: { ...read().categories, ...chosen } })

const nameOf = (file: SevdeskFile, header: readonly string[]) => `${file}-${hashString53(header.join('\n'))}`

/** Which column held what, when somebody imported a file with these columns before. */
export const knownMapping = (file: SevdeskFile, header: readonly string[]): SevdeskMapping | undefined =>
  read().columns?.[nameOf(file, header)]
export const rememberMapping = (
  file: SevdeskFile,
  header: readonly string[],
  mapping: SevdeskMapping,
): void => write({ columns: { ...read().columns, [nameOf(file, header)]: mapping } })
