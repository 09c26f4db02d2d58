import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Notice } from './Notice'

interface TabNoticeBannerProps {
  /** Remembers for this browser tab that the notice was closed. */
  storageKey: string
  title: string
  description?: string
  dismissLabel?: string
  show?: boolean
}

function wasDismissed(key: string): boolean {
  try {
    return sessionStorage.getItem(key) === '1'
  } catch {
    return false
  }
}

/** Unused so far: a hint on top of a tab that stays away, once closed, until the browser tab is closed. */
export function TabNoticeBanner({
  storageKey,
  title,
  description,
  dismissLabel,
  show = true,
}: TabNoticeBannerProps) {
  const { t } = useTranslation()
  const [dismissed, setDismissed] = useState(() => wasDismissed(storageKey))
  if (!show || dismissed) return null
  const dismiss = () => {
    setDismissed(true)
    try {
      sessionStorage.setItem(storageKey, '1')
    } catch {
      // Blocked storage: the notice comes back with the next reload.
    }
  }
  return (
    <Notice
      title={<span id={`${storageKey}-title`}>{title}</span>}
      aria-labelledby={`${storageKey}-title`}
      data-testid={`tab-notice-${storageKey}`}
      closeLabel={dismissLabel ?? t('ui.dismiss', 'Dismiss')}
      onClose={dismiss}
    >
      {description}
    </Notice>
  )
}
