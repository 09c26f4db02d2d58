import type { AddressBook } from '@/data/contacts'
import type { GearItem, Project, ProviderAssignment } from '@/types'
import type { LookUpText } from '../projectNaming'
import { assignmentsOf, isOwnGear, isSplit } from './assignments'
import { isRefusedShare } from './comingItems'

/** The identity of a provider in gear lists: two assignments with one key are one provider. */
export function providerAssignmentKey(
  assignment: Partial<ProviderAssignment> | null | undefined,
): string | undefined {
  if (!assignment) return undefined
  const { type = '', ownerUid, rentalHouseIds, crewMemberId } = assignment
  const owner = ownerUid ? `@${ownerUid}` : ''
  if (type === 'owned_user') return `owned_user${owner}`
  if (type === 'rental' && rentalHouseIds?.[0]) return `rental_${rentalHouseIds[0]}`
  if (type === 'crewmember' && crewMemberId) return `crew_${crewMemberId}`
  if (type === 'shared_connected_crew')
    return `shared_${assignment._sharedFromUserId || assignment._sourceLabel || ''}`
  if (type === 'owned_contact') return `contact_${assignment.ownedGearItemId ?? ''}${owner}`
  return type
}

/** Gear that the client brings. Versions that don't know this type show the label. */
export const clientProvider = { type: 'client', _sourceLabel: 'Client' } as const

export const isClients = ({ type }: Partial<ProviderAssignment>): boolean => type === clientProvider.type

export function providerTypeLabel(type: string | undefined, t: LookUpText): string {
  switch (type) {
    case 'owned':
    case 'owned_user':
      return t('provider.owned', 'Owned')
    case 'owned_contact':
      return t('provider.ownedByContact', 'Owned (contact)')
    case 'rental':
      return t('provider.rental', 'Rental')
    case 'crew':
    case 'crewmember':
      return t('provider.crewmember', 'Crew')
    case 'shared_connected_crew':
      return t('provider.shared', 'Shared (crew)')
    case clientProvider.type:
      return t('provider.client', 'Client')
    default:
      return type ?? ''
  }
}

interface NamedRecord {
  id?: string
  name?: string
}

export interface ProviderNameContext {
  project?: Pick<Project, 'crew' | 'temporaryCrew' | 'embeddedContacts'> | null
  contacts?: AddressBook
  rentalHouses?: readonly NamedRecord[]
  currentUserUid?: string | null
  t: LookUpText
}

const nameIn = (records: readonly NamedRecord[] | undefined, id: string | undefined) =>
  id ? records?.find((record) => record.id === id)?.name?.trim() : undefined

/** The name that the provider's own record has now; none when that record is gone or not here. */
function liveName(assignment: Partial<ProviderAssignment>, context: ProviderNameContext): string | undefined {
  const { project, contacts, rentalHouses, currentUserUid, t } = context
  const { type, ownerUid, ownerName, crewMemberId } = assignment
  if (type === 'rental') {
    const [house] = assignment.rentalHouseIds ?? []
    return nameIn(rentalHouses, house) || nameIn(project?.embeddedContacts, house)
  }
  if (type === 'crewmember' || type === 'crew') {
    const member = [...(project?.crew ?? []), ...(project?.temporaryCrew ?? [])].find(
      ({ id }) => id === crewMemberId,
    )
    const nameOf = (id: string | undefined) => contacts?.find(id)?.name?.trim()
    return nameOf(member?.contactId) || member?.name?.trim() || nameOf(crewMemberId)
  }
  if (type === 'shared_connected_crew') return assignment._sharedFromName
  if (isClients(assignment)) return providerTypeLabel(type, t)
  if (!isOwnGear(type)) return undefined
  // "Owned" would tell a colleague that the gear is theirs.
  const isOfColleague = ownerUid && currentUserUid && ownerUid !== currentUserUid
  return isOfColleague ? ownerName : providerTypeLabel(type, t)
}

/** How a provider is called on screen and on paper. */
export function resolveProviderDisplayName(
  assignment: Partial<ProviderAssignment> | null | undefined,
  context: ProviderNameContext,
): string {
  if (!assignment) return ''
  return (
    assignment._displayName ||
    liveName(assignment, context) ||
    assignment._sourceLabel ||
    providerTypeLabel(assignment.type, context.t)
  )
}

/** Everybody who supplies a row, with their units where they share it. */
export const providersText = (item: GearItem, context: ProviderNameContext): string =>
  assignmentsOf(item)
    .map((assignment) => {
      const name = resolveProviderDisplayName(assignment, context)
      return isSplit(item) ? `${assignment.quantity}× ${name}` : name
    })
    .join(', ')

/** Says who lends a row not at all, or less of it: nobody shall look for what isn't there. */
export function refusalText(item: GearItem, context: ProviderNameContext): string {
  const names = assignmentsOf(item)
    .filter(isRefusedShare)
    .map((assignment) => resolveProviderDisplayName(assignment, context))
  return names.length ? `${context.t('gearRequest.status.declined', 'Declined')}: ${names.join(', ')}` : ''
}
