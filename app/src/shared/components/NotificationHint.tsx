/*
 * Shows one of three things depending on the browser's notification permission: nothing, a
 * sentence with a button that asks for it, or a sentence alone. The permission is read on mount;
 * after that, only the answer to the button's request changes it.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { isNativePlatform } from '@/shared/services/native'
import { Button } from './Button'
import './NotificationHint.css'

/**
 * Without the API, reading the bare global would throw, while typeof does not.
 */
const readPermission = () => (typeof Notification === 'undefined' ? 'missing' : Notification.permission)

/** Where reminders are set: whether the system shows them, and the way there. Nothing once it does. */
export function NotificationHint() {
  const { t } = useTranslation()
  const [permission, setPermission] = useState<string>(readPermission)
  // Stays below the hooks, which have to run on every render.
  if (permission === 'granted' || isNativePlatform()) return null
  return (
    <div className="notification-hint secondary">
      {permission === 'default' ? (
        <>
          <p>{t('reminders.notAsked', 'Until you allow notifications, reminders only wait in the bell.')}</p>
          <Button onClick={() => void Notification.requestPermission().then(setPermission)}>
            {t('reminders.allow', 'Allow notifications')}
          </Button>
        </>
      ) : (
        <p>
          {t(
            'reminders.denied',
            'This browser shows no notifications of Kelvora, so reminders wait in the bell. You can change that in its settings for this page.',
          )}
        </p>
      )}
    </div>
  )
}
