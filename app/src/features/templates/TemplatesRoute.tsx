import { useTranslation } from '@/i18n'
import { PullToRefresh, SeoHead } from '@/shared/components'
import { useViewModelsContext } from '@/shared/contexts/appContexts'
import { TemplateManager } from './TemplateManager'

export default function TemplatesRoute() {
  const { t } = useTranslation()
  const { templateManagerProps } = useViewModelsContext()
  return (
    <>
      <SeoHead
        title={t('templates.title', 'Templates')}
        description={t(
          'templates.description',
          'Browse and manage project templates for film and photo productions. Start new projects faster with pre-configured gear lists and power setups.',
        )}
        keywords={t(
          'templates.keywords',
          'project templates, gear list templates, film production templates, camera package presets',
        )}
      />
      <PullToRefresh t={t} ariaLabel={t('pullToRefresh.templates', 'Pull to sync templates')}>
        <TemplateManager {...templateManagerProps} />
      </PullToRefresh>
    </>
  )
}
