/*
 * Puts the terms of service into the common frame of legal pages, in German for the locale "de"
 * and in English for any other, and describes the page for search engines.
 */
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { describePage } from './describePage'
import { LegalPage } from './LegalPage'
import { termsEnglish } from './texts/termsEnglish'
import { termsGerman } from './texts/termsGerman'

/**
 * Has to be changed by hand along with the texts, as nothing derives it from them. It is shown as
 * "June 27, 2026" in English and also becomes dateModified.
 */
const changedOn = '2026-06-27'

export default function TermsOfServiceRoute() {
  const { t, locale } = useTranslation()
  const title = t('legal.terms.title', 'Terms of Service')
  return (
    <>
      <SeoHead
        title={title}
        description={t(
          'legal.terms.description',
          'What you can expect of Kelvora, what is up to you, and what counts when you order accessories.',
        )}
        jsonLd={describePage({
          name: title,
          description:
            'Terms of Service for Kelvora. Understand your rights and responsibilities when using our film production planning tools.',
          path: '/terms-of-service',
          changedOn,
        })}
      />
      <LegalPage title={title} changedOn={changedOn} {...(locale === 'de' ? termsGerman : termsEnglish)} />
    </>
  )
}
