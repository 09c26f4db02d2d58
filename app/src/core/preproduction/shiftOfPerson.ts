import { getCurrentUid } from '@/data/auth'
import { getProjectAccess } from '../collab'

const steps = 7
const stepSize = 8

/**
 * Says how far somebody's new things are moved aside in a shared project: two people who add something while apart find
 * the same free place, and one picture would hide the other.
 */
export function shiftOfPerson(projectId: string): number {
  if (!getProjectAccess(projectId).isShared) return 0
  const sum = [...(getCurrentUid() ?? '')].reduce(
    (total, character) => total * 7 + character.charCodeAt(0),
    0,
  )
  return (sum % steps) * stepSize
}
