import type { BillingProviderName } from '@/data/accounting-services'
import { getCloudUid, useCurrentUid } from '@/data/auth'
import { credentialStore } from '@/data/credentials/services/credentialStore'
import { queryClient, useQuery } from '../query'

const queryKey = (uid: string | null) => ['accounting-service-keys', uid]

/** For which services a key is kept, on this device or in the cloud; undefined until that is known. */
export function useServiceKeys() {
  const uid = useCurrentUid()
  const { data } = useQuery({
    queryKey: queryKey(uid),
    queryFn: async () =>
      (await credentialStore.listConfiguredProviders(getCloudUid())).map(
        ({ provider }) => provider as BillingProviderName,
      ),
  })
  return data
}

const changed = (uid: string | null) => queryClient.invalidateQueries(queryKey(uid))

export async function saveServiceKey(
  provider: BillingProviderName,
  apiKey: string,
  password: string,
  uid: string | null,
) {
  const saved = await credentialStore.saveCredentials(provider, apiKey, password, getCloudUid())
  changed(uid)
  return saved
}

export async function removeServiceKey(provider: BillingProviderName, uid: string | null): Promise<void> {
  await credentialStore.removeCredentials(provider, getCloudUid())
  changed(uid)
}

/** Throws "Invalid password" for a wrong one. */
export const openServiceKey = async (provider: BillingProviderName, password: string): Promise<string> =>
  (await credentialStore.getCredentials(provider, password, getCloudUid()))?.apiKey ?? ''
