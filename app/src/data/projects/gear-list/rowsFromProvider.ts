import type { Project, ProviderAssignment } from '@/types'
import { assignmentsOf } from './assignments'
import { sectionOf } from './gearLines'
import { providerIdentity } from './providerColors'

type GearLists = Pick<Project, 'categories' | 'temporaryGear'>

/**
 * The rows that a provider supplies in the same part of the list as one row: its department, or the temporary gear. The
 * house that lends the cameras may be asked about its lamps by somebody else.
 */
export function rowsFromProvider(
  { categories, temporaryGear }: GearLists,
  itemId: string,
  provider: ProviderAssignment,
  uid: string | null | undefined,
): string[] {
  const home = categories.find(({ items }) => items.some(({ id }) => id === itemId))
  const part = home ? categories.filter((category) => sectionOf(category) === sectionOf(home)) : temporaryGear
  const identity = providerIdentity(provider, uid)
  return part.flatMap(({ items }) =>
    items
      // What time tracking writes is changed there.
      .filter(({ _ttSyncKey }) => !_ttSyncKey)
      .filter((item) => assignmentsOf(item).some((other) => providerIdentity(other, uid) === identity))
      .map(({ id }) => id),
  )
}
