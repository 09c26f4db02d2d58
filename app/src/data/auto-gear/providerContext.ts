/*
 * Collects who supplies the gear by walking categories, items and their provider assignments,
 * skipping whatever is not a record. Each assignment yields a kind and a token, gathered in sets
 * so that repeats count once.
 */
import { crewProviderId } from '@/shared/utils/crewProviderId'
import { isRecord } from '@/shared/utils/plain'
import { list, trimmedText } from '@/shared/utils/shape'

export interface ProviderContext {
  /** One token for each rental house, crew member and the user's own gear: "__owned__". */
  projectProviders: string[]
  /** "rental", "owned", "crew" and others; "sub-rental" whenever there is rental gear. */
  providerCategories: string[]
  hasSubRentalLinks: boolean
  hasRentalGear: boolean
  hasOwnedGear: boolean
}

/**
 * The first match wins, against a type already in small letters. "rental", "subrental" and
 * "sub-rental" all become "rental"; "crew" may stand anywhere in the text.
 */
const kinds: readonly (readonly [RegExp, string])[] = [
  [/^(sub-?)?rental/, 'rental'],
  [/^owned/, 'owned'],
  [/crew/, 'crew'],
]

function tokenOf(kind: string, assignment: Record<string, unknown>): string {
  // Only the first house of an assignment gives a token.
  if (kind === 'rental') return trimmedText(list(assignment.rentalHouseIds)[0]) || '__rental_unknown__'
  if (kind === 'owned') return '__owned__'
  if (kind !== 'crew') return '__other__'
  const member = trimmedText(assignment.crewMemberId)
  return member ? crewProviderId(member) : '__crew_unknown__'
}

/** Who supplies the gear of a list. */
export function extractProviderContext(categories: unknown): ProviderContext {
  const found = new Set<string>()
  const tokens = new Set<string>()
  for (const category of list(categories).filter(isRecord)) {
    for (const item of list(category.items).filter(isRecord)) {
      for (const assignment of list(item.providerAssignments).filter(isRecord)) {
        const type = trimmedText(assignment.type).toLowerCase()
        // An unmatched type stays a category under its own text, though its token is "__other__".
        const kind = kinds.find(([pattern]) => pattern.test(type))?.[1] ?? (type || 'other')
        found.add(kind)
        tokens.add(tokenOf(kind, assignment))
      }
    }
  }
  const hasRentalGear = found.has('rental')
  if (hasRentalGear) found.add('sub-rental')
  return {
    projectProviders: [...tokens],
    providerCategories: [...found],
    hasSubRentalLinks: hasRentalGear,
    hasRentalGear,
    hasOwnedGear: found.has('owned'),
  }
}
