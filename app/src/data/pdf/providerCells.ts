import { colorForKey } from '@/data/projects'
import type { ProviderAssignment } from '@/types'

type Assignment = Partial<ProviderAssignment>

/** The identity of a provider on paper. All gear of one owner counts as one provider. */
export function pdfProviderKey(assignment: Assignment | null | undefined): string {
  const owner = assignment?.ownerUid ? `@${assignment.ownerUid}` : ''
  switch (assignment?.type) {
    case 'rental':
      return assignment.rentalHouseIds?.[0] ? `rental-${assignment.rentalHouseIds[0]}` : 'rental'
    case 'crewmember':
      return assignment.crewMemberId ? `crew-${assignment.crewMemberId}` : 'crew'
    case 'shared_connected_crew': {
      const { _sharedFromUserId, _sharedFromName, _sourceLabel } = assignment
      return `shared-${_sharedFromUserId || _sharedFromName || _sourceLabel || 'shared'}`
    }
    case 'owned_contact':
      return `owned_contact-${assignment._sourceLabel || assignment.ownedGearItemId || 'contact'}${owner}`
    case 'client':
      return 'client'
    default:
      return `owned_user${owner}`
  }
}

const colorKey = ({ type, rentalHouseIds, crewMemberId, ownedGearItemId }: Assignment) =>
  type === 'rental' && rentalHouseIds?.length
    ? 'rental' // one colour for all rental houses to which nobody gave one; their names tell them apart
    : (type === 'crewmember' && crewMemberId) || ownedGearItemId

const colorOf = (assignment: Assignment, position: number, key: string | undefined): string =>
  key && !(assignment.isOwnColor && assignment.color)
    ? colorForKey(key)
    : assignment.color || colorForKey(assignment.id ?? `${assignment.type || 'provider'}-${position}`)

/** The colour that a provider has on paper. */
export const providerColor = (assignment: Assignment, position: number): string =>
  colorOf(assignment, position, colorKey(assignment) || undefined)

/** The colour that `providerColor` gives; gear that only names its owner has the owner's colour. */
export const docProviderColor = (assignment: Assignment, position: number): string =>
  colorOf(
    assignment,
    position,
    colorKey(assignment) || (assignment.ownerUid && `owner-${assignment.ownerUid}`) || undefined,
  )
