import { ArrowUpDown, Plus, SlidersHorizontal } from 'lucide-react'
import { useNavigate } from 'react-router'
import { isTourKnown, useTourMemory } from '@/core/tours'
import { useTranslation } from '@/i18n'
import { Button, SearchField, Segmented } from '@/shared/components'
import { OnFirstPress } from '@/shared/components/OnFirstPress'
import { TourHint } from '@/shared/components/TourHint'
import { TopLineActions } from '@/shared/contexts/topLine'
import type { BoardView } from './boardContext'
import { ViewMenu } from './onDemand'
import { useBoardViews, viewAddresses } from './useBoardViews'
import type { useProjectBoard } from './useProjectBoard'
import './BoardHead.css'

/** Below this many the eye is quicker than a search; phones have no room to spare. */
const searchFrom = 8

type BoardHeadProps = Pick<ReturnType<typeof useProjectBoard>, 'board' | 'projects' | 'filters'> & {
  title: string
  onCreate: () => void
}

export function BoardHead({ title, board, projects, filters, onCreate }: BoardHeadProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const wasAsked = isTourKnown(useTourMemory(), 'first-time-setup')
  const { searchQuery, setSearchQuery, sortBy, setSortBy } = filters
  const orders = {
    name: t('dashboard.sort.name', 'Name'),
    lastEdited: t('dashboard.sort.lastEdited', 'Last edited'),
    custom: t('dashboard.sort.custom', 'My order'),
  }
  // Nobody needs a door to an empty room; the one that stands open stays.
  const views = useBoardViews(projects).filter(
    ({ value, count }) => value !== 'trash' || count > 0 || board.view === value,
  )
  const open = (view: BoardView) => void navigate(viewAddresses[view], { state: { search: searchQuery } })
  const order = { orders, sortBy, setSortBy }

  return (
    <header className="board-head">
      <h1>{title}</h1>
      {projects.length > 0 && <TourHint tour="creating-project" />}
      {/* Until then the page itself offers it. */}
      {!projects.length && wasAsked && <TourHint tour="first-time-setup" />}
      {projects.length > 0 && (
        <>
          <Segmented
            className="desk"
            label={t('dashboard.views.label', 'Show projects')}
            value={board.view}
            onChange={open}
            segments={views}
          />
          <SearchField
            className={projects.length < searchFrom ? 'desk' : undefined}
            label={t('dashboard.search', 'Search projects')}
            value={searchQuery}
            onChange={setSearchQuery}
          />
          <OnFirstPress
            button={
              <Button icon={ArrowUpDown} className="desk">
                {orders[sortBy]}
              </Button>
            }
          >
            {(trigger) => <ViewMenu trigger={trigger} {...order} />}
          </OnFirstPress>
          <TopLineActions>
            <OnFirstPress
              button={
                <button
                  type="button"
                  className="ui-button quiet icon phone"
                  aria-label={t('dashboard.arrange', 'Sort and filter')}
                >
                  <SlidersHorizontal />
                </button>
              }
            >
              {(trigger) => (
                <ViewMenu trigger={trigger} {...order} views={views} view={board.view} setView={open} />
              )}
            </OnFirstPress>
          </TopLineActions>
        </>
      )}
      {board.view === 'active' && projects.length > 0 && (
        <Button variant="primary" icon={Plus} className="desk" data-tour="page-action" onClick={onCreate}>
          {t('dashboard.new', 'New Project')}
        </Button>
      )}
    </header>
  )
}
