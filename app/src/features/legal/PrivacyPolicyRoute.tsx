/*
 * Puts the privacy policy into the common frame of legal pages, in German for the locale "de" and
 * in English for any other. The title serves the head, the structured data and the page alike.
 */
import { PRIVACY_POLICY_VERSION } from '@/data/auth/consents'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { describePage } from './describePage'
import { LegalPage } from './LegalPage'
import { privacyEnglish } from './texts/privacyEnglish'
import { privacyGerman } from './texts/privacyGerman'

export default function PrivacyPolicyRoute() {
  const { t, locale } = useTranslation()
  const title = t('legal.privacy.title', 'Privacy Policy')
  // One version constant gives both the date on the page and dateModified, so the two cannot
  // differ. It has to be a day like "2026-06-27", because LegalPage parses it as a date.
  return (
    <>
      <SeoHead
        title={title}
        description={t(
          'legal.privacy.description',
          'What Kelvora keeps, where it stays, and how you get it back or have it erased.',
        )}
        jsonLd={describePage({
          name: title,
          description:
            'Privacy Policy for Kelvora. Learn how we protect your data and comply with GDPR/DSGVO.',
          path: '/privacy-policy',
          changedOn: PRIVACY_POLICY_VERSION,
        })}
      />
      <LegalPage
        title={title}
        changedOn={PRIVACY_POLICY_VERSION}
        {...(locale === 'de' ? privacyGerman : privacyEnglish)}
      />
    </>
  )
}
