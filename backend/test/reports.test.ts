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
