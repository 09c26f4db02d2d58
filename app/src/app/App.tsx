import { type ReactNode, useEffect } from 'react'
import { RouterProvider } from 'react-router/dom'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import {
  GearRequestContext,
  PagesContext,
  SearchKindsContext,
  type SettingsSection,
  SettingsSectionsContext,
} from '@/shared/contexts/registries'
import { ToastProvider } from '@/shared/contexts/ToastContext'
import { eventBus } from '@/shared/services/eventBus'
import { AppFailure } from './AppFailure'
import { AppModals } from './AppModals'
import { featureRoutes, gearRequestPort } from './collected'
import { useAppContextValue } from './hooks/useAppContextValue'
import { AppContextProvider } from './providers/AppContextProvider'
import { WorkspacePartsProvider } from './providers/WorkspacePartsProvider'
import { router } from './routes/AppRoutes'
import { ThemeProvider } from './theme/ThemeProvider'

const loadSearchKinds = async () => (await import('./searchKinds')).searchKinds

let settingsSections: Promise<readonly SettingsSection[]> | undefined
function loadSettingsSections() {
  settingsSections ??= import('./settingsSections').then((module) => module.settingsSections)
  // Sections that could not be loaded are asked for again once there is a network.
  settingsSections.catch(() => {
    settingsSections = undefined
  })
  return settingsSections
}

// The children come from outside, so that a change of the state renders only those who read it.
function DomainProviders({ children }: { children: ReactNode }) {
  const value = useAppContextValue()
  return (
    <AppContextProvider value={value}>
      <ThemeProvider initialTheme={value.ui.theme} onThemeChange={value.ui.setTheme}>
        {children}
      </ThemeProvider>
    </AppContextProvider>
  )
}

export function App() {
  // The mount watchdog waits for the mark that is set here.
  useEffect(() => {
    document.documentElement.dataset.mounted = 'true'
  }, [])
  useEffect(() => eventBus.subscribe('page:open', ({ to }) => void router.navigate(to)), [])

  return (
    <ErrorBoundary fallback={(...failure) => <AppFailure failure={failure} />}>
      <SettingsSectionsContext value={loadSettingsSections}>
        <WorkspacePartsProvider>
          <PagesContext value={featureRoutes}>
            <SearchKindsContext value={loadSearchKinds}>
              <GearRequestContext value={gearRequestPort}>
                <DomainProviders>
                  <ToastProvider>
                    <RouterProvider router={router} />
                    <AppModals />
                  </ToastProvider>
                </DomainProviders>
              </GearRequestContext>
            </SearchKindsContext>
          </PagesContext>
        </WorkspacePartsProvider>
      </SettingsSectionsContext>
    </ErrorBoundary>
  )
}
