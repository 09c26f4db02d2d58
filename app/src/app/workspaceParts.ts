import type { GearSource, ProjectTab, ProjectTabSection } from '@/shared/contexts/registries'

const tabModules = import.meta.glob<{ projectTabs: ProjectTab[] }>('../features/*/projectTabs.ts', {
  eager: true,
})
const sectionModules = import.meta.glob<{ projectTabSections: ProjectTabSection[] }>(
  '../features/*/projectSections.ts',
  { eager: true },
)
const sourceModules = import.meta.glob<{ gearSources: readonly GearSource[] }>(
  '../features/*/gearSources.ts',
  { eager: true },
)

const byOrder = (a: { order: number }, b: { order: number }) => a.order - b.order

/** What the features add to the page of a project, found in their folders. Only that page needs it. */
export const projectTabs: readonly ProjectTab[] = Object.values(tabModules)
  .flatMap((module) => module.projectTabs)
  .sort(byOrder)

export const projectTabSections: readonly ProjectTabSection[] = Object.values(sectionModules)
  .flatMap((module) => module.projectTabSections)
  .sort(byOrder)

export const gearSources: readonly GearSource[] = Object.values(sourceModules)
  .flatMap((module) => module.gearSources)
  .sort(byOrder)
