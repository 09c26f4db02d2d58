/*
 * Shows what the bottom bar has no room for, in a dialog above the page: the other tabs of the
 * open project, the tour, the pages of the app, and notifications and account at the foot.
 * `MoreSheet` holds the focus and the switch to the list of tabs to add, while the smaller parts
 * below it each render one block. Whatever leads away calls `onClose` itself, since the parent
 * decides whether the sheet exists.
 */
import { ChevronDown, ChevronRight, Plus, Route, Search } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { useStore } from 'zustand'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { useTabsOfProject } from '@/shared/hooks/projects/useTabsOfProject'
import { useBackToClose } from '@/shared/hooks/ui/useBackToClose'
import { useDrawerFocusTrap } from '@/shared/hooks/ui/useDrawerFocusTrap'
import { startTour, tourStore } from '@/shared/services/tourStore'
import { AccountLink } from './AccountLink'
import { AddTabList } from './AddTabList'
import { projectPlaces } from './BottomBar'
import { InboxLink } from './InboxLink'
import { NotificationBell } from './NotificationBell'
import { footEntries, isEntryActive, mainEntries, type NavigationEntry, navigationGroups } from './navigation'
import { useOpenProject } from './useOpenProject'
import { useSearchOffer } from './useSearchOffer'
import './MoreSheet.css'

/** Everything that has no place in the bottom bar: a sheet on phones, a drawer on tablets. */
export default function MoreSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const sheet = useRef<HTMLElement>(null)
  const project = useOpenProject()
  // Swaps all rows for `AddTabList`. The sheet is mounted anew with each opening, so it starts
  // with the rows again.
  const [isAdding, setIsAdding] = useState(false)
  // Notes who had the focus before the sheet takes it, and gives it back when the sheet closes.
  useEffect(() => {
    // Has to stay above `useDrawerFocusTrap`: effects of a component run in the order they are
    // written, and after the trap has moved the focus this would note the sheet itself.
    const opener = document.activeElement
    return () => {
      // `activeElement` can be null or something other than an HTML element, hence the check. An
      // opener that has left the page meanwhile simply does not take the focus.
      if (opener instanceof HTMLElement) opener.focus()
    }
  }, [])
  // The constant `true` here and in the next call fits a sheet that exists only while it is open;
  // closing means unmounting.
  useDrawerFocusTrap(sheet, null, true, onClose)
  useBackToClose(true, onClose)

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
        {project && isAdding ? (
          <AddTabList projectId={project.id} onClose={onClose} />
        ) : (
          <>
            {project && (
              <ProjectRows
                {...project}
                onClose={onClose}
                onAdd={() => {
                  setIsAdding(true)
                  sheet.current?.focus() // The pressed button goes away, so the sheet takes the focus.
                }}
              />
            )}
            <TourRow onClose={onClose} />
            <Everywhere isInProject={project !== null} onClose={onClose} />
            <div className="more-foot">
              <NotificationBell iconSize={22} onClick={onClose} />
              {footEntries.map((entry) => (
                <EntryLink key={entry.to} entry={entry} onClose={onClose}>
                  <entry.icon size={22} strokeWidth={1.75} />
                </EntryLink>
              ))}
              <AccountLink iconSize={22} onClick={onClose} />
            </div>
          </>
        )}
      </section>
    </div>
  )
}

/**
 * `id` and `name` arrive by spreading what `useOpenProject` returns, so they have to keep the
 * names they have there.
 */
interface ProjectRowsProps {
  id: string
  name: string
  onAdd: () => void
  onClose: () => void
}

/** The tabs of the open project that the bottom bar lacks. */
function ProjectRows({ id: projectId, name, onAdd, onClose }: ProjectRowsProps) {
  const { t } = useTranslation()
  // Without the right to edit, the button to add a tab is missing, and with it the way to
  // `AddTabList`.
  const { canEdit } = useProjectAccess(projectId)
  // Holds the hidden tabs too: the shown ones become rows, and a single hidden one is enough for
  // the add button.
  const tabs = useTabsOfProject(projectId)
  // Tabs of the bar are left out, so none stands in both. A project that shows `gear-list`,
  // `call-sheets` and one tab unknown to `projectPlaces` gets one row here.
  const shown = tabs.filter(({ id, isShown }) => isShown && !projectPlaces.some((place) => place.id === id))
  return (
    <>
      <h2 className="clip">{name}</h2>
      <div className="more-rows">
        {shown.map(({ id, titleKey, title, icon: Icon }) => (
          <Link key={id} to={`?tab=${id}`} onClick={onClose}>
            <Icon size={22} strokeWidth={1.75} />
            <span>{t(titleKey, title)}</span>
          </Link>
        ))}
        {canEdit && tabs.some(({ isShown }) => !isShown) && (
          <button type="button" className="more-add" onClick={onAdd}>
            <Plus size={22} strokeWidth={1.75} />
            <span>{t('workspace.addTab.button', 'Add')}</span>
          </button>
        )}
      </div>
    </>
  )
}

/** Shows around the page below, if it has a tour. */
function TourRow({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const tourId = useStore(tourStore, ({ offered }) => offered)
  if (!tourId) return null
  const show = () => {
    // The sheet has to go first, as it covers the page that the tour shows. `tourId` was read at
    // render, so it outlives this row.
    onClose()
    startTour(tourId)
  }
  return (
    <div className="more-rows">
      <button type="button" onClick={show}>
        <Route size={22} strokeWidth={1.75} />
        <span>{t('help.tour.show', 'Show me around')}</span>
      </button>
    </div>
  )
}

/** Pages that the bar offers outside a project. */
const inBar = ['/', '/calendar', '/device-library']

/**
 * Inside a project the bar is full of tabs, so search and the main pages move here and the groups
 * fold to save room. Outside, all groups are laid out flat in one list, less the pages in `inBar`.
 * That list has to follow the bar: a page named there but absent from the bar would be missing
 * from both.
 */
function Everywhere({ isInProject, onClose }: { isInProject: boolean; onClose: () => void }) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const openSearch = useSearchOffer()
  // Computed at the first render only: the group with the current page starts open, or none if the
  // page belongs to no group. As one id is kept, opening a group closes the one before.
  const [openId, setOpenId] = useState(
    () => navigationGroups.find(({ entries }) => entries.some((entry) => isEntryActive(entry, pathname)))?.id,
  )
  // The tabs of a project leave room for its groups alone.
  const groups = isInProject ? navigationGroups : []
  // The dashboard has its place in the bar inside a project as well, so `/` is dropped in both
  // cases.
  const entries = isInProject
    ? mainEntries.filter(({ to }) => to !== '/')
    : [...mainEntries, ...navigationGroups.flatMap((group) => group.entries)].filter(
        ({ to }) => !inBar.includes(to),
      )
  return (
    <>
      <h2>{t('navigation.everywhere', 'Everywhere')}</h2>
      <div className="more-rows">
        {isInProject && openSearch && (
          <button
            type="button"
            onClick={() => {
              // The sheet goes before the search opens, as it does when search is pressed in the
              // bar.
              onClose()
              openSearch()
            }}
          >
            <Search size={22} strokeWidth={1.75} />
            <span>{t('navigation.pages.search', 'Search')}</span>
          </button>
        )}
        {entries.map((entry) => (
          <EntryLink key={entry.to} entry={entry} onClose={onClose}>
            <entry.icon size={22} strokeWidth={1.75} />
          </EntryLink>
        ))}
        <InboxLink iconSize={22} onClick={onClose} />
        {groups.map(({ id, title, icon: Icon, entries: pages }) => {
          // Each group gives an array, so its button and its pages lie directly among the rows
          // without an element around them. Both need keys of their own, hence the `-pages`
          // ending. A closed group gives `false` in the second place, which React leaves out.
          const isOpen = id === openId
          const Chevron = isOpen ? ChevronDown : ChevronRight
          return [
            <button
              key={id}
              type="button"
              aria-expanded={isOpen}
              onClick={() => setOpenId(isOpen ? undefined : id)}
            >
              <Icon size={22} strokeWidth={1.75} />
              <span className="grow">{t(`navigation.groups.${id}`, title)}</span>
              <Chevron size={18} />
            </button>,
            isOpen && (
              <div key={`${id}-pages`} className="more-pages">
                {pages.map((entry) => (
                  <EntryLink key={entry.to} entry={entry} onClose={onClose} />
                ))}
              </div>
            ),
          ]
        })}
      </div>
    </>
  )
}

interface EntryLinkProps {
  entry: NavigationEntry
  onClose: () => void
  children?: ReactNode
}

/**
 * One link for main, foot and grouped pages. The icon comes as `children`, and the pages within an
 * open group go without. Closing hangs on the click rather than on a change of path, so pressing
 * the current page closes the sheet too.
 */
function EntryLink({ entry, onClose, children }: EntryLinkProps) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  return (
    <Link to={entry.to} aria-current={isEntryActive(entry, pathname) ? 'page' : undefined} onClick={onClose}>
      {children}
      <span>{t(`navigation.pages.${entry.page}`, entry.title)}</span>
    </Link>
  )
}
