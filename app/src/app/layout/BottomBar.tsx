/*
 * Draws the bar at the foot of narrow windows: Dashboard first, More last, and between them the
 * tabs of the open project or, without one, the general pages. The places are gathered as plain
 * data, then one loop turns each into a link or a button. The same data tells which place is
 * current, and More stands for whatever the others do not cover. `projectPlaces` is shared with
 * the sheet, which leaves out the tabs that stand here.
 */
import {
  Calendar,
  Clapperboard,
  LayoutGrid,
  Library,
  ListChecks,
  type LucideIcon,
  Menu,
  Search,
  Video,
} from 'lucide-react'
import { Link, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'
import { useShownProjectTabs } from '@/shared/hooks/projects/useTabsOfProject'
import { useKeyboardVisible } from '@/shared/hooks/ui/useKeyboardVisible'
import { isPageBuilt } from './navigation'
import { useOpenProject } from './useOpenProject'
import { useSearchOffer } from './useSearchOffer'
import './BottomBar.css'

/**
 * Needs `to` or `onPress`; with both, `to` wins and `onPress` is never called. `isActive` replaces
 * the comparison of paths, which a query such as `?tab=gear-list` could not pass.
 */
interface Place {
  key: string
  title: string
  icon: LucideIcon
  to?: string
  onPress?: () => void
  isActive?: boolean
}

/** The places of an open project that stand in the bar, with their short names. */
export const projectPlaces: readonly { id: string; titleKey: string; title: string; icon: LucideIcon }[] = [
  { id: 'gear-list', titleKey: 'navigation.bar.gearList', title: 'Gear List', icon: ListChecks },
  { id: 'camera-package', titleKey: 'navigation.bar.cameras', title: 'Cameras', icon: Video },
  { id: 'call-sheets', titleKey: 'navigation.bar.callSheets', title: 'Call Sheets', icon: Clapperboard },
]

interface BottomBarProps {
  isMoreOpen: boolean
  onMore: () => void
  /** Another place was pressed, perhaps with the sheet still open. */
  onLeave: () => void
}

export function BottomBar({ isMoreOpen, onMore, onLeave }: BottomBarProps) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const project = useOpenProject()
  // Called without a project too, since hooks have to run on every render.
  const tabs = useShownProjectTabs(project?.id)
  const activeTab = useActiveProjectTab()
  const openSearch = useSearchOffer()
  const isTyping = useKeyboardVisible()

  // A tab that the project hides leaves the bar as well. The order is that of `projectPlaces`, not
  // that of the project.
  const inProject = (): Place[] =>
    projectPlaces
      .filter(({ id }) => tabs.some((tab) => tab.id === id))
      .map(({ id, titleKey, title, icon }) => ({
        key: id,
        title: t(titleKey, title),
        icon,
        to: `?tab=${id}`,
        isActive: activeTab?.id === id,
      }))
  const everywhere = (): Place[] => {
    const places: Place[] = []
    if (isPageBuilt('/calendar')) {
      places.push({
        key: 'calendar',
        title: t('navigation.pages.calendar', 'Calendar'),
        icon: Calendar,
        to: '/calendar',
      })
    }
    if (openSearch) {
      places.push({
        key: 'search',
        title: t('navigation.pages.search', 'Search'),
        icon: Search,
        onPress: () => {
          // Links call `onLeave` in the loop below, buttons do not, so an open sheet has to be
          // closed here.
          onLeave()
          openSearch()
        },
        isActive: pathname === '/search',
      })
    }
    if (isPageBuilt('/device-library')) {
      places.push({
        key: 'library',
        title: t('navigation.bar.library', 'Library'),
        icon: Library,
        to: '/device-library',
      })
    }
    return places
  }
  // The added slashes compare whole parts of a path: `/calendar/week` matches `/calendar`,
  // `/calendars` does not. For `/` this would look for `//` and find nothing, which is why the
  // dashboard brings its own `isActive`.
  const isCurrent = ({ isActive, to }: Place) => isActive ?? `${pathname}/`.startsWith(`${to}/`)
  const inBar: Place[] = [
    {
      key: 'dashboard',
      title: t('navigation.pages.dashboard', 'Dashboard'),
      icon: LayoutGrid,
      to: '/',
      isActive: ['/', '/archived', '/trash'].includes(pathname),
    },
    ...(project ? inProject() : everywhere()),
  ]
  // In a project whose open tab is not among `projectPlaces`, no entry of `inBar` is current, so
  // More is marked.
  const places: Place[] = [
    ...inBar,
    {
      key: 'more',
      title: t('navigation.more', 'More'),
      icon: Menu,
      onPress: onMore,
      // Every page without an entry in the bar was reached through "More".
      isActive: isMoreOpen || !inBar.some(isCurrent),
    },
  ]

  // Stands below the hooks, because React needs the same ones on each render. The bar is gone
  // while somebody types.
  if (isTyping) return null
  return (
    <nav className="ui-bottombar" data-tour="bottom-bar" aria-label={t('navigation.bar.label', 'Places')}>
      {places.map((place) => {
        const { key, title, icon: Icon, to, onPress, isActive } = place
        const content = (
          <>
            <Icon size={22} strokeWidth={1.75} />
            <span>{title}</span>
          </>
        )
        // While the sheet is open no link is marked as current, as More is then. `undefined`
        // leaves an attribute out, where `false` would be written out as a value.
        return to ? (
          <Link
            key={key}
            to={to}
            onClick={onLeave}
            aria-current={!isMoreOpen && isCurrent(place) ? 'page' : undefined}
          >
            {content}
          </Link>
        ) : (
          <button
            key={key}
            type="button"
            onClick={onPress}
            aria-current={isActive || undefined}
            aria-expanded={key === 'more' ? isMoreOpen : undefined}
          >
            {content}
          </button>
        )
      })}
    </nav>
  )
}
