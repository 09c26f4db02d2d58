import { afterAll, beforeAll, expect, test } from 'vitest'
import { inviteToProject, withdrawInvite } from '../../app/src/data/collab/collabProjectMembership'
import { createCollabProjectService } from '../../app/src/data/collab/collabProjectService'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

test('an invitation reaches its own address once, in words that lead nowhere else', async () => {
  const { device, user } = await server.signUp('ada@example.org')
  await server.allowSync(user.id)
  const service = createCollabProjectService(device, user.id, 'device')
  await service.register('p1')
  const name = 'Dune\r\nBcc: all@example.org, see evil.example'
  await service.updateSnapshot('p1', 'project', {
    baseVersion: null,
    hash: 'a',
    schemaVersion: 1,
    data: { id: 'p1', name },
  })
  const invitation = { email: 'bea@example.org', role: 'editor', canViewBudget: false } as const
  const inviteId = await inviteToProject(device, 'p1', invitation)
  const invite = { type: 'invite', recipientEmail: 'stranger@example.org', data: { inviteId } }
  const send = async (body: object, sender = device) => {
    const { data, error } = await sender.functions.invoke('send-email-notification', { body })
    return error ? (await error.context.json()).code : data
  }
  const stranger = (await server.signUp('eve@example.org')).device
  expect(await send({ ...invite, clientToken: 'once' }, stranger)).toEqual({ skipped: true })
  expect(await send({ ...invite, clientToken: 'once' }, server.createDevice())).toBe('no_authorization')
  expect(await send({ ...invite, clientToken: 'once' })).toEqual({ queued: true })
  expect(await send({ ...invite, clientToken: 'once', attempt: 2 })).toEqual({ skipped: true })
  for (const type of ['newsletter', 'notificationMail', '../texts', undefined])
    expect(await send({ ...invite, type, clientToken: 'c' })).toBe('validation_failed')

  const mails: { to: string; subject: string; text: string }[] = JSON.parse(
    await (await fetch(`${server.address}/api/mails`)).text(),
  )
  const [mail, ...others] = mails.filter(({ to }) => !/^(ada|eve)@/.test(to))
  expect(others).toEqual([])
  expect(mail?.to).toBe('bea@example.org')
  expect(mail?.subject).toContain('Dune')
  expect(mail?.subject).not.toMatch(/[\r\n]|evil\.example/)
  expect(mail?.text.match(/https?:\/\/\S+/g)).toEqual([expect.stringMatching(`/invites\\?id=${inviteId}$`)])

  for (let count = 0; count < 4; count++)
    expect(await send({ ...invite, clientToken: `more ${count}` })).toEqual({ queued: true })
  expect(await send({ ...invite, clientToken: 'last' })).toBe('over_email_send_rate_limit')
  await withdrawInvite(device, inviteId)
  expect(await send({ ...invite, clientToken: 'withdrawn' })).toEqual({ skipped: true })
})
