import { toDay } from '@common/wallTime'
import type { Project } from '@/types'
import { comingItems } from '../gear-list/comingItems'
import { ownedUnitsOfRow } from '../gear-list/gearLines'
import { bookedDays, isGearThere } from './gearDays'

/** The number of units by the id of the own item. */
export type OwnUnits = ReadonlyMap<string, number>

type Gear = Pick<Project, 'categories' | 'temporaryGear'>

export function sumUnits(entries: readonly (readonly [string, number])[]): OwnUnits {
  const units = new Map<string, number>()
  for (const [id, count] of entries) units.set(id, (units.get(id) ?? 0) + count)
  return units
}

/** Own gear that the project has on a day: each item once, with its units. */
export const ownUnitsOn = ({ categories, temporaryGear }: Gear, day: string): OwnUnits =>
  sumUnits(
    comingItems([...categories, ...temporaryGear.filter((category) => isGearThere(category, day))]).flatMap(
      ownedUnitsOfRow,
    ),
  )

/**
 * The most units of each own item that are there on one day: what comes on Monday may come again on Friday. While
 * nobody knows when something comes, it may come on any of them.
 */
export function ownUnitsIn({ categories, temporaryGear }: Gear): OwnUnits {
  const undated = temporaryGear.filter((category) => !bookedDays(category).length)
  const gear = { categories: [...categories, ...undated], temporaryGear }
  // The first of days in a row is enough: something else that comes later has a first day too.
  const firstDays = temporaryGear.flatMap((category) =>
    bookedDays(category).filter((day, place, days) => days[place - 1] !== day - 1),
  )
  const most = new Map<string, number>()
  for (const day of ['', ...new Set(firstDays.map(toDay))]) {
    for (const [id, units] of ownUnitsOn(gear, day)) most.set(id, Math.max(units, most.get(id) ?? 0))
  }
  return most
}
