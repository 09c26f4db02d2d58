import { useEffect, useRef, useState } from 'react'
import { loadBackendClient } from '@/data/backendClient'
import { followOnline } from '@/data/crew-availability/services/online'
import { useTranslation } from '@/i18n'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'

/** Says whether a connection has the application open. Only rows on the screen ask: each takes a channel. */
export function OnlineMark({ uid }: { uid: string }) {
  const { t } = useTranslation()
  const hasNetwork = useOnlineStatus()
  const mark = useRef<HTMLElement>(null)
  const [isShown, setIsShown] = useState(false)
  const [isOnline, setIsOnline] = useState(false)

  useEffect(() => {
    const observer = new IntersectionObserver((entries) =>
      setIsShown(entries.at(-1)?.isIntersecting === true),
    )
    if (mark.current) observer.observe(mark.current)
    return () => observer.disconnect()
  }, [])

  useEffect(() => {
    if (!isShown || !hasNetwork) return
    let stop: (() => void) | undefined
    let isWanted = true
    void loadBackendClient().then((client) => {
      if (client && isWanted) stop = followOnline(client, uid, setIsOnline)
    })
    return () => {
      isWanted = false
      stop?.()
      setIsOnline(false)
    }
  }, [uid, isShown, hasNetwork])

  return (
    <small ref={mark} className="online" aria-live="polite">
      {isOnline && t('contacts.connect.online', 'Online')}
    </small>
  )
}
