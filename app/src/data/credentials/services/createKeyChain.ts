import type { DBSchema } from 'idb'
import { needBackendClient } from '@/data/backendClient'
import { createDatabase } from '@/shared/services/database'
import { reportError, reportWarn } from '@/shared/services/logger'
import { timeOf } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import { decryptApiKey, type EncryptedCredential, encryptApiKey } from '../credentialEncryption'

interface StoredKey {
  provider: string
  encrypted_data: EncryptedCredential
  updated_at?: string
}

interface KeySchema extends DBSchema {
  credentials: { key: string; value: StoredKey; indexes: { updated_at: string } }
}

interface KeyChainOptions {
  /** A name of `storageNames`. */
  databaseName: string
  /** Where a copy lies for the person's other devices; it has user_id, provider, encrypted_data and updated_at. */
  tableOf: (provider?: string) => string
  /** What stands in the log: "Credentials". */
  label: string
  /** Where entries of the log come from: "credentialStore". */
  source: string
}

export interface FoundKey {
  apiKey: string
  fromCloud: boolean
}

/**
 * Keys of other services, each encrypted with a password before it is kept. With a `uid` a copy goes to the cloud: pass
 * one only for people who let their data leave the device.
 */
export function createKeyChain({ databaseName, tableOf, label, source }: KeyChainOptions) {
  const database = createDatabase<KeySchema>(databaseName, 1, (opened) => {
    const store = opened.createObjectStore('credentials', { keyPath: 'provider' })
    store.createIndex('updated_at', 'updated_at')
  })
  const open = async () => {
    if (typeof indexedDB === 'undefined') throw new Error('IndexedDB not available')
    return database.open().catch((error: unknown) => {
      throw error ?? new Error('Failed to open credentials DB')
    })
  }
  const warn = (text: string, error: unknown, method: string) =>
    reportWarn({ message: `[${label}] ${text}`, error, source: `${source}.${method}` })

  const readLocal = async (provider: string) => (await open()).get('credentials', provider)
  const listLocal = async () => (await open()).getAll('credentials')
  const writeLocal = async (record: StoredKey) => void (await (await open()).put('credentials', record))

  async function push({ provider, encrypted_data, updated_at }: StoredKey, uid: string) {
    const client = await needBackendClient()
    const table = tableOf(provider)
    const { error } = await client
      .from(table)
      .upsert({ user_id: uid, provider, encrypted_data, updated_at }, { onConflict: 'user_id,provider' })
    if (error) throw error
  }
  async function pull(provider: string, uid: string): Promise<StoredKey | null> {
    const { data, error } = await (await needBackendClient())
      .from(tableOf(provider))
      .select('provider, encrypted_data, updated_at')
      .eq('user_id', uid)
      .eq('provider', provider)
      .maybeSingle<StoredKey>()
    if (error) throw error
    return data
  }

  return {
    readLocal,
    listLocal,

    /** Encrypts and keeps a key. Answers whether the cloud has it as well. */
    async save(provider: string, apiKey: string, password: string, uid?: string | null) {
      const record = { provider, encrypted_data: await encryptApiKey(apiKey, password), updated_at: nowIso() }
      await writeLocal(record)
      if (!uid) return { cloudSynced: false }
      try {
        await push(record, uid)
        return { cloudSynced: true }
      } catch (error) {
        warn('Cloud sync failed — credentials saved locally only', error, 'saveCredentials')
        return { cloudSynced: false }
      }
    },

    /** The newer one of device and cloud. Throws "Invalid password" for a wrong one. */
    async get(provider: string, password: string, uid?: string | null): Promise<FoundKey | null> {
      if (!provider || !password) return null
      const local = await readLocal(provider)
      let found = local
      let fromCloud = false
      if (uid) {
        try {
          const remote = await pull(provider, uid)
          if (remote && (!local || timeOf(remote.updated_at) > timeOf(local.updated_at))) {
            ;[found, fromCloud] = [remote, true]
            await writeLocal(remote)
          }
        } catch (error) {
          warn('Cloud check failed', error, 'getCredentials')
        }
      }
      if (!found) return null
      try {
        return { apiKey: await decryptApiKey(found.encrypted_data, password), fromCloud }
      } catch (error) {
        reportError({ message: `[${label}] Decryption failed`, error, source: `${source}.getCredentials` })
        throw new Error('Invalid password')
      }
    },

    /** The providers with a key: those on this device first; the cloud may have more. */
    async list(uid?: string | null): Promise<{ provider: string; fromCloud: boolean }[]> {
      const here = (await listLocal()).map(({ provider }) => ({ provider, fromCloud: false }))
      if (!uid) return here
      try {
        const client = await needBackendClient()
        const { data, error } = await client.from(tableOf()).select('provider').eq('user_id', uid)
        if (error) throw error
        const others = data.filter((row) => !here.some(({ provider }) => provider === row.provider))
        return [...here, ...others.map(({ provider }) => ({ provider, fromCloud: true }))]
      } catch (error) {
        warn('Cloud list failed', error, 'listConfiguredProviders')
        return here
      }
    },

    /** Needs no password: who forgot it can begin anew. The cloud first, or its copy would come back. */
    async remove(provider: string, uid?: string | null): Promise<void> {
      if (uid) {
        const client = await needBackendClient()
        const { error } = await client
          .from(tableOf(provider))
          .delete()
          .eq('user_id', uid)
          .eq('provider', provider)
        if (error) throw error
      }
      await (await open()).delete('credentials', provider)
    },

    /** Encrypts all keys anew after the password was changed. One that fails keeps no other from it. */
    async reEncryptAll(oldPassword: string, newPassword: string, uid?: string | null) {
      if (!oldPassword || !newPassword) throw new Error('Both old and new passwords are required')
      const report = { reEncrypted: 0, failed: 0, errors: [] as string[] }
      for (const { provider, encrypted_data } of await listLocal()) {
        try {
          const apiKey = await decryptApiKey(encrypted_data, oldPassword)
          const record = {
            provider,
            updated_at: nowIso(),
            encrypted_data: await encryptApiKey(apiKey, newPassword),
          }
          await writeLocal(record)
          report.reEncrypted++
          if (uid) {
            await push(record, uid).catch((error: unknown) =>
              warn(
                `Cloud sync failed during re-encryption for ${provider}`,
                error,
                'reEncryptAllCredentials',
              ),
            )
          }
        } catch (error) {
          report.failed++
          report.errors.push(`${provider}: ${(error as Error).message}`)
          warn(`Re-encryption failed for ${provider}`, error, 'reEncryptAllCredentials')
        }
      }
      return report
    },
  }
}
