import { useEffect, useState } from 'react'
import { eventBus } from '@/shared/services/eventBus'
import { appStorage } from '@/shared/services/settings'

const consentKey = 'privacyConsent'

export type PrivacyConsent = 'true' | 'declined'

/** The answer to the question, asked at the first visit, whether this browser may store things for Kelvora. */
export function usePrivacyConsent() {
  const [consent, setState] = useState<unknown>(() => appStorage.get(consentKey))
  // All that are on screen agree at once.
  useEffect(() => eventBus.subscribe('privacy_consent_changed', setState), [])
  return {
    hasConsent: consent === 'true',
    hasDeclined: consent === 'declined',
    setConsent(value: PrivacyConsent) {
      appStorage.set(consentKey, value)
      setState(value)
      eventBus.publish('privacy_consent_changed', value)
    },
  }
}
