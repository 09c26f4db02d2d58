import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer({ SUPPORT_ADDRESS: 'support@example.org' })
})
afterAll(() => server.stop())

test('a report reaches support once, whoever it names; who wrote it stands in the mail alone', async () => {
  const stranger = server.createDevice()
  const send = async (body: object) => {
    const { error } = await stranger.functions.invoke('report-bug', { body })
    return error && (await error.context.json()).code
  }
  const report = {
    id: randomUUID(),
    subject: 'Print\nBcc: all@example.org',
    description: 'The {origin} is empty',
    recipient: 'eve@example.org',
    user_email: 'ada@example.org',
    screenshots: [{ name: '../a', data: 'data:image/png;base64,AAAA' }],
  }
  expect([await send(report), await send(report)]).toEqual([null, null])
  const mails = (await (await fetch(`${server.address}/api/mails`)).json()) as object[]
  expect(mails).toMatchObject([
    {
      to: 'support@example.org',
      subject: 'fault: Print Bcc: all@example.org',
      text: expect.stringContaining('From: ada@example.org\n\nThe {origin} is empty'),
      attachments: [{ filename: 'picture-1.png', content: 'AAAA', encoding: 'base64' }],
    },
  ])
  const rows = await server.sql('select * from bug_reports')
  expect(rows).toMatchObject([{ kind: 'fault', screenshot_count: 1 }])
  expect(JSON.stringify(rows)).not.toContain('ada@')
  expect((await stranger.from('bug_reports').select()).error).not.toBeNull()

  const other = () => ({ ...report, id: randomUUID() })
  expect(await send({ ...other(), description: 'x'.repeat(100_000) })).toBe('validation_failed')
  expect(await send({ ...other(), screenshots: [{ data: '/etc/passwd' }] })).toBe('validation_failed')
  for (let count = 0; count < 9; count++) await send(other())
  expect(await send(other())).toBe('over_request_rate_limit')
})
