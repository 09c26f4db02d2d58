/*
 * Queues one mail, reads it back from the side effect queue, and then calls the handler for its
 * kind directly with the backend client mocked. Kind, payload and token of each delivery come from
 * that stored entry, and the mocked answers are used up in order, so the steps depend on their
 * sequence.
 */
import { FunctionsHttpError } from '@supabase/supabase-js'
import { expect, it, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import { isPutOff } from '@/data/sync/outbox/classifySyncError'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { enqueueEmailNotification } from './emailQueue'
import { sideEffects } from './sideEffects'

vi.mock('@/data/backendClient')

it('queues mails that reach somebody, and hands them to the server with the same token each time', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  expect(await enqueueEmailNotification('invite', null)).toMatchObject({ queued: false, id: -1 })
  const queued = await enqueueEmailNotification('invite', null, undefined, 'bea@example.org')
  const [{ kind, payload, clientToken } = { kind: '', payload: {}, clientToken: '' }, ...others] =
    await listSideEffects()
  // No other entries: the request without a recipient, made first, left nothing in the queue.
  expect([others, clientToken]).toEqual([[], queued.clientToken])

  const invoke = vi.fn().mockResolvedValueOnce({ error: new Error('the mail server sleeps') })
  // The first delivery fails before `invoke` is reached, so the answers lined up for `invoke`
  // begin with the second.
  vi.mocked(needBackendClient)
    .mockRejectedValueOnce(new TypeError('Network error'))
    .mockResolvedValue({ functions: { invoke } } as never)
  const deliver = (attempt: number, what = payload) => sideEffects[kind]?.(what, { clientToken, attempt })
  await expect(deliver(1)).rejects.toThrow('Network error')
  await expect(deliver(2)).rejects.toThrow('sleeps')
  const tooMany = { code: 'over_email_send_rate_limit', message: 'You have sent too many mails.' }
  const refused = new FunctionsHttpError(Response.json(tooMany, { status: 403 }))
  invoke.mockResolvedValueOnce({ error: refused })
  expect(await Promise.resolve(deliver(2)).catch(isPutOff)).toBe(true) // It goes an hour later.
  // A skipped mail counts as delivered: the handler resolves instead of throwing.
  invoke.mockResolvedValue({ data: { skipped: true }, error: null })
  await deliver(3)
  const body = {
    type: 'invite',
    recipientUid: null,
    recipientEmail: 'bea@example.org',
    data: {},
    clientToken,
  }
  expect(invoke).toHaveBeenLastCalledWith('send-email-notification', {
    body: { ...body, attempt: 3 },
    signal: expect.any(AbortSignal), // one that hangs would hold up all others
  })
  // Without a type nothing goes out: `invoke` stays at three calls, and the second warning joins
  // that of the refused request above.
  await deliver(1, { recipientUid: 'me' })
  expect([invoke.mock.calls.length, warn.mock.calls.length]).toEqual([3, 2])
})
