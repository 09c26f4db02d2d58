import { actingUid, getAuthState } from '@/data/auth'
import { plainEmail } from '@/data/contacts'
import type { CrewMember, Project } from '@/types'
import { getProjectAccess } from '../collab'

/**
 * The person at this device as the crew of a project has them, by account or its address. "Own work" in the project of
 * somebody else is theirs.
 */
export function ownEntryIn({ id, crew = [], temporaryCrew = [] }: Project): CrewMember | undefined {
  const { isOwner } = getProjectAccess(id)
  const uid = actingUid()
  const address = plainEmail(getAuthState().user?.email)
  const all = [...crew, ...temporaryCrew]
  const me =
    all.find(
      (member) => (isOwner && member.ownLabour) || (uid && [member.uid, member.linked_user_id].includes(uid)),
    ) ?? all.find(({ email }) => address && plainEmail(email) === address)
  // Others may reckon in another currency.
  return me && !isOwner ? { ...me, dayRate: undefined } : me
}
