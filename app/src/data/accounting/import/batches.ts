import type { SevdeskFile } from './columns'
import { isImportedRecord } from './isImportedRecord'

/** One import, which can be taken back as a whole. */
export interface ImportBatch {
  id: string
  fileType: SevdeskFile
  /** How many records came with it. */
  created: number
  /** ISO 8601 */
  at: string
}

const mostBatches = 20

/** The newest first. */
export const appendBatchLog = (log: readonly ImportBatch[], batch: ImportBatch): ImportBatch[] =>
  [batch, ...log.filter(({ id }) => id !== batch.id)].slice(0, mostBatches)

interface Imported {
  importedFrom?: string
  importBatchId?: string
}

/** What somebody has written here stays, whatever its batch is called. */
export const isOfBatch = (record: Imported, batchId: string): boolean =>
  isImportedRecord(record) && record.importBatchId === batchId
