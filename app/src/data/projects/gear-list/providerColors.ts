import type { Category, ProviderAssignment } from '@/types'
import { isOwnGear } from './assignments'
import { providerColors } from './providerPalette'
import { clientProvider } from './providers'

type Provider = Partial<ProviderAssignment>
type GearLists = { categories?: readonly Category[]; temporaryGear?: readonly Category[] }

/** The colour of each provider of a project, by `providerIdentity`. */
export type ProjectProviderColors = ReadonlyMap<string, string>

const [ownColor, ...otherColors] = providerColors as readonly string[] as [string, ...string[]]
const ownGear = 'own'
const clientGear = `${clientProvider.type}:`
/** The client's colour, the same in all projects, and no other provider's. */
const clientColor = '#f97316'

/** What a dot on the screen takes: the place in the palette, from 1, or "R G B" for a colour beside it. */
export const dotColor = (color: string): number | string =>
  color === clientColor ? '249 115 22' : (providerColors as readonly string[]).indexOf(color) + 1

/** All gear of one owner, house or person is one provider to the eye. */
export function providerIdentity(provider: Provider, uid: string | null | undefined): string {
  const { type = '', rentalHouseIds, crewMemberId, ownerUid } = provider
  const { _sharedFromUserId, _sharedFromName, _sourceLabel } = provider
  if (isOwnGear(type) && (!uid || !ownerUid || ownerUid === uid)) return ownGear
  const who =
    (type === 'rental' && rentalHouseIds?.[0]) ||
    (type === 'crewmember' && crewMemberId) ||
    (type === 'shared_connected_crew' && (_sharedFromUserId || _sharedFromName)) ||
    ownerUid ||
    (type === 'owned_contact' && _sourceLabel)
  return `${type}:${who || ''}`
}

const nextColor = (colors: ProjectProviderColors, identity: string): string => {
  if (identity === clientGear) return clientColor
  const taken = new Set(colors.values())
  return (
    otherColors.find((color) => !taken.has(color)) ??
    (otherColors[colors.size % otherColors.length] as string)
  )
}

type Known = readonly [identity: string, color: string, isOwn: boolean]
const known = new WeakMap<object, { uid: string | null | undefined; providers: readonly Known[] }>()

/** Each provider of a category once, with each colour. Categories stay the same objects while others are edited. */
function providersOf({ items }: Category, uid: string | null | undefined): readonly Known[] {
  const last = known.get(items)
  if (last && last.uid === uid) return last.providers
  const found = new Map<string, Known>()
  for (const { providerAssignments } of items) {
    for (const assignment of providerAssignments ?? []) {
      if (!assignment) continue
      const { color = '', isOwnColor = false } = assignment
      const identity = providerIdentity(assignment, uid)
      found.set(`${identity} ${color}`, [identity, color, isOwnColor])
    }
  }
  const providers = [...found.values()]
  known.set(items, { uid, providers })
  return providers
}

/**
 * Own gear has the same colour in all projects. Every other provider has one that nobody else has, as long as
 * there are enough, and keeps it: its assignments remember it. Only for rental houses people can choose one.
 */
export function projectProviderColors(
  { categories = [], temporaryGear = [] }: GearLists,
  uid: string | null | undefined,
): ProjectProviderColors {
  const providers = [...categories, ...temporaryGear].flatMap((category) => providersOf(category, uid))
  const colors = new Map([[ownGear, ownColor]])
  const taken = new Set([ownColor])
  for (const [identity, color, isOwn] of providers) {
    if (isOwn || colors.has(identity) || taken.has(color) || !otherColors.includes(color)) continue
    colors.set(identity, color)
    taken.add(color)
  }
  for (const [identity] of providers) {
    if (!colors.has(identity)) colors.set(identity, nextColor(colors, identity))
  }
  // What somebody has chosen holds, also where two houses share it. It comes last: the others keep what they have, as the
  // place that a house gives up stays taken.
  for (const [identity, color, isOwn] of providers) {
    if (isOwn && color) colors.set(identity, color)
  }
  return colors
}

/** What a provider gets that is about to supply something. */
export const colorForProvider = (
  colors: ProjectProviderColors,
  provider: Provider,
  uid: string | null | undefined,
): string => {
  const identity = providerIdentity(provider, uid)
  return colors.get(identity) ?? nextColor(colors, identity)
}
