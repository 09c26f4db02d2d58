import { queryClient, useMutation, useQuery } from '@/core/query'
import { mapAuthErrorMessage } from '@/data/auth/authMessages'
import { needBackendClient } from '@/data/backendClient'
import { setNewsByMail, wantsNewsByMail } from '@/data/notifications/newsByMail'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { showToast } from '@/shared/services/showToast'

/** Kept by the server alone, so it also holds for whoever syncs nothing. */
export function NewsByMailRow({ uid }: { uid: string }) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const queryKey = ['news-by-mail', uid]
  const { data: isOn } = useQuery({
    queryKey,
    queryFn: async () => wantsNewsByMail(await needBackendClient(), uid),
  })
  const { mutate, isLoading } = useMutation({
    mutationFn: async (next: boolean) => setNewsByMail(await needBackendClient(), uid, next),
    onOptimisticUpdate: (next) => queryClient.setQueryData(queryKey, next),
    invalidateQueries: [queryKey],
    onError: (error) => void showToast({ type: 'error', message: mapAuthErrorMessage(error, t) }),
  })
  const name = t('notifications.settings.byMail', 'Also by email')
  return (
    <div className="settings-row">
      <ToggleSwitch
        aria-label={name}
        label={
          <>
            {name}
            <small className="muted">
              {offline ??
                t(
                  'notifications.settings.byMailText',
                  'Invitations and answers to your quotes. What concerns your account always comes.',
                )}
            </small>
          </>
        }
        checked={isOn ?? true}
        disabled={isOn === undefined || isLoading || Boolean(offline)}
        onChange={() => mutate(!isOn)}
      />
    </div>
  )
}
