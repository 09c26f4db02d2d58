/*
 * Finds a project by the id or slug in the address and draws its active tab, or a notice that the
 * project is missing. The route reads little more than the project's id and name from the state
 * and hands the id on to the parts below it, which look up the rest themselves. The frame around
 * the tab sets up the project's room, shares it through context and closes the fields for people
 * who may not edit. Tabs load on demand, each behind a skeleton and an error boundary.
 */
import { type ReactNode, Suspense, useEffect, useId, useState } from 'react'
import { Navigate, useLocation, useParams } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import { ownPerson } from '@/core/companies'
import { openHistory, updateProject, useProject } from '@/core/projects'
import { useAppState, useIsStateLoaded } from '@/core/state'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead } from '@/shared/components'
import { LiveCursors } from '@/shared/components/collab/LiveCursors'
import { PeopleHere } from '@/shared/components/collab/PeopleHere'
import { type LazyPart, lazyPart } from '@/shared/components/lazyPart'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { MissingItemsBadge } from '@/shared/components/projects/MissingItemsBadge'
import { SectionErrorBoundary } from '@/shared/components/SectionErrorBoundary'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { type ProjectTab, type ProjectTabProps, useProjectTabSections } from '@/shared/contexts/registries'
import { TopLineActions } from '@/shared/contexts/topLine'
import { ProjectRoomContext, useProjectRoom } from '@/shared/hooks/collab/useProjectRoom'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { ChatButton } from './ChatButton'
import { EndNotice } from './EndNotice'
import { GearListExport } from './export/GearListExport'
import { TableImportDialog } from './import/TableImportDialog'
import { MissingProject } from './MissingProject'
import { ReadOnlyNotice } from './ReadOnlyNotice'
import { NewsLink, RequestsNotice } from './RequestsNotice'
import { TabTour } from './TabTour'
import { TrashNotice } from './TrashNotice'
import { useHouseColors } from './useHouseColors'
import { useOwnedAssignmentStamp } from './useOwnedAssignmentStamp'
import { useReadOnlyFields } from './useReadOnlyFields'
import { WorkspaceHeader } from './WorkspaceHeader'
import { WorkspaceMenu } from './WorkspaceMenu'
import { WorkspaceTabs } from './WorkspaceTabs'
import './WorkspaceRoute.css'

/**
 * One lazy component for each tab id, kept outside React for as long as the page lives. A new one
 * at each render would be another component type to React, which would then unmount the tab and
 * lose what it holds.
 */
const loaded = new Map<string, LazyPart<ProjectTabProps>>()

function componentOf(tab: ProjectTab) {
  // The first tab object seen under an id decides: a later one with the same id gets the component
  // already stored.
  const component = loaded.get(tab.id) ?? lazyPart(tab.id, tab)
  loaded.set(tab.id, component)
  return component
}

export default function WorkspaceRoute() {
  const { t } = useTranslation()
  const { projectId, slug } = useParams()
  const isLoaded = useIsStateLoaded()
  // An id in the address wins, and the slug is looked at just where there is none. The selector
  // returns the id and not the project, so the value stays equal while the project is edited.
  const id = useAppState(
    ({ projects }) =>
      projects.find((project) => (projectId ? project.id === projectId : project.slug === slug))?.id,
  )
  const name = useAppState(({ projects }) => projects.find((project) => project.id === id)?.name)
  const tab = useActiveProjectTab()
  const { canViewBudget } = useProjectAccess(id)
  // Can be true just when no project was found and the address names it by id. The tab itself then
  // decides, from that id and the state, whether it still has something to show. A slug is no help
  // here, as the gone project can't be asked for its id.
  const isOutlived = useAppState((state) => !id && !!projectId && !!tab?.outlives?.(projectId, state))

  // The cleanup runs before the next effect. Going from project a to b calls openHistory with a,
  // null and then b, so the two never overlap, and leaving the page ends with null.
  useEffect(() => {
    openHistory(id ?? null)
    return () => openHistory(null)
  }, [id])

  // Asked for once per mount, and apart from the first bundle. A failed load is swallowed, since
  // the page works without that order.
  useEffect(() => {
    // Packages make categories on every tab; until the user's order is there, they stand in the usual one.
    import('@/data/auto-gear/services/autoGearCategoryOrder')
      .then(({ categoryOrder }) => categoryOrder.ensureLoaded())
      .catch(() => {})
  }, [])

  const Tab = tab && componentOf(tab)
  // Until the state is loaded, a missing id proves nothing, so the page stays blank and doesn't
  // claim that the project is gone. All hooks stand above this return, because React needs them in
  // the same order at each render.
  if (!id) {
    return isLoaded ? (
      <MissingProject>
        {Tab && projectId && isOutlived && (
          <Suspense fallback={<PageSkeleton label={t('common.loading', 'Loading…')} />}>
            <Tab projectId={projectId} />
          </Suspense>
        )}
      </MissingProject>
    ) : null
  }
  // The keys decide what starts afresh. The boundary has the tab's id, so an error in one tab
  // doesn't stay when another is opened. GearListExport has the project's id, so a dialog open for
  // one project doesn't carry its choices into the next.
  return (
    <div className="workspace">
      <SeoHead title={name || t('project.untitled', 'Untitled project')} />
      <Frame projectId={id}>
        <TrashNotice projectId={id} />
        <EndNotice projectId={id} />
        <ReadOnlyNotice projectId={id} />
        <RequestsNotice projectId={id} />
        {Tab && (
          <SectionErrorBoundary key={tab.id} label={t(tab.titleKey, tab.title)} t={t}>
            <Suspense fallback={<PageSkeleton label={t('common.loading', 'Loading…')} />}>
              {/* Another project begins anew: nothing half typed may land in it. */}
              {tab.showsMoney && !canViewBudget ? <NoBudget /> : <Tab key={id} projectId={id} />}
            </Suspense>
          </SectionErrorBoundary>
        )}
      </Frame>
      <GearListExport key={id} projectId={id} />
      <TableImportDialog projectId={id} />
      <OwnerStamp projectId={id} />
      <NewsLink projectId={id} />
    </div>
  )
}

/** Draws nothing: apart from the page, which would render with every edit of the project. */
function OwnerStamp({ projectId }: { projectId: string }) {
  const { user } = useAuthContext().auth
  useHouseColors(projectId)
  // The hooks inside this object run at each render in the same order, as no condition stands
  // before them. Moving one behind a condition would break that.
  useOwnedAssignmentStamp({
    project: useProject(projectId),
    ownedGear: useAppState(({ ownedGear }) => ownedGear),
    updateProject,
    isHydrated: useIsStateLoaded(),
    currentUserUid: user?.uid,
    currentUserName: ownPerson().name,
  })
  return null
}

/** Slate and tabs above the page. Phones have both in the lines of the frame; tablets the slate. */
function Frame({ projectId, children }: { projectId: string; children: ReactNode }) {
  // Ties the tab bar to the panel: both build their element ids from it, and aria-labelledby below
  // must match the id of the active tab.
  const idBase = useId()
  const activeId = useActiveProjectTab()?.id
  // At 1200 px both queries hold, at 800 px just the tabs, at 500 px neither. The slate's width
  // lies above that of the tabs, so the header can stand inside the block for the tabs.
  const hasSlate = useMediaQuery('(min-width: 1024px)')
  const hasTabs = useMediaQuery('(min-width: 768px)')
  // State and not a ref: the element is null at the first render, and setting it renders again, so
  // that useReadOnlyFields and LiveCursors receive the real one.
  const [page, setPage] = useState<HTMLDivElement | null>(null)
  const { canEdit } = useProjectAccess(projectId)
  useReadOnlyFields(page, !canEdit)
  const room = useProjectRoom(projectId)
  // Reading only is told in three ways: to the DOM through the hook above, to the styles through
  // data-read-only, and to components through the ReadOnly context. The attribute is '' when set,
  // and React leaves it out when undefined. Without a tab bar there is no tab to name the panel,
  // so its role and ids go too.
  return (
    <ProjectRoomContext value={room}>
      {!hasSlate && (
        <>
          <TabTour />
          <TopLineActions>
            <PeopleHere isCompact />
            <MissingItemsBadge projectId={projectId} isCompact />
            <ChatButton projectId={projectId} isCompact />
            <WorkspaceMenu projectId={projectId} isWhole />
          </TopLineActions>
        </>
      )}
      {hasTabs && (
        <div className="workspace-head">
          {hasSlate && <WorkspaceHeader projectId={projectId} />}
          <WorkspaceTabs projectId={projectId} idBase={idBase} />
        </div>
      )}
      <LiveCursors page={page} />
      <div
        ref={setPage}
        className="workspace-page"
        data-read-only={canEdit ? undefined : ''}
        {...(hasTabs && {
          role: 'tabpanel',
          id: `${idBase}-panel`,
          'aria-labelledby': `${idBase}-${activeId}`,
        })}
      >
        <ReadOnly value={!canEdit}>{children}</ReadOnly>
      </div>
    </ProjectRoomContext>
  )
}

/**
 * Stands in for a tab that shows money when the person may not see the budget.
 */
function NoBudget() {
  const { t } = useTranslation()
  const { hash } = useLocation()
  // With the address ending in #crew, this finds the section whose id is crew. If that section has
  // tabWithoutBudget 'team', the person lands on ?tab=team#crew. An empty hash matches no section,
  // and the notice shows. The redirect replaces the history entry, or Back would lead here and
  // forward again.
  const named = useProjectTabSections().find(({ id }) => `#${id}` === hash)
  // What is no money stands on another tab for them, and links to it are the same for everybody.
  if (named?.tabWithoutBudget) return <Navigate to={`?tab=${named.tabWithoutBudget}${hash}`} replace />
  return (
    <EmptyState
      title={t('workspace.noBudget.title', 'You don’t see the budget of this project')}
      description={t('workspace.noBudget.text', 'Its owner can change that where they share it.')}
    />
  )
}
