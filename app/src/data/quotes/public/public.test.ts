/*
 * Checks the customer's side of a quote without a server: waiting times, refusals, the two steps
 * of opening a link, the submission of an answer and its entry into the quote. A stub stands in
 * for the backend's client and gives one fixed answer whatever is asked, so the tests cover how
 * answers are read and not what is sent. The clock stands still, because waiting times are counted
 * from now.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { createAcceptQuoteSubmitter } from './createAcceptQuoteSubmitter'
import { parseRetryAfter } from './parseRetryAfter'
import { classifyError, fetchQuotePublicView, submitPostalCodeChallenge } from './postalCodeChallenge'
import { type QuoteAnswerEvent, withAnswer } from './withAnswer'

/**
 * The header dates below are chosen against this moment: 12:02:00 is 120 seconds ahead, and
 * 11:00:00 is past, so its wait is 0 and not -3600.
 */
const now = Date.parse('2026-03-05T12:00:00Z')
beforeEach(() => {
  vi.useFakeTimers({ now })
})
afterEach(() => {
  vi.useRealTimers()
})

const answering = (data: unknown, error: unknown = null) => ({
  functions: { invoke: async () => ({ data, error }) } as never,
})

it.each([
  ['120', 120],
  ['Thu, 05 Mar 2026 12:02:00 GMT', 120],
  ['Thu, 05 Mar 2026 11:00:00 GMT', 0],
  ['soon', null],
])('waits as long as the header "%s" says', (value, seconds) => {
  // The header is read from a plain object and from a real Response, since parseRetryAfter has a
  // branch for each.
  expect(parseRetryAfter({ headers: { 'Retry-After': value } }).retryAfterSeconds).toBe(seconds)
  expect(parseRetryAfter(new Response(null, { headers: { 'retry-after': value } })).retryAfterSeconds).toBe(
    seconds,
  )
})

it.each([
  [401, { locked: false, error: 'no' }, { locked: false, detail: 'no' }],
  [429, { locked: false }, { locked: true }],
  [410, { code: 'withdrawn' }, { name: 'PublicLinkExpiredError', code: 'withdrawn' }],
  [404, {}, { name: 'PublicLinkNotFoundError' }],
])('tells a refusal with status %s', (status, body, problem) => {
  const call = { error: { message: 'failed', context: { status } } }
  expect(() => classifyError(call, body, true)).toThrow(expect.objectContaining(problem))
})

// The same closed answer goes to both functions: the first returns normally, the second rejects.
// An empty postal code fails before the client is called.
it('takes an answer for wrong only where a postal code was sent', async () => {
  const closed = answering({ valid: false, requiresPostalCode: true, customerInitials: null })
  expect(await fetchQuotePublicView(closed, 't')).toMatchObject({ customerInitials: null })
  await expect(submitPostalCodeChallenge(closed, 't', '1')).rejects.toMatchObject({ locked: false })
  const named = answering({ quote: { customerSnapshot: { name: 'mira' } } })
  expect(await fetchQuotePublicView(named, 't')).toMatchObject({ customerInitials: 'M' })
  await expect(submitPostalCodeChallenge(closed, 't', '')).rejects.toThrow('postalCode is required')
})

it.each([
  [{ retrievablePdfUrl: 'u' }, { ok: true, retrievablePdfUrl: 'u' }],
  [{ ok: false }, { ok: false, error: 'Submission failed' }],
  [null, { ok: false, error: 'Submission failed' }],
])('reads %j as the answer to a submission', async (data, expected) => {
  const submit = createAcceptQuoteSubmitter(answering(data), 't')
  expect(await submit({ answer: 'accepted', linkId: 'l' })).toEqual(expected)
})

it('writes an answer once, and only into a quote that is known as sent', () => {
  const event: QuoteAnswerEvent = {
    id: 'e',
    quote_id: 'q',
    answer: 'accepted',
    alternatives: { lenses: 'new' },
    options: [],
    decline_reason: null,
    signer_name: 'Mira',
    answered_at: '2026-03-05T23:30:00Z',
  }
  const quote = (status: Quote['status']): Quote => ({ id: 'q', status })
  expect(withAnswer(quote('pending'), event)).toBeUndefined()
  const accepted = withAnswer(quote('sent'), event) as Quote
  expect(accepted).toMatchObject({ status: 'accepted', acceptedOptionalSelections: [] })
  // `toBe` asks for the very same object, so a repeated event must not even make a copy.
  expect(withAnswer(accepted, event)).toBe(accepted)
  // Another device had noted the last day as over before it heard of the answer.
  expect(withAnswer(quote('expired'), event)?.status).toBe('accepted')
  // A cancelled quote keeps its status although the answer arrives.
  expect(withAnswer(quote('cancelled'), event)?.status).toBe('cancelled')
})
