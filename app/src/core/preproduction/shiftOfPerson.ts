import { getCurrentUid } from '@/data/auth'
import { getProjectAccess } from '../collab'

const steps = 7
const stepSize = 8

/**
 * Says how far somebody's new things are moved aside in a shared project: two people who add something while apart find
 * the same free place, and one picture would hide the other. The owner's stay where they are, those of all others never do.
 */
export function shiftOfPerson(projectId: string): number {
  const { isShared, isOwner } = getProjectAccess(projectId)
  if (!isShared || isOwner) return 0
  const sum = [...(getCurrentUid() ?? '')].reduce((total, character) => total + character.charCodeAt(0), 0)
  return (1 + (sum % (steps - 1))) * stepSize
}
