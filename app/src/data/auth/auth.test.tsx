/*
 * Puts sessions into storage by hand, waits until the state has settled, and checks who counts as
 * signed in and what reaches the network. The state lives on between tests: only the first one
 * calls startAuth, and the second begins with the person whom the first left signed in, so their
 * order matters. The last test leaves sessions aside and follows a single value through the places
 * where it can be kept.
 */
import { expect, it, vi } from 'vitest'
import { setSetting } from '@/shared/services/settings'
import {
  actingUid,
  authSettled,
  getAuthState,
  getFreshSession,
  isMine,
  postToEdgeFunction,
  signOutHere,
  startAuth,
} from '.'
import { authService } from './authService'
import { authStorage, createAuthStorage, rememberMe, sessionKey } from './authStorage'
import { acceptMailLink } from './mailLink'
import { durableStorage, ephemeralStorage } from './storageAdapters'
import { findChooser, letLinkWait } from './waitingLink'

/**
 * Shaped like a JWT, whose middle part holds the claims. The parts around it are mere fillers.
 */
const token = (claims: object) => `h.${btoa(JSON.stringify(claims))}.s`
/**
 * The end is given in seconds, as in a real session, and a negative duration makes a token that
 * has already run out.
 */
const sessionOf = (aal: string, lasts: number, factors: object[] = []) => ({
  access_token: token({ aal }),
  refresh_token: 'r',
  expires_at: Math.floor(Date.now() / 1000) + lasts,
  user: { id: 'u1', email: 'ada@example.org', user_metadata: { displayName: 'Ada' }, factors },
})
const store = (session: object) => authStorage.setItem(sessionKey, JSON.stringify(session))

it('names who is signed in from the device alone, also offline with a token that has run out', async () => {
  const ask = vi.fn()
  vi.stubGlobal('fetch', ask)
  await startAuth()
  // Before anybody signs in, work belongs to "local", and a record of u1 is not one's own.
  expect([getAuthState().status, actingUid(), isMine('local'), isMine('u1')]).toEqual([
    'signedOut',
    'local',
    true,
    false,
  ])

  // The token ran out an hour ago, yet the person stays signed in. Records made as "local" remain
  // theirs beside those of u1, while those of u2 are not.
  await store(sessionOf('aal1', -3600))
  await authSettled()
  expect(getAuthState()).toMatchObject({ status: 'signedIn', user: { uid: 'u1', displayName: 'Ada' } })
  expect([actingUid(), isMine('local'), isMine('u1'), isMine('u2')]).toEqual(['u1', true, true, false])
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await expect(getFreshSession()).rejects.toThrow('No authenticated session')
  // Covers the whole test: neither the start nor the expired token led to a request.
  expect(ask).not.toHaveBeenCalled()
})

it('asks for a second factor where there is one, and knows an ended session from a sign-out', async () => {
  vi.stubGlobal('fetch', vi.fn().mockRejectedValue(new TypeError('offline')))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const heard: unknown[] = []
  const stop = authService.subscribeToAuthState((user, event) => heard.push([event, user?.uid]))
  const statusOf = async (session: object) => {
    await store(session)
    await authSettled()
    return getAuthState().status
  }
  const factors = [{ status: 'verified' }]
  // A verified factor with a token of level aal1 calls for the challenge. At aal2 the factor was
  // already given, and an unverified one does not count.
  expect(await statusOf(sessionOf('aal1', 3600, factors))).toBe('mfaChallenge')
  expect(await statusOf(sessionOf('aal2', 3600, factors))).toBe('signedIn')
  expect(await statusOf(sessionOf('aal1', 3600, [{ status: 'unverified' }]))).toBe('signedIn')
  // Fetch rejects throughout this test, so a token with an hour left has to do without the server.
  expect((await getFreshSession()).user.id).toBe('u1')

  await authStorage.removeItem(sessionKey) // as the client does when the server refuses the session
  await authSettled()
  expect(getAuthState()).toMatchObject({ status: 'expired', user: { uid: 'u1' } })
  expect(actingUid()).toBe('u1')
  // The note about the ended session tells who it was but must hold neither of the tokens.
  expect(await durableStorage.getItem('kelvora-ended-session')).not.toContain('token')

  // The first entry comes with the subscription, then one for each of the three stored sessions
  // and one for the removal. Listeners hear a plain SIGNED_OUT without a user, although the state
  // still names the person as expired.
  expect(heard).toEqual([
    ['INITIAL_SESSION', 'u1'],
    ['USER_UPDATED', 'u1'],
    ['TOKEN_REFRESHED', 'u1'],
    ['TOKEN_REFRESHED', 'u1'],
    ['SIGNED_OUT', undefined],
  ])
  stop()
  await signOutHere()
  expect(getAuthState()).toMatchObject({ status: 'signedOut', user: null })
  expect([actingUid(), isMine('u1')]).toEqual(['local', true]) // what they kept here stays theirs
})

it('deletes no account for a hotel that answers everything with its login page', async () => {
  setSetting('backend.config', { backendUrl: 'https://server.test', anonKey: 'key' })
  const headers = { 'content-type': 'text/html; charset=utf-8' }
  vi.stubGlobal('fetch', async () => new Response('<h1>Welcome</h1>', { headers }))
  await store(sessionOf('aal1', 3600))
  // The page arrives with status 200. If that passed for success, deleteAccount would go on to
  // sign the person out as though the account were gone.
  await expect(postToEdgeFunction('/delete-account')).rejects.toThrow(TypeError)
  await signOutHere()
})

it('lets no earlier link choose the password once somebody came by another one', async () => {
  const refusal = { code: 'refresh_token_not_found' }
  vi.stubGlobal('fetch', async () => Response.json(refusal, { status: 400 }))
  await letLinkWait(sessionOf('aal1', 3600) as never)
  const session = sessionOf('aal1', 3600, [{ status: 'verified' }]) as never
  const link = { session, email: 'ada@example.org', isExpected: true, from: '/', needsPassword: true }
  // Whether the second link itself gets through is of no interest, so its failure is dropped. What
  // counts is that the one left waiting before it is no longer found.
  await acceptMailLink(link).catch(() => {})
  expect(await findChooser()).toBeNull()
})

it('keeps a session for good or for the tab, and never loses the newest one', async () => {
  const storage = createAuthStorage({
    durable: durableStorage,
    ephemeral: ephemeralStorage,
    healLegacyDurable: true,
  })
  // In this order: the durable storage, the tab, local storage.
  const places = async () => [
    await durableStorage.getItem('k'),
    sessionStorage.getItem('k'),
    localStorage.getItem('k'),
  ]
  await storage.setItem('k', 'kept')
  expect(await places()).toEqual(['kept', null, null])
  rememberMe.set(false)
  // The value lies in the durable storage although the flag says otherwise. Reading finds it all
  // the same and sets the flag right again.
  expect(await storage.getItem('k')).toBe('kept')
  expect(rememberMe.get()).toBe(true)

  rememberMe.set(false)
  await storage.setItem('k', 'for now')
  // Writing for the tab alone also clears the durable copy, or the session would outlast the tab.
  expect(await places()).toEqual([null, 'for now', null])
  rememberMe.set(true)

  // A write that failed left the newer session in local storage; the older one in the database was used up.
  await storage.setItem('k', 'used up')
  localStorage.setItem('k', 'newer')
  // Local storage wins over the database here, and reading moves its value there and clears the
  // place it came from.
  expect(await storage.getItem('k')).toBe('newer')
  expect(await places()).toEqual(['newer', null, null])

  // A browser that keeps nothing: people are signed in until the page closes.
  const refuse = () => {
    throw new DOMException('denied', 'SecurityError')
  }
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(refuse)
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(refuse)
  await storage.setItem('k', 'for this page')
  // The database held "newer" before this write failed, but reading must give the later value.
  expect(await storage.getItem('k')).toBe('for this page')
  await storage.removeItem('k')
  // Removing has to reach the copy that was kept for the page as well, or the person would still
  // be signed in.
  expect(await storage.getItem('k')).toBeNull()
})
