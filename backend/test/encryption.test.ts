import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

it('gives a person the same seed on all devices, and nobody else’s', async () => {
  const phone = await server.signUp('ada@example.org')
  const laptop = await server.signIn('ada@example.org')
  const stranger = await server.signUp('bea@example.org')
  const seedFor = async ({ device }: { device: typeof phone.device }) =>
    (await device.functions.invoke('get-encryption-seed')).data?.seedHex
  const seed = await seedFor(phone)
  expect(seed).toMatch(/^[0-9a-f]{64}$/)
  expect(await seedFor(laptop)).toBe(seed)
  expect(await seedFor(stranger)).not.toBe(seed)
})

it('replaces a data key only after it was given up, and keeps that', async () => {
  const { device, user } = await server.signUp('cleo@example.org')
  const keys = device.from('encryption_keys')
  const row = (key_id: string) => ({
    user_id: user.id,
    key_id,
    kdf: 'argon2id',
    kdf_params: {},
    password_salt: '',
    password_wrapped_dek: '',
    recovery_salt: '',
    recovery_wrapped_dek: '',
  })
  const first = randomUUID()
  const second = randomUUID()
  const change = async (changes: object) =>
    (await device.from('encryption_keys').update(changes).eq('user_id', user.id)).error?.code
  expect((await keys.insert(row(first))).error).toBeNull()
  expect((await keys.insert(row(second))).error?.code).toBe('23505')
  expect(await change({ key_id: second })).toBe('data_key_in_use')
  expect(await change({ password_salt: 'new' })).toBeUndefined()
  expect(await change({ released_keys: { [first]: 'text' } })).toBeUndefined()
  expect(await change({ key_id: second })).toBeUndefined()
  expect(await change({ released_keys: {} })).toBe('data_key_in_use')
  expect((await keys.delete().eq('user_id', user.id)).error).not.toBeNull()
})
