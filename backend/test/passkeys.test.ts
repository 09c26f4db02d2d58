import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Body } from '../src/http/caller'
import { createSoftPasskey } from './softPasskey'
import { startTestServer } from './startTestServer'

const origin = 'http://localhost:4173'
let server: Awaited<ReturnType<typeof startTestServer>>
type Person = Awaited<ReturnType<typeof server.signUp>>
beforeAll(async () => {
  server = await startTestServer({ PUBLIC_ORIGIN: origin })
})
afterAll(() => server.stop())

/** What the library sends once the browser has answered. */
async function post({ device }: Person, path: string, body: object) {
  const { data } = await device.auth.getSession()
  const response = await fetch(`${server.address}/auth/v1/factors/${path}`, {
    method: 'POST',
    headers: { apikey: 'page', authorization: `Bearer ${data.session?.access_token}` },
    body: JSON.stringify(body),
  })
  return (await response.json()) as Body
}

async function answer(person: Person, factorId: string, passkey: ReturnType<typeof createSoftPasskey>) {
  const { id, webauthn } = await post(person, `${factorId}/challenge`, {})
  const { challenge } = webauthn.credential_options.publicKey
  const credential_response = webauthn.type === 'create' ? passkey.create(challenge) : passkey.use(challenge)
  const proof = { challenge_id: id, webauthn: { type: webauthn.type, credential_response } }
  return { proof, result: await post(person, `${factorId}/verify`, proof) }
}

test('a passkey is a second factor, made and used only where the application is at home', async () => {
  const person = await server.signUp('ada@example.org')
  const enrolled = await person.device.auth.mfa.enroll({ factorType: 'webauthn', friendlyName: 'Laptop' })
  const factorId = enrolled.data?.id ?? ''
  const foreign = createSoftPasskey('http://localhost.example.org')
  expect((await answer(person, factorId, foreign)).result.error_code).toBe('mfa_verification_failed')
  const passkey = createSoftPasskey(origin)
  const { result: session } = await answer(person, factorId, passkey)
  expect(session.user.factors).toMatchObject([{ factor_type: 'webauthn', status: 'verified' }])

  const later = await server.signIn('ada@example.org')
  const countProfiles = async () => (await later.device.from('profiles').select('id')).data?.length
  expect(await countProfiles()).toBe(0)
  const another = createSoftPasskey(origin)
  expect((await answer(later, factorId, another)).result.error_code).toBe('mfa_verification_failed')
  const { proof, result } = await answer(later, factorId, passkey)
  expect((await post(later, `${factorId}/verify`, proof)).error_code).toBe('mfa_challenge_expired')
  await later.device.auth.refreshSession({ refresh_token: result.refresh_token })
  expect(await countProfiles()).toBe(1)
})

test('a person answers with the passkey of the device that they have at hand, whichever is asked for', async () => {
  const person = await server.signUp('ida@example.org')
  const add = async (friendlyName: string, passkey: ReturnType<typeof createSoftPasskey>) => {
    const { data } = await person.device.auth.mfa.enroll({ factorType: 'webauthn', friendlyName })
    const { result } = await answer(person, data?.id ?? '', passkey)
    await person.device.auth.refreshSession({ refresh_token: result.refresh_token })
    return data?.id ?? ''
  }
  const phone = createSoftPasskey(origin)
  const laptopId = await add('Laptop', createSoftPasskey(origin))
  await add('Phone', phone)

  const later = await server.signIn('ida@example.org')
  const { webauthn } = await post(later, `${laptopId}/challenge`, {})
  expect(webauthn.credential_options.publicKey.allowCredentials).toHaveLength(2)
  expect((await answer(later, laptopId, phone)).result.access_token).toEqual(expect.any(String))
  // It is still the phone's own: the laptop's wasn't written over.
  expect((await answer(later, laptopId, phone)).result.access_token).toEqual(expect.any(String))
})
