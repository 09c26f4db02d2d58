import { dayNumber, toDay } from '@common/wallTime'
import type { CatalogueItem, CatalogueSet, FreeStretch } from './catalogue'

/** Units of each own item that are away, by day since 1970. */
export type UnitsAway = ReadonlyMap<string, ReadonlyMap<number, number>>

/** What one entry of a catalogue is made of. */
export interface EntryPart {
  id: string
  /** How many units there are, and how many one entry takes. */
  units: number
  needed: number
}

/** Days in a row on which fewer than all of an entry can be had. */
export function findFreeStretches(
  quantity: number,
  parts: readonly EntryPart[],
  away: UnitsAway,
): FreeStretch[] {
  const days = new Set(parts.flatMap(({ id }) => [...(away.get(id)?.keys() ?? [])]))
  const stretches: FreeStretch[] = []
  let before = Number.NaN
  for (const day of [...days].sort((a, b) => a - b)) {
    const left = parts.map(({ id, units, needed }) =>
      Math.floor((units - (away.get(id)?.get(day) ?? 0)) / needed),
    )
    const free = Math.max(0, Math.min(quantity, ...left))
    if (free >= quantity) continue
    const last = stretches.at(-1)
    if (last && before === day - 1 && last.free === free) last.last = toDay(day)
    else stretches.push({ first: toDay(day), last: toDay(day), free })
    before = day
  }
  return stretches
}

/** How many of an entry can be had on all of these days; undefined where its owner keeps that. */
export function freeUnitsOn(
  { quantity, lessFree }: CatalogueItem | CatalogueSet,
  first: string,
  last: string,
): number | undefined {
  if (!lessFree || !dayNumber(first)) return undefined
  const end = last >= first ? last : first
  const touched = lessFree.filter((stretch) => stretch.first <= end && stretch.last >= first)
  return Math.min(quantity, ...touched.map(({ free }) => free))
}
