import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

test('anybody reports a crash; feedback on a setup waits for an answer before the next', async () => {
  const report = { error_name: 'TypeError', recent_reports: [{ msg: 'Save failed' }], timestamp: new Date() }
  expect((await server.createDevice().from('crash_reports').insert(report)).error).toBeNull()
  const { device, user } = await server.signUp('ada@example.org')
  expect((await device.from('crash_reports').insert(report)).error).toBeNull()
  expect(await server.sql('select error_name from crash_reports')).toHaveLength(2)

  const feedback = { userId: user.id, displayName: 'Ada', setupKey: 'a', camera: 'A', fields: { runtime: 3 } }
  const send = async (setupKey: string) =>
    (await device.from('runtime_feedback').insert({ ...feedback, setupKey })).error?.code
  expect([await send('a'), await send('a'), await send('b')]).toEqual([
    undefined,
    'DUPLICATE_PENDING',
    undefined,
  ])
})

test('strangers write and ask only so often, and nothing that is nested without end', async () => {
  const { anonKey } = (await (await fetch(`${server.address}/api/config`)).json()) as { anonKey: string }
  const deep = `{"error_name":"x","recent_reports":${'['.repeat(100_000)}${']'.repeat(100_000)}}`
  const headers = { authorization: `Bearer ${anonKey}` }
  const answer = await fetch(`${server.address}/rest/v1/crash_reports`, {
    method: 'POST',
    headers,
    body: deep,
  })
  expect(answer.status).toBe(400)
  const stranger = server.createDevice()
  const report = () => stranger.from('crash_reports').insert({ error_name: 'x' })
  const { device } = await server.signUp('eve@example.org')
  const lookUp = (name: number) =>
    device.rpc('get_public_profile_by_email', { email_input: `${name}@example.org` })
  const refusals = async (ask: (index: number) => PromiseLike<{ error: { code: string } | null }>) => {
    for (let index = 0; index < 70; index++) {
      const { error } = await ask(index)
      if (error) return error.code
    }
    return null
  }
  expect([await refusals(report), await refusals(lookUp)]).toEqual([
    'over_request_rate_limit',
    'over_request_rate_limit',
  ])
})
