/*
 * Checks which quotes keep a sub-rental from being cancelled, and how their numbers are put into
 * the message.
 */
import { expect, test } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { checkSubrentalCancellation } from '.'

const quote = (fields: Partial<Quote>): Quote => ({
  id: 'q',
  sourceRefs: [{ kind: 'subrental', id: 'r' }],
  ...fields,
})

test('a sub-rental stays as long as a quote that is built on it does', () => {
  // Only the first two block: 'lost' is declined, and 'other' has the same id 'r' but refers to a
  // project.
  const quotes = [
    quote({ id: 'sent', status: 'sent', quoteNumber: ' AN-7 ' }),
    quote({ id: 'won', status: 'accepted' }),
    quote({ id: 'lost', status: 'declined' }),
    quote({ id: 'other', status: 'sent', sourceRefs: [{ kind: 'project', id: 'r' }] }),
  ]
  expect(checkSubrentalCancellation('r', quotes)).toEqual({
    blockingQuotes: [
      { id: 'sent', status: 'sent', quoteNumber: ' AN-7 ' },
      { id: 'won', status: 'accepted', quoteNumber: null },
    ],
    canCancel: false,
    blockingMessage: 'AN-7, (ohne Nummer)',
  })
  // Without an id no quote is looked at, so nothing blocks.
  expect(checkSubrentalCancellation('', quotes).canCancel).toBe(true)
})
