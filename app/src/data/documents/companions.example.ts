/*
 * Adds a text file to the project as a script and lays what queueing its cloud copy returns over
 * the new record, so those values win.
 */
import { getCurrentUid } from '@/data/auth'
import type { Example } from '../companions'
import { queueCloudCopy } from './services/cloudCopies'
import { addDocument } from './services/projectDocumentService'

export const example: Example = async ({ id }, text) => {
  const paper = new File([text], `${text}.txt`, { type: 'text/plain' })
  const added = await addDocument(paper, id, 'script', { uploadedBy: getCurrentUid() ?? '' })
  return { documents: [{ ...added, ...(await queueCloudCopy(added, id)) }] }
}
