import { afterAll, beforeAll, expect, test } from 'vitest'
import { inviteToProject, withdrawInvite } from '../../app/src/data/collab/collabProjectMembership'
import { createCollabProjectService } from '../../app/src/data/collab/collabProjectService'
import { fetchStoppedMails, setNewsMails } from '../../app/src/data/notifications/newsByMail'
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
  expect(mail?.text.match(/https?:\/\/\S+/g)).toEqual([
    expect.stringMatching(`/invites\\?id=${inviteId}$`),
    expect.stringMatching(/\/no-mails\/\w+\?kind=invites$/),
  ])

  for (let count = 0; count < 4; count++)
    expect(await send({ ...invite, clientToken: `more ${count}` })).toEqual({ queued: true })
  expect(await send({ ...invite, clientToken: 'last' })).toBe('over_email_send_rate_limit')
  await withdrawInvite(device, inviteId)
  expect(await send({ ...invite, clientToken: 'withdrawn' })).toEqual({ skipped: true })
})

test('people can do without mails that repeat the bell, and still get all others', async () => {
  const { device: owner, user } = await server.signUp('cleo@example.org')
  const { device, user: guest } = await server.signUp('dina@example.org')
  await server.allowSync(user.id)
  await createCollabProjectService(owner, user.id, 'device').register('p2')
  const invitation = { email: 'Dina@example.org', role: 'editor', canViewBudget: false } as const
  const inviteId = await inviteToProject(owner, 'p2', invitation)
  const invite = async (clientToken: string) => {
    const body = { type: 'invite', recipientEmail: invitation.email, data: { inviteId }, clientToken }
    return (await owner.functions.invoke('send-email-notification', { body })).data
  }
  /** What the server wants to tell her of, and what of it becomes a mail. */
  const kindsAfter = async (...kinds: string[]) => {
    await server.sql('delete from private.mails')
    for (const kind of kinds) await server.sql('select private.mail_owner($1, $2)', [guest.id, kind])
    const mails = await server.sql<{ kind: string }>('select kind from private.mails order by id')
    return mails.map(({ kind }) => kind)
  }

  // As older versions switch off all of them.
  await device
    .from('user_preferences')
    .upsert({ id: guest.id, email_notifications_enabled: false })
    .throwOnError()
  expect((await fetchStoppedMails(device)).sort()).toEqual(['comments', 'days', 'invites', 'quotes'])
  expect(await invite('off')).toEqual({ skipped: true })
  expect(await kindsAfter('quoteAccepted', 'passwordChanged', 'quoteDeclined')).toEqual(['passwordChanged'])
  await setNewsMails(device, 'invites', true)
  expect((await fetchStoppedMails(device)).sort()).toEqual(['comments', 'days', 'quotes'])
  expect(await invite('on')).toEqual({ queued: true })
  expect(await kindsAfter('quoteAccepted')).toEqual([])
})

test('a link in the mail ends its kind for its address alone, by one press and without an account', async () => {
  const { device, user } = await server.signUp('fay@example.org')
  await server.allowSync(user.id)
  await createCollabProjectService(device, user.id, 'device').register('p3')
  const ask = async (email: string) => {
    const inviteId = await inviteToProject(device, 'p3', { email, role: 'viewer', canViewBudget: false })
    const body = {
      type: 'invite',
      recipientEmail: email,
      data: { inviteId },
      clientToken: crypto.randomUUID(),
    }
    return (await device.functions.invoke('send-email-notification', { body })).data
  }
  const textsTo = async (address: string) =>
    ((await (await fetch(`${server.address}/api/mails`)).json()) as { to: string; text: string }[])
      .filter(({ to }) => to === address)
      .map(({ text }) => text)
  await ask('gus@example.org')
  const token = /no-mails\/(\w+)\?kind=invites/.exec((await textsTo('gus@example.org'))[0] ?? '')?.[1]
  const stop = `${server.address}/functions/v1/stop-news-mails?token=`
  // Whatever looks through mails opens links.
  expect((await fetch(stop + token, { redirect: 'manual' })).status).toBe(303)
  expect((await fetch(stop + 'a'.repeat(64), { method: 'POST' })).status).toBe(404)
  expect(await ask('gus@example.org')).toEqual({ queued: true })
  const pressed = await fetch(stop + token, { method: 'POST', body: 'List-Unsubscribe=One-Click' })
  expect(await pressed.json()).toEqual({ kind: 'invites' })
  expect(await ask('gus@example.org')).toEqual({ skipped: true })
  expect(await ask('hal@example.org')).toEqual({ queued: true })

  await server.sql("select private.mail_owner($1, 'passwordChanged')", [user.id])
  expect((await textsTo('fay@example.org'))[0]).not.toContain('no-mails')
})

test('every mail is in the language that its reader has chosen, whoever causes it', async () => {
  const { device, user } = await server.signUp('hedda@example.org')
  await device.from('user_preferences').upsert({ id: user.id, locale: 'de' })
  const causes: [cause: () => Promise<{ error: unknown }>, subject: RegExp][] = [
    [() => server.createDevice().auth.resetPasswordForEmail('hedda@example.org'), /Passwort/],
    [
      () => server.createDevice().auth.signUp({ email: 'hedda@example.org', password: 'another good one' }),
      /schon ein Kelvora-Konto/,
    ],
    [() => device.auth.updateUser({ password: 'one more good password' }), /geändert/],
  ]
  for (const [cause, subject] of causes) {
    expect((await cause()).error).toBeNull()
    await expect.poll(async () => (await server.readMail('hedda@example.org')).subject).toMatch(subject)
  }
})
