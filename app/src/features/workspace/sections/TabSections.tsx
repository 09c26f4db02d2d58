import { type ComponentType, Suspense } from 'react'
import { useTranslation } from '@/i18n'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { SectionErrorBoundary } from '@/shared/components/SectionErrorBoundary'
import {
  type ProjectTabProps,
  type ProjectTabSection,
  useProjectTabSections,
} from '@/shared/contexts/registries'
import { lazyWithRetry, type PreloadableComponent } from '@/shared/utils/lazyWithRetry'

const loaded = new Map<string, PreloadableComponent<ComponentType<ProjectTabProps>>>()

function componentOf({ id, load }: ProjectTabSection) {
  const component = loaded.get(id) ?? lazyWithRetry(load, { componentName: id })
  loaded.set(id, component)
  return component
}

/** All that features bring to one tab. A section that fails leaves the others standing. */
export function TabSections({ tab, projectId }: ProjectTabProps & Pick<ProjectTabSection, 'tab'>) {
  const { t } = useTranslation()
  const sections = useProjectTabSections().filter((section) => section.tab === tab)
  return sections.map((section) => {
    const Section = componentOf(section)
    return (
      <SectionErrorBoundary key={section.id} label={section.id} t={t}>
        <Suspense fallback={<PageSkeleton label={t('common.loading', 'Loading…')} />}>
          <Section projectId={projectId} />
        </Suspense>
      </SectionErrorBoundary>
    )
  })
}
