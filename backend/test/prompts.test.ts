import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer({ LUMBRISA_RECIPIENT: 'production@example.org' })
})
afterAll(() => server.stop())

const files = [{ filename: '../2027-03-01_01.txt', content: 'Good evening {link}' }]

test('prompts reach the one address of the production, whatever is asked for, and not without end', async () => {
  const send = (body: object) => server.createDevice().functions.invoke('lumbrisa-send', { body })
  const { data } = await send({ episode: 'Three\nBcc: all@example.org', recipient: 'a@example.org', files })
  expect(data).toEqual({ ok: true })
  const [mail] = (await (await fetch(`${server.address}/api/mails`)).json()) as object[]
  expect(mail).toMatchObject({
    to: 'production@example.org',
    subject: 'Lumbrisa, Three Bcc: all@example.org',
    attachments: [{ filename: '.._2027-03-01_01.txt', content: 'Good evening {link}' }],
  })
  const refusalOf = async (body: object) => (await (await send(body)).error?.context.json())?.code
  expect(await refusalOf({ files: [] })).toBe('validation_failed')
  expect(await refusalOf({ files: [{ filename: 'a', content: 'x'.repeat(200_000) }] })).toBe(
    'validation_failed',
  )
  for (let count = 0; count < 9; count++) await send({ files })
  expect(await refusalOf({ files })).toBe('over_email_send_rate_limit')
})
