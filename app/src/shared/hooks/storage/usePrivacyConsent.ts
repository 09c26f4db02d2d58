import { useEffect, useState } from 'react'
import { appStorage } from '@/shared/services/settings'
import { onWindowEvent, sendWindowEvent } from '@/shared/services/windowEvents'

const consentKey = 'privacyConsent'

export type PrivacyConsent = 'true' | 'declined'

/** The answer to the question, asked at the first visit, whether this browser may store things for Kelvora. */
export function usePrivacyConsent() {
  const [consent, setState] = useState<unknown>(() => appStorage.get(consentKey))
  // All that are on screen agree at once.
  useEffect(() => onWindowEvent('privacy_consent_changed', setState), [])
  return {
    hasConsent: consent === 'true',
    hasDeclined: consent === 'declined',
    setConsent(value: PrivacyConsent) {
      appStorage.set(consentKey, value)
      setState(value)
      sendWindowEvent('privacy_consent_changed', value)
    },
  }
}
