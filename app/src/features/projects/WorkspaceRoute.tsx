import { type ComponentType, type LazyExoticComponent, lazy, Suspense, useEffect } from 'react'
import { useNavigate, useParams } from 'react-router'
import { openHistory } from '@/core/projects'
import { useAppState, useIsStateLoaded } from '@/core/state'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead } from '@/shared/components'
import { SectionErrorBoundary } from '@/shared/components/SectionErrorBoundary'
import type { ProjectTab, ProjectTabProps } from '@/shared/contexts/registries'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'
import { WorkspaceHeader } from './components/workspace/WorkspaceHeader'
import { WorkspaceTabs } from './components/workspace/WorkspaceTabs'

type TabComponent = LazyExoticComponent<ComponentType<ProjectTabProps>>
const loaded = new Map<string, TabComponent>()

function componentOf(tab: ProjectTab): TabComponent {
  const known = loaded.get(tab.id)
  if (known) return known
  const component = lazy(tab.load)
  loaded.set(tab.id, component)
  return component
}

export default function WorkspaceRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { projectId, slug } = useParams()
  const isLoaded = useIsStateLoaded()
  const id = useAppState(
    ({ projects }) =>
      projects.find((project) => (projectId ? project.id === projectId : project.slug === slug))?.id,
  )
  const name = useAppState(({ projects }) => projects.find((project) => project.id === id)?.name)
  const tab = useActiveProjectTab()

  useEffect(() => {
    openHistory(id ?? null)
    return () => openHistory(null)
  }, [id])

  useEffect(() => {
    // Packages make categories on every tab; until the user's order is there, they stand in the usual one.
    import('@/data/auto-gear').then(({ categoryOrder }) => categoryOrder.ensureLoaded()).catch(() => {})
  }, [])

  if (!id) {
    if (!isLoaded) return null
    return (
      <EmptyState
        title={t('workspace.missing.title', 'This project is not on this device')}
        description={t(
          'workspace.missing.text',
          'It may have been deleted, or it was made on another device.',
        )}
        action={{
          label: t('errors.notFound.actions.dashboard', 'Go to dashboard'),
          onClick: () => navigate('/'),
        }}
      />
    )
  }
  const Tab = tab && componentOf(tab)
  return (
    <>
      <SeoHead title={name || t('project.untitled', 'Untitled project')} />
      <WorkspaceHeader projectId={id} />
      <WorkspaceTabs />
      {Tab && (
        <SectionErrorBoundary key={tab.id} label={t(tab.titleKey, tab.title)} t={t}>
          <Suspense fallback={null}>
            <Tab projectId={id} />
          </Suspense>
        </SectionErrorBoundary>
      )}
    </>
  )
}
