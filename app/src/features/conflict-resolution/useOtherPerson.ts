import { nameOfMember, useProjectMembers } from '@/core/collab/projectMembers'
import { useCurrentUid } from '@/data/auth'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'

/** Who changed the other values in a shared project; null where it can be one of several people. */
export function useOtherPerson({ entityId, questions }: RecordQuestions, isShared: boolean): string | null {
  const uid = useCurrentUid()
  const members = useProjectMembers(entityId, isShared).data ?? []
  const writers = new Set(questions.map(({ writtenBy }) => writtenBy))
  const [writer] = writers
  const others = members.filter((member) =>
    writer ? member.uid === writer : member.uid !== uid && member.role !== 'viewer',
  )
  return writers.size === 1 && others.length === 1 && others[0] ? nameOfMember(others[0]) : null
}
