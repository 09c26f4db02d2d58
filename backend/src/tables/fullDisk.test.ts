import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestServer } from '../../test/startTestServer'
import { isOutOfRoom } from '../files/disk'

vi.mock('../files/disk', async (load) => ({
  ...(await load<typeof import('../files/disk')>()),
  isOutOfRoom: vi.fn(async () => false),
}))

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

test('takes no more rows before the disk is full, and goes on reading', async () => {
  const { device, user } = await server.signUp('ada@example.org')
  const rename = (display_name: string) =>
    device.from('profiles').update({ display_name }).eq('id', user.id).select('display_name')
  expect((await rename('Ada')).data).toEqual([{ display_name: 'Ada' }])

  const seed = await device.rpc('get_my_encryption_seed')

  vi.mocked(isOutOfRoom).mockResolvedValue(true)
  expect(await rename('Bea')).toMatchObject({ status: 507, error: { code: 'server_full' } })
  expect((await device.rpc('get_my_encryption_seed')).data).toBe(seed.data)
  expect((await device.from('profiles').select('display_name')).data).toEqual([{ display_name: 'Ada' }])
  await server.signIn('ada@example.org')

  vi.mocked(isOutOfRoom).mockResolvedValue(false)
  expect((await rename('Bea')).data).toEqual([{ display_name: 'Bea' }])
})
