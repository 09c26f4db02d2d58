/*
 * Checks that answers and expired days are written only after changes from other devices have come
 * in. The backend is replaced by a few objects that return one accepted answer, while the records
 * and the sync state are the real ones. The outbox is marked busy first, the other changes arrive
 * meanwhile, and then it is released.
 */
import { expect, test, vi } from 'vitest'
import { addRecord, getRecord, loadRecords, updateRecord } from '@/core/records'
import type { BackendClient } from '@/data/backendClient'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { syncEngineState } from '@/data/sync'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { followQuoteAnswers } from './followQuoteAnswers'

const answer = {
  quote_id: 'billed',
  answer: 'accepted',
  alternatives: {},
  options: [],
  answered_at: '2026-06-02',
}
const question = {
  select: () => question,
  gt: () => question,
  order: () => question,
  throwOnError: async () => ({ data: [{ id: 'yes', ...answer }] }),
}
const channel = { on: () => channel, subscribe: (tell: (state: string) => void) => tell('SUBSCRIBED') }
const client = { from: () => question, realtime: { setAuth: async () => {} }, channel: () => channel }
vi.mock('@/data/backendClient', async (original) => ({
  ...(await original<object>()),
  loadBackendClient: async () => client as unknown as BackendClient,
}))
// Must be the uid given to `followQuoteAnswers`, which does no work while somebody else is signed
// in.
vi.mock('@/data/auth', async (original) => ({ ...(await original<object>()), getCurrentUid: () => 'me' }))

test('a device that was away hears first what others have done with a quote since it was sent', async () => {
  Object.assign(syncEngineState, { isOnline: true, isProcessingOutbox: true })
  await loadRecords(customerQuotes)
  const sent: Partial<Quote> = { status: 'sent', validUntil: '2026-06-01', quoteNumber: 'Q-1' }
  for (const id of ['billed', 'renewed', 'over']) addRecord(customerQuotes, { ...sent, id })
  await followQuoteAnswers('me')
  // One turn for the work to start: code that didn't wait would write now, on the old records.
  await new Promise((resolve) => setTimeout(resolve))
  const received = { received: true }
  updateRecord(customerQuotes, 'billed', { status: 'converted_to_invoice' }, received)
  updateRecord(customerQuotes, 'renewed', { validUntil: '2999-01-01' }, received)
  syncEngineState.isProcessingOutbox = false
  updatePublicStatus()
  const statusOf = (id: string) => getRecord(customerQuotes, id)?.status
  // Quotes expire only after the waiting answers are dealt with, so once this one is over the
  // other two are settled.
  await vi.waitFor(() => expect(statusOf('over')).toBe('expired'))
  expect(statusOf('renewed')).toBe('sent')
  expect(statusOf('billed')).toBe('converted_to_invoice')
})
