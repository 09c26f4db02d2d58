import { type AiFailure, modelOf, testAiKey } from '@/data/ai'
import { aiCredentialStore } from '@/data/ai/services/aiCredentialStore'
import { getCloudUid, getCurrentUid, useCurrentUid } from '@/data/auth'
import type { AiProviderId } from '@/data/records/preference-sections/ai'
import { preferences } from '@/data/records/preferences'
import { queryClient, useQuery } from '../query'
import { getSingle } from '../records'
import { aiState } from './aiIntegration'

const queryKey = (uid: string | null) => ['ai-keys', uid]

/** For which providers a key is kept, on this device or in the cloud; undefined until that is known. */
export function useAiKeys(): readonly AiProviderId[] | undefined {
  const uid = useCurrentUid()
  const { data } = useQuery({
    queryKey: queryKey(uid),
    enabled: uid !== null,
    queryFn: async () =>
      (await aiCredentialStore.listConfiguredAiProviders(getCloudUid())).map(({ provider }) => provider),
  })
  return data
}

function noteChange() {
  aiState.setState(({ keyChanges }) => ({ keyChanges: keyChanges + 1, failure: null }))
  queryClient.invalidateQueries(queryKey(getCurrentUid()))
}

/** Tries a key, and keeps it if its provider takes it. Answers what was wrong with it, or null. */
export async function saveAiKey(
  provider: AiProviderId,
  apiKey: string,
  password: string,
): Promise<AiFailure | null> {
  const models = getSingle(preferences).ai?.models ?? {}
  const failure = await testAiKey(provider, modelOf({ models }, provider), apiKey.trim())
  if (failure) return failure
  const uid = getCurrentUid()
  const cloudUid = getCloudUid()
  await aiCredentialStore.saveAiCredential(provider, apiKey, password, { uid, cloudUid })
  noteChange()
  return null
}

/** Opens the key of the chosen provider until the page is left. False where there is none; throws on a wrong password. */
export async function unlockAi(password: string): Promise<boolean> {
  const provider = getSingle(preferences).ai?.provider ?? 'anthropic'
  const uid = getCurrentUid()
  const cloudUid = getCloudUid()
  const found = await aiCredentialStore.getAiCredential(provider, password, { uid, cloudUid })
  noteChange()
  return found !== null
}

export async function removeAiKey(provider: AiProviderId): Promise<void> {
  await aiCredentialStore.removeAiCredential(provider, getCloudUid())
  noteChange()
}
