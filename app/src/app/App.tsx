import { lazy, type ReactElement, Suspense } from 'react'
import { createBrowserRouter, Navigate, Outlet } from 'react-router'
import { RouterProvider } from 'react-router/dom'
import { ProjectTabsContext, SettingsSectionsContext } from '@/shared/contexts/registries'
import { featureRoutes, projectTabs, settingsSections } from './collected'
import { NotAvailableYet } from './routes/NotAvailableYet'
import { redirects, routeTable } from './routes/routeTable'

function elementFor(path: string): ReactElement {
  const route = featureRoutes.find((candidate) => candidate.path === path)
  if (!route) return <NotAvailableYet />
  const Page = lazy(route.load)
  return (
    <Suspense fallback={null}>
      <Page />
    </Suspense>
  )
}

const router = createBrowserRouter([
  {
    element: <Outlet />,
    hydrateFallbackElement: <></>,
    children: [
      ...routeTable.map((path) => ({ path, element: elementFor(path) })),
      ...Object.entries(redirects).map(([path, to]) => ({ path, element: <Navigate to={to} replace /> })),
      { path: '*', element: <NotAvailableYet /> },
    ],
  },
])

export function App() {
  return (
    <SettingsSectionsContext value={settingsSections}>
      <ProjectTabsContext value={projectTabs}>
        <RouterProvider router={router} />
      </ProjectTabsContext>
    </SettingsSectionsContext>
  )
}
