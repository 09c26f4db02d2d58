import type { ImportBatch } from '@/data/accounting/import'
import { contacts } from '@/data/records/contacts'
import { generateId } from '@/shared/utils/generateId'
import { createBreather } from '@/shared/utils/inSlices'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, inOneStep, patchRecords } from '../records'
import { type ImportFile, type ImportPlan, planImport } from './planImport'
import { noteBatch } from './settings'

/** How many records are written at once, so that the page stays smooth. */
const sliceSize = 250

/**
 * Brings a file into the books. Its batch is noted first: what a page that dies has written by then can be taken back,
 * and the same file brings the rest.
 */
export async function runImport(
  given: ImportFile,
  onProgress: (share: number) => void = () => {},
): Promise<{ batch: ImportBatch; plan: ImportPlan }> {
  const at = nowIso()
  const id = given.file === 'quotes' ? `sevdesk-angebote-${at}` : `sevdesk-${given.file}-${generateId()}`
  const plan = await planImport(given, id)
  const { kind, records, additions } = plan
  const batch: ImportBatch = { id, fileType: given.file, created: records.length, at }
  const quietly = { isAutomatic: true }
  if (records.length) noteBatch(batch)
  patchRecords(contacts, additions, quietly)
  const breathe = createBreather()
  for (let start = 0; start < records.length; start += sliceSize) {
    inOneStep(() => {
      for (const record of records.slice(start, start + sliceSize)) addRecord(kind, record, quietly)
    }, quietly)
    onProgress(Math.min(1, (start + sliceSize) / records.length))
    await breathe()
  }
  return { batch, plan }
}
