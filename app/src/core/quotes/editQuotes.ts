import { withQuoteEvent } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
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

/** Whether a draft is as it was when somebody opened it: nothing in it is worth keeping. */
export function isUntouchedQuote(quote: Quote): boolean {
  const { status = 'draft', customerSnapshot, lineItems, crewLines, poNumber, publicNotes, notes } = quote
  const isTouched = !!(customerSnapshot?.name || lineItems?.length || crewLines?.length || poNumber)
  return status === 'draft' && !isTouched && !publicNotes && !notes
}

/** Deletes a draft that somebody opened and left as it was. */
export async function forgetUntouchedQuote(id: string): Promise<void> {
  const quote = getRecord(customerQuotes, id)
  if (quote && isUntouchedQuote(quote)) await deleteQuoteDrafts([id])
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
