import { Bell, BellOff } from 'lucide-react'
import { useMutation, useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { readPushState, turnPushOff, turnPushOn } from '@/data/notifications/push'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'

/** Asks for permission to tell this device of finished cards, also while no page is open. */
export function TellWhenDone() {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  const queryKey = ['push-state', uid]
  const { data: state } = useQuery({ queryKey, queryFn: readPushState })
  const change = useMutation({
    mutationFn: () => (state === 'on' ? turnPushOff() : turnPushOn()),
    invalidateQueries: [queryKey],
    onError: () =>
      void showToast({
        type: 'error',
        message: t('offshoot.push.failed', 'This device can’t get messages right now. Try again later.'),
      }),
  })
  if (!state || state === 'unavailable') return null
  if (state === 'denied')
    return (
      <p className="muted">
        {t(
          'offshoot.push.denied',
          'This browser shows no notifications of Kelvora. You can change that in its settings for this page.',
        )}
      </p>
    )
  const isOn = state === 'on'
  return (
    <Button
      variant="quiet"
      icon={isOn ? BellOff : Bell}
      busy={change.isLoading}
      onClick={() => change.mutate(undefined)}
    >
      {isOn
        ? t('offshoot.push.off', 'Stop telling this device of finished cards')
        : t('offshoot.push.on', 'Tell this device when a card is done')}
    </Button>
  )
}
