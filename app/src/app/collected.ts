import type { ComponentType } from 'react'
import type { FeatureRoute, GearRequestPort } from '@/shared/contexts/registries'

const routeModules = import.meta.glob<{ routes: FeatureRoute[] }>('../features/*/routes.ts', { eager: true })

/** Where requests of visitors go, once a feature takes them. */
export const gearRequestPort = Object.values(
  import.meta.glob<GearRequestPort>('../features/*/publicGearRequest.ts'),
)[0]

/** What the features offer, found in their folders: a new feature edits no list here. */
export const featureRoutes: readonly FeatureRoute[] = Object.values(routeModules).flatMap(
  ({ routes }) => routes,
)

const modalModules = import.meta.glob<{ default: ComponentType }>(['./modals/*.tsx', '!**/*.test.tsx'])

/** Dialogs that open over any page; each decides itself when. */
export const globalModals = Object.entries(modalModules).map(([file, load]) => ({
  name: file.replace(/^.*\/|\.tsx$/g, ''),
  load,
}))

/** Whether one of the dialogs answers the quick search. */
export const hasQuickSearch = globalModals.some(({ name }) => name.startsWith('QuickSearch'))
