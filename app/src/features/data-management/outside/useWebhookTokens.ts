import { useState } from 'react'
import { useMutation, useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { functionsAddress, loadBackendConfig, needBackendClient } from '@/data/backendClient'
import {
  type ConnectionTest,
  issueWebhookToken,
  listWebhookTokens,
  revokeWebhookToken,
  testWebhookConnection,
} from './webhookTokenService'

/** A key that was just made: the only moment at which a script can be written with it. */
export interface NewScript {
  address: string
  plaintext: string
  test: ConnectionTest | null
}

/** The keys with which scripts on people's computers report. */
export function useWebhookTokens() {
  const userId = useCurrentUid()
  const key = ['webhook-tokens', userId]
  const [made, setMade] = useState<NewScript | null>(null)
  const tokens = useQuery({
    queryKey: key,
    queryFn: async () =>
      userId ? listWebhookTokens({ backendClient: await needBackendClient(), userId }) : [],
  })
  const issue = useMutation({
    mutationFn: async (label: string) => {
      const backend = await loadBackendConfig()
      if (!backend || !userId) throw new TypeError('Network error: the server cannot be reached')
      const { plaintext } = await issueWebhookToken({
        backendClient: await needBackendClient(),
        userId,
        label,
      })
      const address = `${functionsAddress(backend)}/offshoot-webhook`
      setMade({ address, plaintext, test: null })
      const test = await testWebhookConnection({ webhookUrl: address, token: plaintext })
      setMade({ address, plaintext, test })
    },
    invalidateQueries: [key],
  })
  const revoke = useMutation({
    mutationFn: async (id: string) => revokeWebhookToken({ backendClient: await needBackendClient(), id }),
    invalidateQueries: [key],
  })
  const retest = async () => {
    if (!made) return
    setMade({ ...made, test: null })
    const test = await testWebhookConnection({ webhookUrl: made.address, token: made.plaintext })
    setMade({ ...made, test })
  }
  return {
    isSignedIn: userId !== null,
    valid: (tokens.data ?? []).filter(({ revoked_at }) => !revoked_at),
    hasFailed: tokens.isError || issue.isError || revoke.isError,
    made,
    isMaking: issue.isLoading,
    make: issue.mutate,
    revoke: revoke.mutate,
    retest,
  }
}
