import {
  BatteryFull,
  Calendar,
  ChartNoAxesColumn,
  FileText,
  Folder,
  ListPlus,
  type LucideIcon,
  Search,
  SlidersHorizontal,
  Truck,
  Users,
  WandSparkles,
} from 'lucide-react'
import { useEffect, useRef } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { useShownProjectTabs } from '@/shared/hooks/projects/useShownProjectTabs'
import { useDrawerFocusTrap } from '@/shared/hooks/ui/useDrawerFocusTrap'
import { AccountLink } from './AccountLink'
import { projectPlaces } from './BottomBar'
import { InboxLink } from './InboxLink'
import { NotificationBell } from './NotificationBell'
import { footEntries, navigationGroups } from './navigation'
import { useOpenProject } from './useOpenProject'
import { useSearchOffer } from './useSearchOffer'
import './MoreSheet.css'

const tabIcons: Readonly<Record<string, LucideIcon>> = {
  general: SlidersHorizontal,
  'power-summary': BatteryFull,
  'project-requirements': ListPlus,
  'auto-gear': WandSparkles,
  calendar: Calendar,
  crew: Users,
  budget: ChartNoAxesColumn,
  rental: Truck,
  documents: Folder,
}

/** Everything that has no place in the bottom bar: a sheet on phones, a drawer on tablets. */
export function MoreSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const sheet = useRef<HTMLElement>(null)
  const project = useOpenProject()
  const tabs = useShownProjectTabs(project?.id)
  const openSearch = useSearchOffer()
  // Before the trap takes the focus: it goes back to where it came from.
  useEffect(() => {
    const opener = document.activeElement
    return () => {
      if (opener instanceof HTMLElement) opener.focus()
    }
  }, [])
  useDrawerFocusTrap(sheet, null, true, onClose)

  const sections = project ? tabs.filter(({ id }) => !projectPlaces.some((place) => place.id === id)) : []
  const entries = [...navigationGroups.flatMap((group) => group.entries), ...footEntries].filter(
    ({ to }) => to !== '/',
  )

  return (
    <div className="more-scrim">
      {/* The keyboard closes the sheet by Escape. */}
      <div className="more-outside" onClick={onClose} aria-hidden="true" />
      <section
        className="more-sheet"
        role="dialog"
        aria-modal="true"
        aria-label={t('navigation.more', 'More')}
        ref={sheet}
        tabIndex={-1}
      >
        <i className="grab" />
        {project && sections.length > 0 && (
          <>
            <h2 className="clip">{project.name}</h2>
            <div className="more-tiles">
              {sections.map(({ id, titleKey, title }) => {
                const Icon = tabIcons[id] ?? FileText
                return (
                  <Link key={id} to={`?tab=${id}`} onClick={onClose}>
                    <Icon size={22} strokeWidth={1.75} />
                    <span>{t(titleKey, title)}</span>
                  </Link>
                )
              })}
            </div>
          </>
        )}
        <h2>{t('navigation.everywhere', 'Everywhere')}</h2>
        <div className="more-rows">
          {openSearch && (
            <button
              type="button"
              onClick={() => {
                onClose()
                openSearch()
              }}
            >
              <Search size={22} strokeWidth={1.75} />
              <span>{t('navigation.pages.search', 'Search')}</span>
            </button>
          )}
          {entries.map(({ to, page, title, icon: Icon }) => (
            <Link key={to} to={to} onClick={onClose}>
              <Icon size={22} strokeWidth={1.75} />
              <span>{t(`navigation.pages.${page}`, title)}</span>
            </Link>
          ))}
          <NotificationBell iconSize={22} onClick={onClose} />
          <InboxLink iconSize={22} onClick={onClose} />
          <AccountLink iconSize={22} onClick={onClose} />
        </div>
      </section>
    </div>
  )
}
