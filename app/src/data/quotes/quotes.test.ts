/*
 * Checks what may happen to a quote by its status: which moves are allowed, which edits and
 * removals the locks let through, and how two devices' versions merge. The lock cases send one
 * change through heedLocks, which returns it or throws.
 */
import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { heedLocks } from '@/data/changes/locks'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { canTransitionQuoteStatus } from '.'

// An unknown status such as "archived", or none at all, permits no move.
it.each([
  ['draft', 'sent', false],
  ['pending', 'draft', true],
  ['sent', 'draft', false],
  ['expired', 'sent', true],
  ['accepted', 'declined', false],
  ['declined', 'superseded', true],
  ['archived', 'sent', false],
  [undefined, 'sent', false],
])('moves a quote from %s to %s: %s', (from, to, isAllowed) => {
  expect(canTransitionQuoteStatus(from, to)).toBe(isAllowed)
})

/**
 * A null patch stands for a removal, so there is no record afterwards. The result is a function
 * because toThrow has to make the call itself to catch the error.
 */
const edit = (stored: Partial<Quote>, patch: Partial<Quote> | null) => {
  const before: Quote = { id: 'a', total: 100, ...stored }
  const after = patch ? { ...before, ...patch } : undefined
  return () => heedLocks([{ key: 'customerQuotes', id: 'a', before, after }] as never)
}
/**
 * Once the number is asked for, a pending quote can neither be edited nor go back to draft, but it
 * can still take its number and become sent.
 */
const asked = { status: 'pending', numberRequestedAt: '2026-05-01' } as const

it.each<[string, Partial<Quote>, Partial<Quote> | null, boolean]>([
  ['removes a draft', { status: 'draft' }, null, true],
  ['removes one that waits', { status: 'pending' }, null, false],
  ['edits one that waits', { status: 'pending' }, { total: 90 }, true],
  ['takes one back that waits', { status: 'pending' }, { status: 'draft' }, true],
  ['edits one whose number was asked for', asked, { total: 90 }, false],
  ['takes one back whose number was asked for', asked, { status: 'draft' }, false],
  ['gives it its number', asked, { status: 'sent', quoteNumber: 'ANG-2026-0001' }, true],
  ['edits a sent one', { status: 'sent' }, { total: 90 }, false],
  ['removes a sent one', { status: 'sent' }, null, false],
  ['sends one again', { status: 'expired' }, { status: 'sent', validUntil: '2026-06-01' }, true],
  ['takes the answer', { status: 'sent' }, { status: 'accepted', acceptedOptionalSelections: [] }, true],
])('%s', (_, stored, patch, isAllowed) => {
  // An allowed change comes back as the one entry that was put in.
  if (isAllowed) expect(edit(stored, patch)()).toHaveLength(1)
  else expect(edit(stored, patch)).toThrow('closed')
})

it('leaves a cancelled quote cancelled where another device bills it meanwhile', () => {
  const accepted: Quote = { id: 'q', status: 'accepted' }
  const billed: Quote = { ...accepted, status: 'converted_to_invoice', convertedInvoiceId: 'i' }
  const cancelled: Quote = { ...accepted, status: 'cancelled', cancelledByQuoteId: 'storno' }
  // Both directions are tried, as the result must not depend on which device merges.
  for (const sides of [
    { mine: billed, theirs: cancelled },
    { mine: cancelled, theirs: billed },
  ]) {
    // Cancelled wins, yet the id of the invoice stays on the record.
    expect(mergeVersions(customerQuotes, { common: accepted, ...sides })).toMatchObject({
      record: { status: 'cancelled', convertedInvoiceId: 'i' },
      refused: [],
      isLockedOut: true,
    })
  }
})
