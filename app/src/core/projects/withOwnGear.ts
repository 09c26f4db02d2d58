import { actingUid } from '@/data/auth'
import type { Category, Project, ProviderAssignment } from '@/types'

/** What a colleague's project borrows from the user is the user's own gear in a copy of it. */
export function withOwnGear(copy: Partial<Project>): Partial<Project> {
  const uid = actingUid()
  const asOwn = (share: ProviderAssignment): ProviderAssignment => {
    if (share._sharedFromUserId !== uid) return share
    const { _sharedFromUserId, _sharedFromName, _connectionId, _requestStatus, _sourceLabel, ...own } = share
    return { ...own, type: 'owned_user', ownerUid: uid }
  }
  const inList = (categories: readonly Category[] = []): Category[] =>
    categories.map((category) => ({
      ...category,
      items: category.items.map((item) =>
        item.providerAssignments
          ? { ...item, providerAssignments: item.providerAssignments.map(asOwn) }
          : item,
      ),
    }))
  return { ...copy, categories: inList(copy.categories), temporaryGear: inList(copy.temporaryGear) }
}
