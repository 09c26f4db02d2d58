import { randomUUID } from 'node:crypto'
import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { Secret, TOTP } from 'otpauth'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { password, startTestServer } from './startTestServer'

// What the application relies on, asked through the official client alone: of our server, or of the hosted
// installation that BACKEND_URL, BACKEND_ANON_KEY and BACKEND_SERVICE_KEY name. Its people are removed afterwards.
const { BACKEND_URL: url, BACKEND_ANON_KEY: anonKey = '', BACKEND_SERVICE_KEY: serviceKey = '' } = process.env

interface Backend {
  createDevice(): SupabaseClient
  /** Somebody who can sign in with `password`. */
  register(email: string): Promise<void>
  stop(): Promise<void>
}

function reachHosted(address: string): Backend {
  const createDevice = (key = anonKey) =>
    createClient(address, key, {
      auth: { persistSession: false, autoRefreshToken: false, storageKey: randomUUID() },
      db: { retry: false },
      realtime: { transport: WebSocket as never },
    })
  const { admin } = createDevice(serviceKey).auth
  const registered: string[] = []
  return {
    createDevice: () => createDevice(),
    async register(email) {
      const { data, error } = await admin.createUser({ email, password, email_confirm: true })
      if (error) throw error
      registered.push(data.user.id)
    },
    async stop() {
      for (const id of registered) await admin.deleteUser(id)
    },
  }
}

async function startOwn(): Promise<Backend> {
  const server = await startTestServer()
  return {
    createDevice: () => server.createDevice(),
    register: async (email) => void (await server.signUp(email)),
    stop: () => server.stop(),
  }
}

let backend: Backend
const email = `contract-${randomUUID()}@example.org`
async function signIn() {
  const device = backend.createDevice()
  const { data, error } = await device.auth.signInWithPassword({ email, password })
  if (error) throw error
  return { device, user: data.user }
}
beforeAll(async () => {
  backend = url ? reachHosted(url) : await startOwn()
  await backend.register(email)
})
afterAll(() => backend.stop())

test('keeps rows, with the errors that the application knows', async () => {
  const { device, user } = await signIn()
  const preferences = () => device.from('user_preferences')
  const row = { id: user.id, theme: 'dark', tour_progress: { step: 2 } }
  expect((await preferences().upsert(row, { onConflict: 'id' }).select('id, theme').single()).data).toEqual({
    id: user.id,
    theme: 'dark',
  })
  expect((await preferences().insert(row)).error?.code).toBe('23505')
  expect((await preferences().select().eq('tour_progress->>step', '2')).data).toHaveLength(1)
  expect((await preferences().select('id', { count: 'exact', head: true })).count).toBe(1)
  expect((await preferences().select().eq('theme', 'light').single()).error?.code).toBe('PGRST116')
  expect(
    (await device.from('profiles').update({ is_quotes_enabled: false }).eq('id', user.id)).error?.code,
  ).toBe('42501')
  expect((await device.rpc('no_such_procedure')).error?.code).toBe('PGRST202')
  expect((await backend.createDevice().from('user_preferences').select()).data ?? []).toEqual([])
})

test('tells other devices of changed rows', async () => {
  const phone = await signIn()
  const laptop = await signIn()
  const seen: unknown[] = []
  const options = { event: '*', schema: 'public', table: 'user_preferences' } as const
  const channel = laptop.device
    .channel('preferences', { config: { postgres_changes_options: { wait: true } } })
    .on('postgres_changes', options, (change) => seen.push((change.new as { theme?: string }).theme))
  const status = await new Promise((resolve) => {
    channel.subscribe(resolve)
  })
  expect(status).toBe('SUBSCRIBED')
  await phone.device.from('user_preferences').upsert({ id: phone.user.id, theme: 'pink' })
  await vi.waitFor(() => expect(seen).toContain('pink'), 20_000)
  await laptop.device.removeAllChannels()
})

test('keeps files for their owner', async () => {
  const { device, user } = await signIn()
  const bucket = device.storage.from('profile-pictures')
  const path = `${user.id}/face.png`
  expect((await bucket.upload(path, new Blob(['GIF8 face'], { type: 'image/png' }))).error).toBeNull()
  expect(await (await bucket.download(path)).data?.text()).toBe('GIF8 face')
  const { data: signed } = await bucket.createSignedUrl(path, 60)
  expect(signed?.signedUrl).toContain('token=')
  expect((await bucket.list(user.id)).data?.map(({ name }) => name)).toEqual(['face.png'])
  expect((await bucket.remove([path])).data).toHaveLength(1)
})

test('takes a second factor, and ends sessions elsewhere', async () => {
  const { device } = await signIn()
  const { data: factor } = await device.auth.mfa.enroll({ factorType: 'totp' })
  const code = new TOTP({ secret: Secret.fromBase32(factor?.totp.secret ?? '') }).generate()
  expect((await device.auth.mfa.challengeAndVerify({ factorId: factor?.id ?? '', code })).error).toBeNull()
  const other = await signIn()
  expect((await other.device.auth.mfa.getAuthenticatorAssuranceLevel()).data?.nextLevel).toBe('aal2')
  expect((await other.device.from('profiles').select('id')).data).toEqual([])
  const { data } = await device.functions.invoke('get-sessions')
  expect(data.sessions.length).toBeGreaterThan(1)
  expect((await device.auth.signOut({ scope: 'others' })).error).toBeNull()
  expect((await other.device.auth.getUser()).data.user).toBeNull()
  expect((await device.auth.refreshSession()).error).toBeNull()
})
