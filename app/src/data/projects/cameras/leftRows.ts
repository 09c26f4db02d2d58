import type { GearItem, Project } from '@/types'
import { packageSource } from './packageRow'
import { keyOf, rowKey } from './rowKeys'

/** Rows that packages wrote and that are gone, by what they were for. */
export type LeftRows = ReadonlyMap<string, GearItem>

/** The rows that a change took off the list, with all that people noted on them. */
export function rowsThatLeft(before: Project, after: Project): Map<string, GearItem> {
  const staying = new Set(
    [...after.categories, ...after.temporaryGear].flatMap(({ items }) => items.map(({ id }) => id)),
  )
  return new Map(
    [...before.categories, ...before.temporaryGear].flatMap((category) =>
      category.items
        .filter(({ id, source }) => source === packageSource && !staying.has(id))
        .map((item): [string, GearItem] => [keyOf(rowKey(item, category)), item]),
    ),
  )
}
