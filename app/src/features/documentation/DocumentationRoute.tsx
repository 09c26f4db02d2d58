import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { DocumentationLayout } from './DocumentationLayout'
import { DocumentationPage } from './DocumentationPage'

/** The documents that come with the application. Which one is shown, its address alone says (`documentAt`). */
export default function DocumentationRoute() {
  const { t } = useTranslation()
  return (
    <>
      <SeoHead
        title={t('documentation.seoTitle', 'Documentation')}
        description={t(
          'documentation.seoDescription',
          'Guides for Kelvora, and how it is built and run. They can be read without a network.',
        )}
        keywords="documentation, help, guide, tutorial, kelvora"
      />
      <DocumentationLayout>
        <DocumentationPage />
      </DocumentationLayout>
    </>
  )
}
