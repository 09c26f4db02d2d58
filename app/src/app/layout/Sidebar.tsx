/*
 * Draws the sidebar of wider windows in two forms, a column with words or a rail of icons.
 * `isRail` comes from outside and is handed down to nearly all parts, which drop their words by
 * it. The same value is noted on the root element for styles outside the frame. Groups come from
 * `useFoldedGroups`, and each is drawn by the component that fits the form.
 */
import { PanelLeftClose, PanelLeftOpen, Search } from 'lucide-react'
import { useLayoutEffect } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { LocalSaveIndicator } from '@/shared/components/LocalSaveIndicator'
import { SyncStatusBadge } from '@/shared/components/SyncStatusBadge'
import { useUiContext } from '@/shared/contexts/appContexts'
import { useShortcutText } from '@/shared/hooks/ui/useShortcutText'
import { AccountLink } from './AccountLink'
import { Brand } from './Brand'
import { InboxLink } from './InboxLink'
import { NotificationBell } from './NotificationBell'
import { footEntries, mainEntries } from './navigation'
import { RailGroup, SidebarGroup } from './SidebarGroup'
import { SidebarLink } from './SidebarLink'
import { useFoldedGroups } from './useFoldedGroups'
import { useSearchOffer } from './useSearchOffer'
import './Sidebar.css'

interface SidebarProps {
  /** The sidebar is a narrow column of icons. */
  isRail: boolean
  /** Users can choose between the two widths, which only wide windows allow. */
  canSwitch: boolean
}

/**
 * Does not decide its own width. The switch stores a choice through the context, and the parent
 * turns that into a new `isRail`.
 */
export function Sidebar({ isRail, canSwitch }: SidebarProps) {
  const { t } = useTranslation()
  // Gets the opposite of what is seen, not of what is stored, because nothing may be stored yet.
  // On a page that starts with the rail, the first press stores `false`, and the sidebar becomes
  // wide.
  const { setSidebarCollapsed } = useUiContext()
  // Without something to call, the search button is left out. In the wide form it looks like a
  // field but only opens the search.
  const openSearch = useSearchOffer()
  const groups = useFoldedGroups()
  const searchKeys = useShortcutText('quick-search')
  const searchLabel = t('navigation.pages.search', 'Search')
  // Names what a press will do, not the present state; the icon below follows the same rule.
  const switchLabel = isRail
    ? t('navigation.expandSidebar', 'Expand sidebar')
    : t('navigation.collapseSidebar', 'Collapse sidebar')
  const SwitchIcon = isRail ? PanelLeftOpen : PanelLeftClose
  // What stands outside the frame keeps clear of the sidebar. A style that looked for it by `:has()` would walk through
  // the whole page with each change on it.
  useLayoutEffect(() => {
    // A layout effect runs before the browser paints, so what depends on this attribute moves in
    // the same frame as the sidebar.
    const { dataset } = document.documentElement
    dataset.sidebar = isRail ? 'rail' : 'wide'
    return () => {
      // The sidebar goes away when the window gets narrow. An attribute left behind would still
      // keep room for it. On a change of form the new value follows before the next paint.
      delete dataset.sidebar
    }
  }, [isRail])

  return (
    <aside className={isRail ? 'ui-sidebar is-rail' : 'ui-sidebar'}>
      <div className="brand">
        <Link to="/" className="brand-link" aria-label="Kelvora">
          <Brand size={24} />
          <span>Kelvora</span>
        </Link>
        {canSwitch && (
          <button
            type="button"
            className="ui-button quiet icon sm switch"
            aria-label={switchLabel}
            title={switchLabel}
            onClick={() => setSidebarCollapsed(!isRail)}
          >
            <SwitchIcon size={16} />
          </button>
        )}
      </div>
      {openSearch && (
        <button
          type="button"
          className={isRail ? 'nav-item' : 'ui-field search nav-search'}
          data-tour="quick-search"
          aria-label={searchLabel}
          title={isRail ? searchLabel : undefined}
          onClick={openSearch}
        >
          <Search size={16} />
          <span className="grow">{searchLabel}</span>
          {!isRail && <kbd>{searchKeys}</kbd>}
        </button>
      )}
      <nav className="entries" aria-label={t('navigation.main', 'Main')}>
        {mainEntries.map((entry) => (
          <SidebarLink key={entry.to} entry={entry} isRail={isRail} />
        ))}
        <div className="nav-break" />
        {groups.map((group) =>
          isRail ? <RailGroup key={group.id} {...group} /> : <SidebarGroup key={group.id} {...group} />,
        )}
      </nav>
      <div className="foot">
        <NotificationBell className="nav-item" iconSize={16} isRail={isRail} />
        <InboxLink className="nav-item" iconSize={16} isRail={isRail} />
        {footEntries.map((entry) => (
          <SidebarLink key={entry.to} entry={entry} isRail={isRail} />
        ))}
        <div className="account-line">
          <AccountLink className="nav-item" iconSize={16} isRail={isRail} />
          <SyncStatusBadge
            className="nav-item ui-sync"
            iconSize={16}
            collapsed={isRail}
            isQuiet
            savedAge={<LocalSaveIndicator t={t} />}
          />
        </div>
      </div>
    </aside>
  )
}
