import { nameOfMember, useProjectMembers } from '@/core/collab/projectMembers'
import { useCurrentUid } from '@/data/auth'

/** Who changed the other value in a shared project; null where it can be one of several people. */
export function useOtherPerson(projectId: string, isShared: boolean): string | null {
  const uid = useCurrentUid()
  const members = useProjectMembers(projectId, isShared).data ?? []
  const others = members.filter((member) => member.uid !== uid && member.role !== 'viewer')
  return others.length === 1 && others[0] ? nameOfMember(others[0]) : null
}
