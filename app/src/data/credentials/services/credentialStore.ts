import { storageNames } from '@/shared/services/storageNames'
import { decryptApiKey } from '../credentialEncryption'
import { createKeyChain, type FoundKey } from './createKeyChain'

/** No service, but what older versions keep of the person's bank and tax data. */
const ownData = 'profile_financials'

const keys = createKeyChain({
  databaseName: storageNames.databases.credentials,
  tableOf: (provider) => (provider === ownData ? 'user_profile_credentials' : 'billing_credentials'),
  label: 'Credentials',
  source: 'credentialStore',
})

/** Keys of outside accounting services. */
export const credentialStore = {
  async saveCredentials(provider: string, apiKey: string, password: string, uid?: string | null) {
    if (!provider || !apiKey || !password) throw new Error('Provider, API key, and password are required')
    const known = await keys.readLocal(provider)
    if (known) {
      await decryptApiKey(known.encrypted_data, password).catch(() => {
        throw new Error(
          'Password verification failed: the supplied password could not decrypt existing credentials. Please use the same password you used when first saving credentials.',
        )
      })
    }
    return keys.save(provider, apiKey, password, uid)
  },
  getCredentials: (provider: string, password: string, uid?: string | null): Promise<FoundKey | null> =>
    keys.get(provider, password, uid),
  listConfiguredProviders: async (uid?: string | null) =>
    (await keys.list(uid)).filter(({ provider }) => provider !== ownData),
  removeCredentials: keys.remove,
  reEncryptAllCredentials: keys.reEncryptAll,
}
