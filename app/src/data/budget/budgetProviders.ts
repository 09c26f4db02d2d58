import {
  colorForProvider,
  isClients,
  type ProviderNameContext,
  projectProviderColors,
  resolveProviderDisplayName,
} from '@/data/projects'
import type { Category, Project, ProviderAssignment } from '@/types'
import { amountOf } from './amounts'
import { budgetProviderKey } from './projectBudget'

/** Somebody who supplies gear, with the key of what that costs. */
export interface BudgetProvider {
  budgetKey: string
  name: string
  /** "#rrggbb" */
  color: string
  /** Supplies only gear that is there for some days. */
  isTemporary: boolean
  /** Has agreed to a price for some of it. */
  isPaid: boolean
}

/** Whether the project pays for a provider's gear what was agreed. */
export const isPaidFor = ({ type }: Pick<ProviderAssignment, 'type'>): boolean =>
  type === 'rental' || type === 'shared_connected_crew'

/** What says who supplies gear; amounts don't. */
type Supplied = Pick<Project, 'categories' | 'temporaryGear' | 'crew' | 'temporaryCrew' | 'embeddedContacts'>

/** Everybody whose gear may cost the project something, in the order of their first item. */
export function budgetProvidersOf(
  project: Supplied,
  names: Omit<ProviderNameContext, 'project'>,
): BudgetProvider[] {
  const providers = new Map<string, BudgetProvider>()
  const colors = projectProviderColors(project, names.currentUserUid)
  const collect = (categories: readonly Category[], isTemporary: boolean) => {
    for (const { items } of categories) {
      for (const { providerAssignments = [], status } of items) {
        for (const assignment of status === 'canceled' ? [] : providerAssignments) {
          if (isClients(assignment)) continue
          const budgetKey = budgetProviderKey(assignment)
          // What was agreed in another currency is no amount here, and yet somebody has to plan for it.
          const isPaid = isPaidFor(assignment) && amountOf(assignment.customRate ?? assignment.agreedRate) > 0
          const known = providers.get(budgetKey)
          if (known) {
            known.isPaid ||= isPaid
            continue
          }
          const name = resolveProviderDisplayName(assignment, { ...names, project })
          providers.set(budgetKey, {
            budgetKey,
            name,
            color: colorForProvider(colors, assignment, names.currentUserUid),
            isTemporary,
            isPaid,
          })
        }
      }
    }
  }
  collect(project.categories, false)
  collect(project.temporaryGear, true)
  return [...providers.values()]
}
