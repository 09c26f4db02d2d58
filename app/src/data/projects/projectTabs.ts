import type { Project } from '@/types'

type ChosenTabs = Pick<Project, 'hiddenTabs' | 'addedTabs'>

/** Tabs that nobody can take away: without them a project could not be found or planned. */
export const lastingTabs: readonly string[] = ['general', 'gear-list']

/** The tabs with which a person's first project begins. */
const firstTabs = [...lastingTabs, 'camera-package']

/**
 * Projects showed all of these before tabs were added one by one, so `hiddenTabs` says which of them are away.
 * Whatever came later waits until `addedTabs` names it: nothing is added here any more.
 */
const formerTabs = [
  ...firstTabs,
  'power-summary',
  'project-requirements',
  'auto-gear',
  'preproduction',
  'calendar',
  'crew',
  'budget',
  'rental',
  'call-sheets',
  'camera-logs',
  'documents',
  'contracts',
  'carnet',
  'activity',
]

export const isTabChosen = ({ hiddenTabs = [], addedTabs = [] }: ChosenTabs, id: string): boolean =>
  lastingTabs.includes(id) || (formerTabs.includes(id) ? !hiddenTabs.includes(id) : addedTabs.includes(id))

export function chooseTab<T extends ChosenTabs>(project: T, id: string, isShown: boolean): T {
  if (isTabChosen(project, id) === isShown) return project
  const field = formerTabs.includes(id) ? 'hiddenTabs' : 'addedTabs'
  const others = (project[field] ?? []).filter((other) => other !== id)
  const isListed = isShown === (field === 'addedTabs')
  return { ...project, [field]: isListed ? [...others, id] : others }
}

/** A new project begins with the tabs of the last one that was worked on. */
export function tabsOfNext(projects: readonly Project[]): ChosenTabs {
  const [last] = projects
    .filter(({ deletedAt }) => !deletedAt)
    .toSorted((a, b) => (b.lastEdited ?? '').localeCompare(a.lastEdited ?? ''))
  if (last) return { hiddenTabs: last.hiddenTabs ?? [], addedTabs: last.addedTabs ?? [] }
  return { hiddenTabs: formerTabs.filter((id) => !firstTabs.includes(id)), addedTabs: [] }
}
