import type { SupabaseClient } from '@supabase/supabase-js'
import { afterAll, beforeAll, expect, test } from 'vitest'
import sendEmailNotification from '../functions/send-email-notification'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

/** What the sender may read: one row of each table. */
const readerOf = (rows: Record<string, object | null>) =>
  ({
    from: (table: string) => {
      const query = {
        select: () => query,
        throwOnError: () => query,
        eq: () => query,
        maybeSingle: async () => ({ data: rows[table] ?? null }),
      }
      return query
    },
  }) as unknown as SupabaseClient

test('an invitation reaches its own address once, in words that lead nowhere else', async () => {
  const { user } = await server.signUp('ada@example.org')
  const send = async (body: object, rows: Record<string, object | null> = {}) => {
    const request = new Request('http://server', { method: 'POST', body: JSON.stringify(body) })
    const response = await sendEmailNotification(request, {
      caller: { uid: user.id, sessionId: '' },
      networkAddress: '',
      setting: () => undefined,
      asService: server.service,
      asCaller: readerOf({
        project_invites: { id: 'i1', project_id: 'p1', email: 'bea@example.org' },
        projects: { project_name: 'Dune\r\nBcc: all@example.org, see evil.example' },
        profiles: { display_name: 'Ada' },
        ...rows,
      }),
    })
    return response.json()
  }
  const invite = { type: 'invite', recipientEmail: 'stranger@example.org', data: { inviteId: 'i1' } }
  expect(await send({ ...invite, clientToken: 'once' })).toEqual({ queued: true })
  expect(await send({ ...invite, clientToken: 'once', attempt: 2 })).toEqual({ skipped: true })
  expect(await send({ ...invite, clientToken: 'b' }, { project_invites: null })).toEqual({ skipped: true })
  for (const type of ['newsletter', 'notificationMail', '../texts', undefined])
    expect(await send({ ...invite, type, clientToken: 'c' })).toMatchObject({ code: 'validation_failed' })

  const mails: { to: string; subject: string; text: string }[] = JSON.parse(
    await (await fetch(`${server.address}/api/mails`)).text(),
  )
  const [mail, ...others] = mails.filter(({ to }) => !to.startsWith('ada@'))
  expect(others).toEqual([])
  expect(mail?.to).toBe('bea@example.org')
  expect(mail?.subject).not.toMatch(/[\r\n]|evil\.example/)
  expect(mail?.text.match(/https?:\/\/\S+/g)).toEqual([expect.stringMatching(/\/invites\?id=i1$/)])

  for (let count = 0; count < 4; count++)
    expect(await send({ ...invite, clientToken: `more ${count}` })).toEqual({ queued: true })
  expect(await send({ ...invite, clientToken: 'last' })).toMatchObject({ code: 'over_email_send_rate_limit' })
})
