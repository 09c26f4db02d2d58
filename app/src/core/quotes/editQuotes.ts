import { withQuoteEvent } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, inOneStep, loadRecords, removeRecord, updateRecord } from '../records'
import { whenSaved } from '../state'

const isDraft = (id: string) => (getRecord(customerQuotes, id)?.status ?? 'draft') === 'draft'

/** Deletes those of the quotes that are drafts, and answers how many. All others are kept for ten years. */
export async function deleteQuoteDrafts(ids: readonly string[]): Promise<number> {
  await loadRecords(customerQuotes)
  const drafts = ids.filter((id) => getRecord(customerQuotes, id) && isDraft(id))
  inOneStep(() => {
    for (const id of drafts) removeRecord(customerQuotes, id)
  })
  return drafts.length
}

/** Deletes a draft that somebody opened and left as it was: nothing in it is worth keeping. */
export async function forgetUntouchedQuote(id: string): Promise<void> {
  const draft = getRecord(customerQuotes, id)
  if (!draft || !isDraft(id)) return
  const { customerSnapshot, lineItems, crewLines, poNumber, publicNotes, notes } = draft
  const isTouched = !!(customerSnapshot?.name || lineItems?.length || crewLines?.length || poNumber)
  if (!isTouched && !publicNotes && !notes) await deleteQuoteDrafts([id])
}

/** Notes that a mail has left. The same one may be told twice. */
export async function noteQuoteMailed(
  id: string,
  { messageId, recipients }: { messageId: string; recipients: string[] },
): Promise<void> {
  await loadRecords(customerQuotes)
  updateRecord(
    customerQuotes,
    id,
    (quote) =>
      withQuoteEvent(quote, {
        id: stableId(`mail ${messageId}`),
        at: nowIso(),
        action: 'mailed',
        details: { recipients },
      }),
    { isAutomatic: true },
  )
  await whenSaved()
}
