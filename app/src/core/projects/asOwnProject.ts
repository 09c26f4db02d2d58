import { actingUid, isMine } from '@/data/auth'
import { isOwnGear } from '@/data/projects'
import type { Category, CrewMember, Project, ProviderAssignment } from '@/types'
import { getProjectAccess } from '../collab/projectAccess'

const paid = <Member extends CrewMember>(crew: readonly Member[] | undefined) =>
  crew?.map(({ ownLabour: _ofOwner, ...member }) => member as Member)

/** What its owner brought to the first project is promised to that one alone: for the copy they have to be asked. */
const asLent = ({ ownerUid, ownerName, ...share }: ProviderAssignment): ProviderAssignment => ({
  ...share,
  type: 'shared_connected_crew',
  _sharedFromUserId: ownerUid,
  _sharedFromName: ownerName,
})

/**
 * The copy of a project as one of the user's own. What a colleague's project borrows from them is their own gear there, and
 * that colleague, whose work costs the first project nothing, is paid like all others.
 */
export function asOwnProject(copy: Partial<Project>, { id }: Project): Partial<Project> {
  const uid = actingUid()
  const asOwn = (share: ProviderAssignment): ProviderAssignment => {
    if (isOwnGear(share.type) && share.ownerUid && !isMine(share.ownerUid)) return asLent(share)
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
  const { crew, temporaryCrew } = copy
  return {
    ...copy,
    categories: inList(copy.categories),
    temporaryGear: inList(copy.temporaryGear),
    ...(!getProjectAccess(id).isOwner && {
      ...(crew && { crew: paid(crew) }),
      ...(temporaryCrew && { temporaryCrew: paid(temporaryCrew) }),
    }),
  }
}
