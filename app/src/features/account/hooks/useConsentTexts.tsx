import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { useHasPage } from '@/shared/contexts/registries'
import { TextWithLinks } from '../components/TextWithLinks'

interface ConsentText {
  /** The exact words, of which the proof keeps a hash. */
  words: string
  /** `words` with its links. */
  shown: ReactNode
}

/** What people agree to, at the sign-up and later. */
export function useConsentTexts(): Record<'terms' | 'cloud_sync' | 'marketing', ConsentText> {
  const { t } = useTranslation()
  const hasTerms = useHasPage('/terms-of-service')
  const hasPolicy = useHasPage('/privacy-policy')
  const terms = t('account.consent.termsName', 'Terms of Service')
  const privacy = t('account.consent.privacyName', 'Privacy Policy')
  const agreement = t('account.consent.terms', 'I agree to the {terms} and the {privacy}.')
  const link = (to: string, text: string, isThere: boolean) =>
    isThere ? (
      <Link to={to} target="_blank" className="link">
        {text}
      </Link>
    ) : (
      text
    )
  const cloud = t('account.consent.cloudSync', 'Keep my data in the cloud, so that all my devices have it.')
  const news = t('account.consent.marketing', 'Send me news about Kelvora.')
  return {
    terms: {
      words: agreement.replace('{terms}', terms).replace('{privacy}', privacy),
      shown: (
        <TextWithLinks
          text={agreement}
          parts={{
            terms: link('/terms-of-service', terms, hasTerms),
            privacy: link('/privacy-policy', privacy, hasPolicy),
          }}
        />
      ),
    },
    cloud_sync: { words: cloud, shown: cloud },
    marketing: { words: news, shown: news },
  }
}
