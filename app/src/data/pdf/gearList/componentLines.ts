/*
 * Finds the parts that belong to an owned item and prints them as small indented lines. The parts
 * arrive as unchecked data, so `componentsOf` only makes sure of a list and `componentLines` sorts
 * out the entries it can print.
 */
import type { Content } from 'pdfmake/interfaces'
import { assignmentsOf } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { SLATE_500 } from '@/shared/utils/pdfColors'
import { isRecord } from '@/shared/utils/plain'
import type { GearItem } from '@/types'
import { pdfRuns } from '../pdfText'

/** The parts of the owned item that supplies a row. */
export function componentsOf(item: GearItem, ownedGear: readonly OwnedGearItem[] = []): unknown[] {
  // The item's own reference wins; otherwise the first assignment to owned gear that names an item
  // counts.
  const id =
    item._ownedGearId ||
    assignmentsOf(item).find(({ type, ownedGearItemId }) => type === 'owned_user' && ownedGearItemId)
      ?.ownedGearItemId
  const components = id ? ownedGear.find((owned) => owned.id === id)?.components : undefined
  return Array.isArray(components) ? components : []
}

interface LineStyle {
  indentLevel?: 1 | 2
  color?: string
  fontSize?: number
}

export function componentLines(
  components: readonly unknown[],
  { indentLevel, color = SLATE_500, fontSize = 0 }: LineStyle = {},
): Content | null {
  // `isRecord` has to come first: taking `name` from a null entry would throw.
  const named = components.filter(isRecord).filter(({ name }) => typeof name === 'string' && name.trim())
  if (!named.length) return null
  const indent = indentLevel === 2 ? 20 : 10
  return {
    stack: named.map(({ name, quantity }) => ({
      text: pdfRuns(`${Number(quantity) || 1}x ${name}`),
      color,
      fontSize: fontSize > 0 ? fontSize : 7.5,
      margin: [indent, 1, 0, 0],
    })),
  }
}
