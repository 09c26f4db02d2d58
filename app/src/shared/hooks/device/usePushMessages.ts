import { useMutation, useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { readPushState, turnPushOff, turnPushOn } from '@/data/notifications/push'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Whether the server tells this device of news while no page is open. Only a click can switch that on. */
export function usePushMessages() {
  const { t } = useTranslation()
  const queryKey = ['push-state', useCurrentUid()]
  // Read anew on each page: signing out ends them meanwhile.
  const { data: state = 'unavailable' } = useQuery({ queryKey, queryFn: readPushState, gcTime: 0 })
  const { mutate, isLoading } = useMutation({
    mutationFn: () => (state === 'on' ? turnPushOff() : turnPushOn()),
    invalidateQueries: [queryKey],
    onError: () =>
      void showToast({
        type: 'error',
        message: t('notifications.push.failed', 'That did not work on this device. Try again later.'),
      }),
  })
  return { state, isChanging: isLoading, change: () => mutate(undefined) }
}
