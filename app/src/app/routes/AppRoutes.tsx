import { type ReactElement, Suspense } from 'react'
import { createBrowserRouter, Navigate, Outlet, type RouteObject, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { AppFailure } from '../AppFailure'
import { BootSplash } from '../boot/BootSplash'
import { CountedTools } from '../CountedTools'
import { FormsInTheWay } from '../FormsInTheWay'
import { AppLayout } from '../layout/AppLayout'
import { NativeBootstrap } from '../NativeBootstrap'
import { RecentProjects } from '../RecentProjects'
import { RouteAnnouncer } from '../RouteAnnouncer'
import { ScrollToTop } from '../ScrollToTop'
import { KeyboardShortcuts } from '../shortcuts/KeyboardShortcuts'
import { NotAvailableYet } from './NotAvailableYet'
import { NotFoundPage } from './NotFoundPage'
import { PageFailure } from './PageFailure'
import { type AppRoute, redirects, routeTable } from './routeTable'
import { PublicLayout, screens } from './screens'

/** Each page has its own boundary: one that fails leaves the navigation working. */
function Page({ isBare, children }: { isBare: boolean; children: ReactElement }) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  return (
    <ErrorBoundary resetKey={pathname} fallback={(...failure) => <PageFailure failure={failure} />}>
      <Suspense fallback={isBare ? <BootSplash /> : <PageSkeleton label={t('common.loading', 'Loading…')} />}>
        {children}
      </Suspense>
    </ErrorBoundary>
  )
}

function elementFor({ path, bare = false }: AppRoute): ReactElement {
  const Screen = screens.get(path)
  if (!Screen) return <NotAvailableYet />
  return (
    <Page key={path} isBare={bare}>
      <Screen />
    </Page>
  )
}

const toRoute = (route: AppRoute): RouteObject => ({ path: route.path, element: elementFor(route) })

function RouteRoot() {
  const { pathname } = useLocation()
  return (
    <ErrorBoundary resetKey={pathname} fallback={(...failure) => <AppFailure failure={failure} />}>
      <ScrollToTop />
      <RouteAnnouncer />
      <CountedTools />
      <FormsInTheWay />
      <RecentProjects />
      <KeyboardShortcuts />
      <NativeBootstrap />
      <Outlet />
    </ErrorBoundary>
  )
}

export const router = createBrowserRouter([
  {
    element: <RouteRoot />,
    hydrateFallbackElement: <></>,
    children: [
      {
        element: (
          <Suspense fallback={<BootSplash />}>
            <PublicLayout />
          </Suspense>
        ),
        children: routeTable.filter(({ bare }) => bare).map(toRoute),
      },
      {
        element: <AppLayout />,
        children: [
          ...routeTable.filter(({ bare }) => !bare).map(toRoute),
          ...Object.entries(redirects).map(([path, to]) => ({ path, element: <Navigate to={to} replace /> })),
          { path: '*', element: <NotFoundPage /> },
        ],
      },
    ],
  },
])
