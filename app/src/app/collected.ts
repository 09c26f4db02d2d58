import type { ComponentType } from 'react'
import type {
  FeatureRoute,
  GearRequestPort,
  GearSource,
  ProjectTab,
  ProjectTabSection,
} from '@/shared/contexts/registries'

const routeModules = import.meta.glob<{ routes: FeatureRoute[] }>('../features/*/routes.ts', { eager: true })
const tabModules = import.meta.glob<{ projectTabs: ProjectTab[] }>('../features/*/projectTabs.ts', {
  eager: true,
})
const tabSectionModules = import.meta.glob<{ projectTabSections: ProjectTabSection[] }>(
  '../features/*/projectSections.ts',
  { eager: true },
)
const sourceModules = import.meta.glob<{ gearSources: readonly GearSource[] }>(
  '../features/*/gearSources.ts',
  {
    eager: true,
  },
)

/** Where requests of visitors go, once a feature takes them. */
export const gearRequestPort = Object.values(
  import.meta.glob<GearRequestPort>('../features/*/publicGearRequest.ts'),
)[0]

const byOrder = (a: { order: number }, b: { order: number }) => a.order - b.order

/** What the features offer, found in their folders: a new feature edits no list here. */
export const featureRoutes: readonly FeatureRoute[] = Object.values(routeModules).flatMap(
  ({ routes }) => routes,
)

export const projectTabs: readonly ProjectTab[] = Object.values(tabModules)
  .flatMap((module) => module.projectTabs)
  .sort(byOrder)

export const projectTabSections: readonly ProjectTabSection[] = Object.values(tabSectionModules)
  .flatMap((module) => module.projectTabSections)
  .sort(byOrder)

export const gearSources: readonly GearSource[] = Object.values(sourceModules)
  .flatMap((module) => module.gearSources)
  .sort(byOrder)

const modalModules = import.meta.glob<{ default: ComponentType }>('./modals/*.tsx')

/** Dialogs that open over any page; each decides itself when. */
export const globalModals = Object.entries(modalModules).map(([file, load]) => ({
  name: file.replace(/^.*\/|\.tsx$/g, ''),
  load,
}))

/** Whether one of the dialogs answers the quick search. */
export const hasQuickSearch = globalModals.some(({ name }) => name.startsWith('QuickSearch'))
