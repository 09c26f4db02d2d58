import { customerQuotes } from '@/data/records/customerQuotes'
import { getRecord, inOneStep, loadRecords, removeRecord } from '../records'

const isDraft = (id: string) => (getRecord(customerQuotes, id)?.status ?? 'draft') === 'draft'

/** Removes the drafts among them: all else is kept for ten years. Answers how many. */
export async function deleteQuoteDrafts(ids: readonly string[]): Promise<number> {
  await loadRecords(customerQuotes)
  const drafts = ids.filter((id) => getRecord(customerQuotes, id) && isDraft(id))
  inOneStep(() => {
    for (const id of drafts) removeRecord(customerQuotes, id)
  })
  return drafts.length
}

/** Of a draft that somebody opened and left as it was, nothing is worth keeping. */
export async function forgetUntouchedQuote(id: string): Promise<void> {
  const draft = getRecord(customerQuotes, id)
  if (!draft || !isDraft(id)) return
  const { customerSnapshot, lineItems, crewLines, poNumber, publicNotes, notes } = draft
  const isTouched = !!(customerSnapshot?.name || lineItems?.length || crewLines?.length || poNumber)
  if (!isTouched && !publicNotes && !notes) await deleteQuoteDrafts([id])
}
