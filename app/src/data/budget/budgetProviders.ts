import {
  colorForProvider,
  type ProviderNameContext,
  projectProviderColors,
  resolveProviderDisplayName,
} from '@/data/projects'
import type { Category, Project } from '@/types'
import { budgetProviderKey } from './projectBudget'

/** Somebody who supplies gear, with the key of what that costs. */
export interface BudgetProvider {
  budgetKey: string
  name: string
  /** "#rrggbb" */
  color: string
  /** Supplies only gear that is there for some days. */
  isTemporary: boolean
}

/** What says who supplies gear; amounts don't. */
type Supplied = Pick<Project, 'categories' | 'temporaryGear' | 'crew' | 'temporaryCrew' | 'embeddedContacts'>

/** Everybody whose gear the project uses, in the order of their first item. */
export function budgetProvidersOf(
  project: Supplied,
  names: Omit<ProviderNameContext, 'project'>,
): BudgetProvider[] {
  const providers = new Map<string, BudgetProvider>()
  const colors = projectProviderColors(project, names.currentUserUid)
  const collect = (categories: readonly Category[], isTemporary: boolean) => {
    for (const { items } of categories)
      for (const { providerAssignments = [], status } of items)
        for (const assignment of status === 'canceled' ? [] : providerAssignments) {
          const budgetKey = budgetProviderKey(assignment)
          if (providers.has(budgetKey)) continue
          const name = resolveProviderDisplayName(assignment, { ...names, project })
          providers.set(budgetKey, {
            budgetKey,
            name,
            color: colorForProvider(colors, assignment, names.currentUserUid),
            isTemporary,
          })
        }
  }
  collect(project.categories, false)
  collect(project.temporaryGear, true)
  return [...providers.values()]
}
