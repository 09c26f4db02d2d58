import { useTranslation } from '@/i18n'
import { usePushMessages } from '@/shared/hooks/device/usePushMessages'
import { isNativePlatform } from '@/shared/services/native'
import { Button } from './Button'
import './NotificationHint.css'

/** Whether reminders reach this device while no page is open: phones ring by themselves, browsers by the server's message. */
export function useReachesClosed() {
  const push = usePushMessages()
  return { ...push, isReached: isNativePlatform() || push.state === 'on' }
}

/** Says that reminders need an open page, where that is so, and offers what changes it. */
export function ReminderReach() {
  const { t } = useTranslation()
  const { isReached, state, isChanging, change } = useReachesClosed()
  if (isReached) return null
  return (
    <div className="notification-hint secondary">
      <p>{t('reminders.whileOpen', 'While Kelvora is open')}</p>
      {state === 'off' && (
        <Button busy={isChanging} onClick={change}>
          {t('reminders.whenClosed', 'Also while Kelvora is closed')}
        </Button>
      )}
    </div>
  )
}
