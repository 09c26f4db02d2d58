import { hashText } from '@common/hashes'
import { quoteTerms } from '@/data/records/quoteTerms'
import { addRecord, getRecord, loadRecords } from '../records'

/** Keeps a text as a version that quotes can name, by the id that it answers. The same text is the same version. */
export async function keepTerms(text: string): Promise<string> {
  const written = text.trim()
  const [id] = await Promise.all([hashText(written), loadRecords(quoteTerms)])
  if (!getRecord(quoteTerms, id)) addRecord(quoteTerms, { id, text: written }, { isAutomatic: true })
  return id
}

/** The terms that a quote names, word for word. */
export async function readTerms(id: string | null | undefined): Promise<string | undefined> {
  if (!id) return undefined
  await loadRecords(quoteTerms)
  return getRecord(quoteTerms, id)?.text
}
