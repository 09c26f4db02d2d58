import { nameOfMember, useProjectMembers } from '@/core/collab/projectMembers'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'

/** Who changed the other values in a shared project; null where it can be one of several people. */
export function useOtherPerson({ entityId, questions }: RecordQuestions, isShared: boolean): string | null {
  const members = useProjectMembers(entityId, isShared).data ?? []
  const writers = new Set(questions.map(({ writtenBy }) => writtenBy))
  const writer = writers.size === 1 && members.find(({ uid }) => writers.has(uid))
  return writer ? nameOfMember(writer) : null
}
