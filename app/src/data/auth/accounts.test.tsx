/*
 * Runs the account calls against a fake client that logs what it is asked and answers from a
 * table. A test puts an outcome under a name, makes the call, and checks the sentence or the log
 * that comes of it. Table, log and local storage are emptied before each test, because failed
 * tries counted in one would lock the next. Other tests give errors straight to the functions that
 * put them into words.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { BackendClient } from '@/data/backendClient'
import * as backend from '@/data/backendClient'
import type { Translate } from '@/i18n'
import { fillPlaceholders } from '@/i18n/lookup'
import { changeEmail, deleteAccount } from './accountChanges'
import { findAskedMail } from './askedMails'
import { mapAuthErrorMessage, mapChangeEmailError } from './authMessages'
import { authService } from './authService'
import * as identity from './confirmIdentity'
import { answerWithPasskey, createPasskey } from './passkeys'

const answers: Record<string, unknown> = {}
const calls: unknown[][] = []
/**
 * Looks the answer up when called, not when the client is built, so a test can change it between
 * two tries. A name without an entry succeeds with no data, which also lets the server's rate
 * check pass, since only an explicit allowed: false refuses.
 */
const respond =
  (name: string) =>
  async (...given: unknown[]) => {
    calls.push([name, ...given])
    return answers[name] ?? { data: null, error: null }
  }
const client = {
  rpc: (name: string, values: object) => respond(name)(values),
  auth: {
    signInWithPassword: respond('signIn'),
    resetPasswordForEmail: respond('reset'),
    mfa: { webauthn: { register: respond('passkey'), authenticate: respond('passkey') } },
  },
} as unknown as BackendClient

beforeEach(() => {
  localStorage.clear()
  // Emptied in place, since the fake client holds on to this very array.
  calls.length = 0
  for (const name of Object.keys(answers)) delete answers[name]
  vi.spyOn(backend, 'needBackendClient').mockResolvedValue(client)
  vi.spyOn(backend, 'loadBackendConfig').mockResolvedValue({
    backendUrl: 'https://kelvora.test',
    anonKey: 'public',
    publicOrigin: 'https://kelvora.test',
  })
})
afterEach(() => void vi.useRealTimers())

const english: Translate = (_key, text, facts) => fillPlaceholders(text, facts)
/**
 * Settles to a string either way, so one expectation covers success and failure.
 */
const messageOf = (work: Promise<unknown>) =>
  work.then(
    () => 'signed in',
    (error: Error) => error.message,
  )
const enter = () => messageOf(authService.signIn(' Ada@Example.org ', 'secret'))

it('lets nobody guess on for long, and starts to count anew after the right password', async () => {
  // Only Date is replaced: the limiter reads nothing but the clock, and promises go on as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000_000_000 })
  answers.signIn = { data: null, error: { message: 'Invalid login credentials' } }
  // Nine wrong tries stay one below the limit of ten. Were the count not cleared by the success
  // that follows, the next round would lock at its first wrong try.
  for (let wrong = 1; wrong < 10; wrong++) expect(await enter()).toBe('Invalid login credentials')
  answers.signIn = { data: { user: {} }, error: null }
  expect(await enter()).toBe('signed in')
  expect(calls.at(-1)).toEqual([
    'reset_auth_rate_limit',
    { p_action: 'signIn', p_identifier: 'ada@example.org' },
  ])

  answers.signIn = { data: null, error: { message: 'Invalid login credentials' } }
  for (let wrong = 1; wrong <= 10; wrong++) await enter()
  calls.length = 0
  // The tenth failure locked for 15 minutes from this moment. With 1200 ms left the wait is
  // rounded up to 2 seconds, and the empty log shows that the refusal came before the client was
  // asked.
  vi.setSystemTime(Date.now() + 15 * 60_000 - 1200)
  expect(await enter()).toBe('Too many attempts. Please wait 2 seconds before trying again.')
  expect(calls).toEqual([])
  // Exactly at the end nothing is left of the lock, and the ten old tries have just dropped out of
  // the window too.
  vi.setSystemTime(Date.now() + 1200)
  expect(await enter()).toBe('Invalid login credentials')
})

it('passes on how long the server wants to wait, and does not count that as a wrong try', async () => {
  // Minutes are rounded up: 61 seconds make 2 minutes, 60 make 1.
  for (const [seconds, text] of [
    [61, '2 minutes'],
    [60, '1 minute'],
  ]) {
    answers.check_auth_rate_limit = { data: { allowed: false, remaining_seconds: seconds } }
    expect(await enter()).toBe(`Too many login attempts for this account. Please wait ${text}.`)
  }
  expect(localStorage.getItem('kvr:auth.attempts.signIn')).toBeNull()
})

it('counts no try that never reached the server', async () => {
  answers.signIn = {
    data: null,
    error: { name: 'AuthRetryableFetchError', message: 'Failed to fetch', status: 0 },
  }
  // Eleven tries are one more than the limit, so the last would get another message if these had
  // been counted.
  for (let tries = 0; tries < 11; tries++) expect(await enter()).toBe('Failed to fetch')
})

it('leads back from a mail only to this application, and remembers that it asked', async () => {
  const optionsFor = async (redirectTo: string) => {
    await authService.requestPasswordReset('Ada@example.org', { redirectTo, from: '/templates' })
    // Drops the name and the address from the log entry. What remains is the options, or nothing
    // when the call was made without any.
    return calls.at(-1)?.slice(2)
  }
  expect(await optionsFor('https://kelvora.test/a')).toEqual([{ redirectTo: 'https://kelvora.test/a' }])
  expect(await optionsFor('https://evil.test/a')).toEqual([])
  // Without a scheme this is no complete URL, so it is dropped before its origin could be
  // compared.
  expect(await optionsFor('//kelvora.test')).toEqual([])
  expect(await findAskedMail('ada@example.org')).toMatchObject({ from: '/templates' })
  expect(await findAskedMail('bob@example.org')).toBeUndefined()
})

it('says in plain words what went wrong', () => {
  const say = (error: object) => mapAuthErrorMessage(error, english)
  // Fits the pattern for the network too, but the one for wrong credentials stands first in the
  // list.
  expect(say({ message: 'Network: Invalid LOGIN credentials' })).toBe('Incorrect email or password.')
  expect(say({ message: 'Failed to fetch' })).toBe('Network error. Check your connection and try again.')
  const wait = 'Too many attempts. Try again in 15 min.'
  expect(say({ message: 'Too many attempts. Please wait 15 min before trying again.' })).toBe(wait)
  expect(say({ message: 'Sign-up limit reached. Please wait 15 minutes before …' })).toBe(wait)
  // 841 seconds are a little over 14 minutes, so 15 are named.
  expect(say({ message: 'Too many attempts. Please wait 841 seconds before …' })).toBe(wait)
  // Plain objects inherit a member of this name, which must not be taken for one of the known
  // codes.
  expect(say({ code: 'constructor' })).toBe('Something went wrong. Please try again.')
  const sayOfEmail = (error: object) => mapChangeEmailError(error, english)
  // The status wins over the code: too many requests are reported before anything else.
  expect(sayOfEmail({ status: 429, code: 'email_exists' })).toBe('Too many attempts. Please try again later.')
  expect(sayOfEmail({ error_code: 'same_email' })).toBe('New email must be different from the current one.')
})

it.each([
  ['NotAllowedError', 'This device gave no passkey: it isn’t here, or the request was refused.'],
  ['InvalidStateError', 'This device already has a passkey for your account.'],
])('says of a passkey what the browser means by its %s', async (name, text) => {
  const cause = { cause: new DOMException('See: https://www.w3.org/TR/webauthn-2/', name) }
  answers.passkey = { error: Object.assign(new Error('Unexpected error'), { originalError: cause }) }
  const refusal = await createPasskey(client, 'Laptop').catch((error: unknown) => error)
  expect(mapAuthErrorMessage(refusal, english)).toBe(text)
  // Lets the proof itself fail with the passkey error, to show that its sentence passes through
  // both account changes unaltered.
  vi.spyOn(identity, 'confirmIdentity').mockImplementation(() => answerWithPasskey(client, 'laptop'))
  expect(await messageOf(deleteAccount('secret'))).toBe(text)
  expect(await messageOf(changeEmail('secret', 'new@example.org'))).toBe(text)
})

it('asks for the sessions only with one of its own', async () => {
  // The fake client stores no session when it signs in, so none is there to ask with.
  await expect(authService.getSessions()).rejects.toMatchObject({ code: 'session_not_found', status: 401 })
})
