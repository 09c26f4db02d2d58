import { openBroadcastChannel } from '@/shared/services/openBroadcastChannel'
import { storageNames } from '@/shared/services/storageNames'
import { durableStorage, ephemeralStorage, type StorageAdapter } from './storageAdapters'

export const sessionKey = 'kelvora-session'
/** Names the person whose session ended without a sign-out: their data is still here. */
export const endedSessionKey = 'kelvora-ended-session'
/** Kept even where the session lives only as long as its tab. */
const alwaysDurable: readonly string[] = ['kelvora-asked-mails']

const choiceKey = 'kelvora-forget-me'
let isForgetful: boolean | undefined

/** Each tab has its own choice, so that one signed in for the moment takes no session out of the others' hands. */
export const rememberMe = {
  get(): boolean {
    if (isForgetful === undefined) {
      try {
        isForgetful = sessionStorage.getItem(choiceKey) !== null
      } catch {
        isForgetful = false
      }
    }
    return !isForgetful
  },
  set(isOn: boolean): void {
    isForgetful = !isOn
    try {
      if (isOn) sessionStorage.removeItem(choiceKey)
      else sessionStorage.setItem(choiceKey, 'true')
    } catch {
      // The choice then holds until the page closes, as the session does.
    }
  },
}

interface AuthStorageOptions {
  durable: StorageAdapter
  ephemeral: StorageAdapter
  /** Keeps a session of an older version, which knew no choice. */
  healLegacyDurable?: boolean
  /** Runs once, before anything else. */
  prepare?: () => Promise<void>
}

/** Keeps a session for good, or for as long as the tab, as the person chose at the sign-in. */
export function createAuthStorage({
  durable,
  ephemeral,
  healLegacyDurable = false,
  prepare,
}: AuthStorageOptions): StorageAdapter {
  let preparing: Promise<void> | undefined
  const ready = () => (preparing ??= Promise.resolve(prepare?.()).catch(() => {})) // A clean-up may fail.
  const isDurable = (key: string) => rememberMe.get() || alwaysDurable.includes(key)

  return {
    async getItem(key) {
      await ready()
      if (isDurable(key)) return durable.getItem(key)
      const value = await ephemeral.getItem(key)
      if (value !== null || !healLegacyDurable) return value
      const legacy = await durable.getItem(key)
      if (legacy !== null) rememberMe.set(true)
      return legacy
    },
    async setItem(key, value) {
      await ready()
      const [target, other] = isDurable(key) ? [durable, ephemeral] : [ephemeral, durable]
      await target.setItem(key, value)
      await other.removeItem(key)
    },
    async removeItem(key) {
      await ready()
      await durable.removeItem(key)
      await ephemeral.removeItem(key)
    },
  }
}

const storage = createAuthStorage({ durable: durableStorage, ephemeral: ephemeralStorage })
const listeners = new Set<() => void>()
let channel: BroadcastChannel | null | undefined

const tell = () => {
  for (const listener of listeners) listener()
}

/** Hears when somebody signs in or out, or gets new tokens, in any tab. */
export function subscribeToStoredSession(listener: () => void): () => void {
  if (channel === undefined) {
    channel = openBroadcastChannel(storageNames.sessionChannel)
    channel?.addEventListener('message', tell)
  }
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function announce() {
  tell()
  channel?.postMessage('changed')
}

function withoutTokens(session: string): string {
  const { user } = JSON.parse(session) as { user?: unknown }
  return JSON.stringify({ user })
}

/** Where the session lies. Who is signed in follows from it, so every change is announced. */
export const authStorage: StorageAdapter = {
  getItem: storage.getItem,
  async setItem(key, value) {
    await storage.setItem(key, value)
    if (key !== sessionKey) return
    await storage.removeItem(endedSessionKey)
    announce()
  },
  async removeItem(key) {
    const session = key === sessionKey && (await storage.getItem(key))
    // The client removes a session that the server refused. Whose it was stays known until they sign out.
    if (session) await storage.setItem(endedSessionKey, withoutTokens(session))
    await storage.removeItem(key)
    if (session) announce()
  },
}

/** Forgets who was signed in. */
export async function clearStoredSession(): Promise<void> {
  await storage.removeItem(sessionKey)
  await storage.removeItem(endedSessionKey)
  announce()
}
