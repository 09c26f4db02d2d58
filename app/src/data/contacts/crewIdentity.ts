/*
 * Decides which crew rows mean the same person and folds one such row into another. planCrewDedupe
 * groups rows by the key, and applyCrewDedupe then merges each group through mergeRows. In a merge
 * the target's own values win and the source mostly fills gaps, while roles and absences of both
 * are put together.
 */
import { isRecord } from '@/shared/utils/plain'
import type { CrewMember } from '@/types'
import { plainEmail, plainName } from './people'

/** Rows with the same key are one person; undefined for a row that says nothing of who it is. */
export function crewIdentityKey(member: Partial<CrewMember> | null | undefined): string | undefined {
  if (!isRecord(member)) return undefined
  const contactId = typeof member.contactId === 'string' ? member.contactId.trim() : ''
  if (contactId) return `contact:${contactId}`
  const name = plainName(member.name)
  const email = plainEmail(member.email)
  return name || email ? `ne:${name}|${email}` : undefined
}

const textFields = [
  'name',
  'email',
  'phone',
  'role',
  'defaultRole',
  'notes',
  'department',
  'company',
  'contactId',
  'linked_user_id',
  'uid',
] as const
const isEmpty = (value: unknown) => value == null || (typeof value === 'string' && !value.trim())

/** The row with what only its double knows. Of two roles it keeps both. */
export function mergeCrewRecords<Member extends CrewMember>(target: Member, source: CrewMember): Member {
  if (!isRecord(target) || !isRecord(source)) return target
  const merged: Member = { ...target }
  for (const field of textFields) {
    if (isEmpty(target[field]) && !isEmpty(source[field]))
      merged[field] = source[field] as Member[typeof field]
  }
  const sourceRate = Number(source.dayRate)
  if (!Number(target.dayRate) && Number.isFinite(sourceRate) && sourceRate > 0) merged.dayRate = sourceRate
  const roles = [target, source].flatMap(({ roles: all, role }) => {
    if (all?.length) return all
    if (role) return [role]
    return []
  })
  // A Map keeps the last value for a key, so of "Gaffer" and "gaffer " one entry is left, in the
  // source's spelling.
  const different = [...new Map(roles.map((role) => [plainName(role), role])).values()]
  if (different.length > 1) merged.roles = different
  if (!target.dietary && source.dietary) merged.dietary = source.dietary
  const away = [...(target.unavailablePeriods ?? []), ...(source.unavailablePeriods ?? [])]
  if (away.length) merged.unavailablePeriods = away
  return merged
}
