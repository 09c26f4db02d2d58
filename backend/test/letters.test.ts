import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { recordMahnungSent } from '../../app/src/data/mail/services/recordMahnungSent'
import { createSender } from '../src/mail/outbox'
import { startMailServer } from './mailServer'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
let mails: Awaited<ReturnType<typeof startMailServer>>
beforeAll(async () => {
  server = await startTestServer()
  mails = await startMailServer()
})
afterAll(async () => {
  mails.stop()
  await server.stop()
})

const pdf = new Blob(['%PDF-1.7 äöü'], { type: 'application/pdf' })
type Device = Awaited<ReturnType<typeof server.signUp>>['device']

const letter = {
  to: ['kunde@example.org'],
  subject: 'Rechnung {origin}\r\nBcc: all@example.org',
  text: 'Hallo **Łukasz** <b>{EMAIL} $&</b>\n- eins\n- zwei',
  senderName: 'Kranich\r\nFilm',
}
const send = async (device: Device, clientToken: string, data: object = {}, type = 'invoice') => {
  const body = { type, clientToken, data: { ...letter, ...data } }
  const { data: answer, error } = await device.functions.invoke('send-email-notification', { body })
  return error ? (await error.context.json()).code : answer.messageId
}
/** Links to files lead where people open the application. */
const readFile: typeof fetch = (url) =>
  fetch(`${server.address}${new URL(String(url)).href.replace(/^\w+:\/\/[^/]+/, '')}`)
const sendWaiting = async () =>
  createSender(mails.url, server.address, readFile)((await server.openDatabase()).database)

test('a letter leaves once with its files, in the words of its sender, who gets the answers', async () => {
  const { device, user } = await server.signUp('ada@example.org')
  const path = `${user.id}/a`
  expect((await device.storage.from('letter-files').upload(path, pdf)).error).toBeNull()
  const files = [{ path, name: 'RE/7: ü.exe' }]
  const first = await send(device, 'one', { files, ccSelf: true, replyTo: 'buero@example.org' })
  expect(first).toMatch(/^<.+@.+>$/)
  // A lost answer, and a second press.
  expect([await send(device, 'one', { text: 'Other words' }), await send(device, 'two')]).toEqual([
    first,
    first,
  ])

  expect(await sendWaiting()).toMatchObject({ failed: 0 })
  const found = (await mails.readAll()).filter(({ to }) => to.includes('kunde@example.org'))
  expect(found).toMatchObject([
    {
      to: ['kunde@example.org', 'ada@example.org'],
      messageId: first,
      subject: 'Rechnung {origin} Bcc: all@example.org',
      from: { name: 'Kranich Film (Kelvora)' },
      replyTo: [{ address: 'ada@example.org' }, { address: 'buero@example.org' }],
      attachments: [{ filename: 'RE-7- ü.pdf', mimeType: 'application/pdf' }],
    },
  ])
  expect(Buffer.from(found[0]?.attachments[0]?.content as ArrayBuffer).toString()).toBe('%PDF-1.7 äöü')
  expect(found[0]?.html).toContain(
    '<strong>Łukasz</strong> &lt;b&gt;{EMAIL} $&amp;&lt;/b&gt;</p><ul><li>eins</li><li>zwei</li></ul>',
  )
})

test('refuses what is no letter, foreign files, and more than ten an hour to one address', async () => {
  const { device } = await server.signUp('bea@example.org')
  const owner = await server.signUp('carl@example.org')
  await owner.device.storage.from('letter-files').upload(`${owner.user.id}/a`, pdf)
  const refused = [
    { to: [] },
    { to: ['a@example.org\nBcc: b@example.org'] },
    { cc: Array.from({ length: 11 }, (_, place) => `a${place}@example.org`) },
    { subject: ' ' },
    { files: [{ path: `${owner.user.id}/a`, name: 'a' }] },
  ]
  for (const data of refused)
    expect(await send(device, 'bad', data), JSON.stringify(data)).toBe('validation_failed')
  for (let count = 0; count < 10; count++)
    expect(await send(device, `letter ${count}`, { text: `${count}` })).toMatch(/^</)
  expect(await send(device, 'letter 10', { text: '10' })).toBe('too_many_to_one')
  expect(await send(device, 'letter 10', { text: '10', to: ['other@example.org'] })).toMatch(/^</)
  await server.sql("update auth.users set email_confirmed_at = null where email = 'bea@example.org'")
  expect(await send(device, 'last', { text: 'last' })).toBe('email_not_confirmed')
})

test('notes once which mail brought a reminder, and ignores one that is gone', async () => {
  const { device } = await server.signUp('eva@example.org')
  const letter = { p_letter_id: 'm1', p_invoice_id: 're-7', p_stage: 1, p_seal: 'a'.repeat(64) }
  expect((await device.rpc('issue_mahnung', letter)).error).toBeNull()
  const record = (mahnungId: string, messageId: string) =>
    recordMahnungSent({ invoiceId: 're-7', mahnungId, messageId, backend: device })
  for (const [id, message] of [
    ['m1', '<a>'],
    ['m1', '<b>'],
    ['gone', '<c>'],
  ] as const)
    await record(id, message)
  expect((await device.from('issued_reminders').select('letter_id, message_id')).data).toEqual([
    { letter_id: 'm1', message_id: '<a>' },
  ])
})

test('tells the sender whom a letter did not reach', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { device } = await server.signUp('dora@example.org')
  await send(device, 'lost', { to: ['nobody@example.org'], subject: 'Angebot 7' }, 'quote')
  await sendWaiting()
  await sendWaiting()
  const told = (await mails.readAll()).find(({ subject }) => subject === 'A mail did not arrive')
  expect([told?.to, told?.text]).toEqual([['dora@example.org'], expect.stringMatching(/Angebot 7.*nobody@/)])
})
