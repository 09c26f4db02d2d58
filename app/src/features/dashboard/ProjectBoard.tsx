import { Plus } from 'lucide-react'
import { Suspense, useDeferredValue, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useCurrentUid } from '@/data/auth'
import { type Translate, useTranslation } from '@/i18n'
import { PullToRefresh, SeoHead } from '@/shared/components'
import { useUiContext } from '@/shared/contexts/appContexts'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { classNames } from '@/shared/utils/classNames'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { BoardHead } from './BoardHead'
import { BoardContext, type BoardView } from './boardContext'
import { FolderRow } from './folders/FolderRow'
import { NoProjects } from './NoProjects'
import { useNewProjectFormFlag } from './new-project/useNewProjectFormFlag'
import {
  BoardDialogs,
  FolderMenu,
  ProjectMenu,
  ReceivedInvites,
  SelectionBar,
  ViewMenu,
  WaitingRequests,
} from './onDemand'
import { ProjectList } from './ProjectList'
import { TodaysShoots } from './TodaysShoots'
import { viewAddresses } from './useBoardViews'
import { useProjectBoard } from './useProjectBoard'
import { useProjectDrag } from './useProjectDrag'
import { useScrollMemory } from './useScrollMemory'
import './ProjectBoard.css'

const DeviceBackups = lazyWithRetry(() => import('@/shared/components/DeviceBackups'), {
  componentName: 'DeviceBackups',
})

/** Fills the first screen; the other cards follow while somebody already reads. */
const firstCards = 24

function boardTitle(t: Translate, view: BoardView): string {
  if (view === 'trash') return t('trash.title', 'Trash')
  return view === 'archived' ? t('archived.title', 'Archived') : t('dashboard.title', 'Dashboard')
}

/** The dashboard, the archive and the trash: the same cards, other projects. */
export function ProjectBoard({ view }: { view: BoardView }) {
  const { t } = useTranslation()
  const state = useProjectBoard(view)
  const { board, shown, selectedIds, isSearching, dialog } = state
  const { showAutoBackups } = useUiContext()
  const uid = useCurrentUid()
  const [requestCounts, setRequestCounts] = useState<Readonly<Record<string, number>>>({})
  const drag = useProjectDrag(state.drop)
  const { setShowNewProjectForm } = useNewProjectFormFlag(false, useLocation(), useNavigate())
  const createProject = () => void setShowNewProjectForm(true)
  const isReturning = useScrollMemory(`${view} ${state.folder?.id}`)
  const cards = useDeferredValue(shown, isReturning ? shown : shown.slice(0, firstCards))
  const isSelecting = selectedIds.length > 0
  const isTrash = view === 'trash'
  const title = boardTitle(t, view)
  const isPhone = useMediaQuery('(max-width: 767px)')
  const hasDock = isPhone && view === 'active' && !isSelecting && state.projects.length > 0
  usePageAction(
    'next',
    hasDock ? { label: t('dashboard.new', 'New Project'), icon: Plus, run: createProject } : null,
  )
  usePreload(ProjectMenu, ViewMenu, FolderMenu, BoardDialogs, SelectionBar)
  useTopLine({ title, parent: view === 'active' ? undefined : viewAddresses.active })

  return (
    <BoardContext value={board}>
      <SeoHead title={title} noindex={view !== 'active'} />
      <PullToRefresh
        t={t}
        ariaLabel={
          isTrash
            ? t('pullToRefresh.trash', 'Pull to sync trashed projects')
            : t('pullToRefresh.dashboard', 'Pull to sync projects')
        }
      >
        <div className={classNames('board', isSelecting && 'is-selecting')} {...(!isTrash && drag)}>
          <BoardHead {...state} title={title} onCreate={createProject} />
          {view === 'active' && uid && (
            <Suspense fallback={null}>
              <ReceivedInvites />
              <WaitingRequests onCount={setRequestCounts} />
            </Suspense>
          )}
          {view === 'active' && !isSearching && <TodaysShoots projects={state.projects} />}
          {!isTrash && !isSearching && <FolderRow {...state} />}
          {cards.length > 0 ? (
            <ProjectList {...state} cards={cards} requestCounts={requestCounts} />
          ) : (
            <NoProjects {...state} onCreate={createProject} />
          )}
          {view === 'active' && showAutoBackups && (
            <section className="mt-8 max-w-195">
              <h2 className="mb-2 text-base font-semibold">
                {t('deviceBackups.title', 'Automatic backups')}
              </h2>
              <Suspense fallback={null}>
                <DeviceBackups />
              </Suspense>
            </section>
          )}
        </div>
      </PullToRefresh>
      <Suspense fallback={null}>
        {isSelecting && <SelectionBar ids={selectedIds} select={state.select} />}
        {dialog && <BoardDialogs dialog={dialog} />}
      </Suspense>
    </BoardContext>
  )
}
