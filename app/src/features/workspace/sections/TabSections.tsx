import { Fragment, Suspense } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { type LazyPart, lazyPart } from '@/shared/components/lazyPart'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { SectionErrorBoundary } from '@/shared/components/SectionErrorBoundary'
import {
  type ProjectTabProps,
  type ProjectTabSection,
  useProjectTabSections,
} from '@/shared/contexts/registries'
import { useNamedSection } from './useNamedSection'
import './TabSections.css'

const loaded = new Map<string, LazyPart<ProjectTabProps>>()

function componentOf(section: ProjectTabSection) {
  const component = loaded.get(section.id) ?? lazyPart(section.id, section)
  loaded.set(section.id, component)
  return component
}

/** All that features bring to one tab. A section that fails leaves the others standing. */
export function TabSections({ tab, projectId }: ProjectTabProps & Pick<ProjectTabSection, 'tab'>) {
  const { t } = useTranslation()
  const { canViewBudget } = useProjectAccess(projectId)
  const sections = useProjectTabSections().filter(
    (section) => section.tab === tab || (!canViewBudget && section.tabWithoutBudget === tab),
  )
  useNamedSection()
  return sections.map((section) => {
    const Section = componentOf(section)
    return (
      <Fragment key={section.id}>
        <span id={section.id} className="section-start" />
        <SectionErrorBoundary label={section.id} t={t}>
          <Suspense fallback={<PageSkeleton label={t('common.loading', 'Loading…')} />}>
            <Section projectId={projectId} />
          </Suspense>
        </SectionErrorBoundary>
      </Fragment>
    )
  })
}
