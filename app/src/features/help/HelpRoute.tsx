/*
 * Joins the help panel with its page head and lets people pull to refresh it. The language and the
 * translate function are read here once and handed down.
 */
import { useTranslation } from '@/i18n'
import { PullToRefresh, SeoHead } from '@/shared/components'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'
import { HelpPanel } from './HelpPanel'

/** Everything below "/help/": answers that lie on the device. */
export default function HelpRoute() {
  const { t, locale } = useTranslation()
  // Serves both the head of the page and its structured data, so the two carry the same name in
  // the language in use.
  const title = t('help.title', 'Help & Support')
  return (
    <>
      <SeoHead
        title={title}
        description="Get help with Kelvora. Find guides, FAQs, and tutorials for power planning, gear management, and PDF tools."
        keywords="help, support, FAQ, guide, kelvora, film production"
        jsonLd={{
          '@context': 'https://schema.org',
          '@type': 'WebPage',
          name: title,
          url: `${getAppOrigin()}/help`,
          inLanguage: locale,
        }}
      />
      <PullToRefresh t={t} ariaLabel={t('pullToRefresh.help', 'Pull to refresh help content')}>
        <HelpPanel t={t} lang={locale} />
      </PullToRefresh>
    </>
  )
}
