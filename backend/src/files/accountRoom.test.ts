import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../test/startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer({ ACCOUNT_GB: '1' })
})
afterAll(() => server.stop())

test('takes no more files of an account than the installation allows, until some are deleted', async () => {
  const { device, user } = await server.signUp('ada@example.org')
  const { device: other, user: bo } = await server.signUp('bo@example.org')
  const picture = new Blob(['GIF8'], { type: 'image/png' })
  const send = async (from = device, id = user.id) =>
    (await from.storage.from('profile-pictures').upload(`${id}/face.png`, picture, { upsert: true })).error
  await server.sql(
    `insert into storage.objects (bucket_id, name, owner_id, version, metadata)
     values ('profile-pictures', $1 || '/large', $1, 'large', '{"size": 999999997}')`,
    [user.id],
  )
  expect(await send()).toMatchObject({ status: 507 })
  expect(await send(other, bo.id)).toBeNull()
  await device.storage.from('profile-pictures').remove([`${user.id}/large`])
  expect([await send(), await send()]).toEqual([null, null])
})
