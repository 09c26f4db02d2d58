import { decryptApiKey } from '@/data/credentials'
import { createKeyChain, type FoundKey } from '@/data/credentials/services/createKeyChain'
import { storageNames } from '@/shared/services/storageNames'
import { isAiProvider } from '../providers'

const keys = createKeyChain({
  databaseName: storageNames.databases.aiCredentials,
  tableOf: () => 'ai_credentials',
  label: 'AI Credentials',
  source: 'aiCredentialStore',
})

/** Keys that were unlocked since the page was opened, and by whom. They are in no storage. */
let unlocked: { uid: string | null; keys: Map<string, string> } = { uid: null, keys: new Map() }

const unlockedBy = (uid: string | null) => {
  if (unlocked.uid !== uid) unlocked = { uid, keys: new Map() }
  return unlocked.keys
}

/** The key of a provider, if its owner has given the password in this page. */
export const getUnlockedKey = (provider: string, uid: string | null): string | undefined =>
  unlockedBy(uid).get(provider)

export const aiCredentialStore = {
  /** `cloudUid` is missing where the person keeps their data on this device. */
  async saveAiCredential(
    provider: string,
    apiKey: string,
    password: string,
    { uid, cloudUid }: { uid: string | null; cloudUid?: string | null },
  ): Promise<{ cloudSynced: boolean }> {
    if (!isAiProvider(provider)) throw new Error(`Unknown AI provider: ${provider}`)
    const key = apiKey.trim()
    if (!key || !password) throw new Error('API key and password are required')
    const known = await keys.readLocal(provider)
    if (known) {
      await decryptApiKey(known.encrypted_data, password).catch(() => {
        throw new Error('Invalid password')
      })
    }
    const saved = await keys.save(provider, key, password, cloudUid)
    unlockedBy(uid).set(provider, key)
    return saved
  },

  /** Unlocks a key for as long as the page is open. Throws "Invalid password" for a wrong one. */
  async getAiCredential(
    provider: string,
    password: string,
    { uid, cloudUid }: { uid: string | null; cloudUid?: string | null },
  ): Promise<FoundKey | null> {
    if (!isAiProvider(provider)) return null
    const found = await keys.get(provider, password, cloudUid)
    if (found) unlockedBy(uid).set(provider, found.apiKey)
    return found
  },

  listConfiguredAiProviders: async (cloudUid?: string | null) =>
    (await keys.list(cloudUid)).flatMap(({ provider, fromCloud }) =>
      isAiProvider(provider) ? { provider, fromCloud } : [],
    ),

  async removeAiCredential(provider: string, cloudUid?: string | null): Promise<void> {
    await keys.remove(provider, cloudUid)
    unlocked.keys.delete(provider)
  },
}

/** Encrypts keys for a new password, also those that only the cloud has. One that fails keeps no other from it. */
export async function reEncryptAllAiCredentials(
  oldPassword: string,
  newPassword: string,
  cloudUid?: string | null,
): Promise<{ reEncrypted: number; failed: number; errors: string[] }> {
  const report = { reEncrypted: 0, failed: 0, errors: [] as string[] }
  for (const { provider } of await aiCredentialStore.listConfiguredAiProviders(cloudUid)) {
    try {
      const found = await keys.get(provider, oldPassword, cloudUid)
      if (!found) throw new Error('credential could not be decrypted')
      const { cloudSynced } = await keys.save(provider, found.apiKey, newPassword, cloudUid)
      if (cloudUid && !cloudSynced) throw new Error('the copy in the cloud still has the old password')
      report.reEncrypted++
    } catch (error) {
      report.failed++
      report.errors.push(`${provider}: ${(error as Error).message || 'unknown error'}`)
    }
  }
  return report
}
