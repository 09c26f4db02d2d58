import { joinDietaryProfiles } from '@/shared/utils/dietaryProfile'
import { isSameName } from '@/shared/utils/shape'
import type { RequiredCast } from './dayPlan'

interface Eater {
  name?: string | undefined
  dietary?: unknown
}

/** The crew and the cast of a day, with what they eat. Whoever plays two roles, or acts and works, eats once. */
export function peopleToFeed(
  crew: readonly Eater[],
  cast: readonly Pick<RequiredCast, 'name' | 'actor' | 'dietary'>[],
): Eater[] {
  const people = crew.map(({ name, dietary }): Eater => ({ name, dietary }))
  for (const { name, actor, dietary } of cast) {
    const known = actor && people.find((person) => isSameName(person.name, actor))
    if (known) known.dietary = joinDietaryProfiles(known.dietary, dietary)
    else people.push({ name: actor || name, dietary })
  }
  return people
}
