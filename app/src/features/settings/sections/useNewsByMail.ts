/*
 * Reads which kinds of news mail an account has stopped and lets a switch change one of them. The
 * list holds what is off, so a kind that is missing from it counts as on. A change is written into
 * the query cache at once and sent to the server, and the query is then invalidated under the same
 * key.
 */
import { queryClient, useMutation, useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { mapAuthErrorMessage } from '@/data/auth/authMessages'
import { needBackendClient } from '@/data/backendClient'
import { fetchStoppedMails, type NewsMailKind, setNewsMails } from '@/data/notifications/newsByMail'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Which news somebody gets by mail. Kept by the server alone, so it also holds for whoever syncs nothing. */
export function useNewsByMail() {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  // The uid is part of the key, so a change of account does not show the list of the one before.
  const queryKey = ['stopped-mails', uid]
  const { data: stopped } = useQuery({
    queryKey,
    queryFn: async () => fetchStoppedMails(await needBackendClient()),
    enabled: !!uid,
  })
  const { mutate, isLoading } = useMutation({
    mutationFn: async ({ kind, isWanted }: { kind: NewsMailKind; isWanted: boolean }) =>
      setNewsMails(await needBackendClient(), kind, isWanted),
    // The kind is taken out first and added again only when unwanted, so it cannot stand there
    // twice. With ['a'] stopped, stopping 'b' gives ['a', 'b'], and wanting 'a' again gives [].
    onOptimisticUpdate: ({ kind, isWanted }) =>
      queryClient.setQueryData(queryKey, [
        ...(stopped ?? []).filter((other) => other !== kind),
        ...(isWanted ? [] : [kind]),
      ]),
    invalidateQueries: [queryKey],
    onError: (error) => void showToast({ type: 'error', message: mapAuthErrorMessage(error, t) }),
  })
  return {
    hasAccount: !!uid,
    isKnown: !!stopped && !isLoading,
    // Also true while the list is not loaded, so read it together with isKnown.
    isOn: (kind: NewsMailKind) => !stopped?.includes(kind),
    change: (kind: NewsMailKind, isWanted: boolean) => mutate({ kind, isWanted }),
  }
}
