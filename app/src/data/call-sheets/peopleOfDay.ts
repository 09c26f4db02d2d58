import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import { joinDietaryProfiles } from '@/shared/utils/dietaryProfile'
import { isSameName } from '@/shared/utils/shape'
import { castOfSheet } from './castOfSheet'

interface Eater {
  name?: string | undefined
  dietary?: unknown
}

/** The crew and the cast of a day, with what they eat. Whoever plays two roles, or acts and works, is one person. */
export function peopleOfDay(
  crew: readonly Eater[],
  cast: readonly (Eater & { actor?: string | undefined })[],
): Eater[] {
  const people = crew.map(({ name, dietary }): Eater => ({ name, dietary }))
  for (const { name, actor, dietary } of cast) {
    const known = actor && people.find((person) => isSameName(person.name, actor))
    if (known) known.dietary = joinDietaryProfiles(known.dietary, dietary)
    else people.push({ name: actor || name, dietary })
  }
  return people
}

/** How many people a sheet calls, actors included. */
export function countPeople(
  sheet: CallSheet,
  { crew, cast }: Pick<CallSheetSnapshot, 'crew' | 'cast'>,
): number {
  const called = castOfSheet(sheet, cast).filter(({ name, actor }) => name || actor)
  return peopleOfDay(crew, called).length
}
