/*
 * Draws a switch for push messages by the state that `usePushMessages` reports: nothing where they
 * are unavailable, a hint where the browser denies them, otherwise one button for both directions.
 */
import { Bell, BellOff } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { usePushMessages } from '@/shared/hooks/device/usePushMessages'

/** Offers a message once a card is copied, for whoever leaves the computer meanwhile. */
export function TellWhenDone() {
  const { t } = useTranslation()
  const { state, isChanging, change } = usePushMessages()
  if (state === 'unavailable') return null
  if (state === 'denied') {
    return (
      <p className="muted">
        {t(
          'notifications.push.denied',
          'This browser shows no notifications of Kelvora. You can change that in its settings for this page.',
        )}
      </p>
    )
  }
  // The icon shows what a click will do, not how things are: the crossed bell stands for switching
  // off.
  const isOn = state === 'on'
  return (
    <Button variant="quiet" icon={isOn ? BellOff : Bell} busy={isChanging} onClick={change}>
      {isOn
        ? t('offshoot.push.off', 'Stop telling me of finished cards')
        : t('offshoot.push.on', 'Tell me when a card is done')}
    </Button>
  )
}
