/*
 * Puts together the sidebar or the bars, the second list where the path has one, and the page
 * itself in the `Outlet`. The width of the window decides between sidebar and bars, and path,
 * width and the user's choice decide how wide the sidebar is. The bottom bar and the sheet share
 * `isMoreOpen`: the bar toggles it, and both can set it back to false.
 */
import { Suspense, useState } from 'react'
import { Outlet, useLocation, useMatch } from 'react-router'
import { useTranslation } from '@/i18n'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { PageDock } from '@/shared/components/PageActions'
import { useUiContext } from '@/shared/contexts/appContexts'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { DialogFailure } from '../DialogFailure'
import { BottomBar } from './BottomBar'
import { focusMain, mainId } from './mainPart'
import { hasAccountingList } from './navigation'
import { ServerLine } from './ServerLine'
import { Sidebar } from './Sidebar'
import { TopLine } from './TopLine'
import { useExportRequests } from './useExportRequests'
import './AppLayout.css'

/**
 * Both parts load apart from the frame, each within its own boundary: a list that fails to load
 * leaves its room empty, a sheet that fails says so in a dialog.
 */
const MoreSheet = lazyWithRetry(() => import('./MoreSheet'), { componentName: 'MoreSheet' })
const AccountingList = lazyWithRetry(() => import('./AccountingList'), { componentName: 'AccountingList' })

/** The frame around every page but the public ones. The window scrolls; bars and sidebar stay in place. */
export function AppLayout() {
  const { t } = useTranslation()
  const { sidebarCollapsed } = useUiContext()
  // Held here because the bar and the sheet are siblings. It counts only below 1024px, where both
  // of them exist.
  const [isMoreOpen, setIsMoreOpen] = useState(false)
  const hasSidebar = useMediaQuery('(min-width: 1024px)')
  const isWide = useMediaQuery('(min-width: 1280px)')
  const hasRoomToSpare = useMediaQuery('(min-width: 1441px)')
  const hasSecondList = hasAccountingList(useLocation().pathname)
  // The lists of a project, and an invoice with its paper, need the width more than the names of other pages.
  const needsWidth = [useMatch('/project/*'), useMatch('/accounting/*')].some(Boolean) || hasSecondList
  useExportRequests()
  usePreload(MoreSheet)
  // Below 1280px the sidebar is a rail whatever was chosen. From there on a stored choice wins,
  // `false` included, and only without one does the page decide: at 1300px a project gets the rail
  // and the dashboard the wide sidebar, at 1441px both get the wide one.
  const isRail = !isWide || (sidebarCollapsed ?? (needsWidth && !hasRoomToSpare))

  return (
    <div className="app">
      <a
        className="ui-button primary skip-link"
        href={`#${mainId}`}
        onClick={(event) => {
          // Keeps the hash of the link out of the address and the history; `focusMain` takes over
          // the jump.
          event.preventDefault()
          focusMain()
        }}
      >
        {t('navigation.skipToMain', 'Skip to main content')}
      </a>
      {hasSidebar && <Sidebar isRail={isRail} canSwitch={isWide} />}
      {hasSecondList && (
        <ErrorBoundary fallback={null}>
          <Suspense fallback={hasSidebar && <div className="second-list" />}>
            <AccountingList isInMenu={!hasSidebar} />
          </Suspense>
        </ErrorBoundary>
      )}
      <div className="page">
        {!hasSidebar && <TopLine />}
        <ServerLine />
        <main id={mainId} tabIndex={-1}>
          <Outlet />
        </main>
        {!hasSidebar && <PageDock />}
        {!hasSidebar && (
          <BottomBar
            isMoreOpen={isMoreOpen}
            onMore={() => setIsMoreOpen(!isMoreOpen)}
            onLeave={() => setIsMoreOpen(false)}
          />
        )}
      </div>
      {!hasSidebar && isMoreOpen && (
        <ErrorBoundary fallback={<DialogFailure onClose={() => setIsMoreOpen(false)} />}>
          <Suspense fallback={null}>
            <MoreSheet onClose={() => setIsMoreOpen(false)} />
          </Suspense>
        </ErrorBoundary>
      )}
    </div>
  )
}
