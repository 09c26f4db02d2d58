import { type BackendClient, loadBackendClient } from '@/data/backendClient'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { reportError } from '@/shared/services/logger'

const source = 'entityEncryption.getServerSeed'
const cacheKey = (uid: string) => `encryption-seed:${uid}`

/** The seeds that this page has asked for. */
const seeds = new Map<string, string>()

/** What the server gives the devices of one person, to derive keys from. Kept here, to be there without a network. */
export async function getServerSeed(uid: string): Promise<string> {
  const client = await loadBackendClient()
  if (!client) throw new Error('entityEncryption: the backend client is not initialised')
  const cached = await keyValueStore.getItem(cacheKey(uid)).catch(() => null)
  const seed = (navigator.onLine === false ? null : await fetchSeed(client)) ?? cached
  if (!seed) throw new Error('entityEncryption: failed to fetch server seed, and no offline cache available')
  seeds.set(uid, seed)
  return seed

  async function fetchSeed({ functions }: BackendClient): Promise<string | null> {
    try {
      const { data, error } = await functions.invoke('get-encryption-seed')
      const fetched: unknown = data?.seedHex
      if (!error && typeof fetched === 'string' && fetched) {
        keyValueStore.setItem(cacheKey(uid), fetched).catch(() => {}) // asked for again next time
        return fetched
      }
      if (!cached) reportError({ message: 'Failed to fetch encryption seed', error, source })
    } catch (error) {
      if (!cached) reportError({ message: 'Failed to fetch encryption seed (network)', error, source })
    }
    return null
  }
}

/** Takes a seed that was asked for in another way. */
export const keepSeed = (uid: string, seed: string): void => void seeds.set(uid, seed)

export const seedFor = async (uid: string): Promise<string> => seeds.get(uid) ?? getServerSeed(uid)

/** Forgets the seeds at the sign-out: the next person at this page must not read with these. */
export const clearSeedCache = (): void => seeds.clear()
