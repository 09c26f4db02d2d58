import type { Category, Department, GearItem } from '@/types'
import { alternativeText } from './alternative'
import { isOwnGear } from './assignments'

/** What the permanent list is divided into. Special setups stand apart from their camera's other gear. */
export type GearSection = Department | 'special-setup'

export const gearSections: readonly GearSection[] = ['camera', 'lighting', 'grip', 'audio', 'special-setup']

export const sectionOf = (category: Category): GearSection =>
  category.items.some(({ source }) => source === 'special-setup')
    ? 'special-setup'
    : category.department || 'camera'

/** The owned gear behind a row. */
export const ownedIdOf = ({ _ownedGearId, providerAssignments }: GearItem): string | undefined =>
  _ownedGearId ?? providerAssignments?.find(({ ownedGearItemId }) => ownedGearItemId)?.ownedGearItemId

/** Which own gear a row needs, with the units of each. What somebody else brings this time stays on the shelf. */
export function ownedUnitsOfRow({
  quantity,
  status,
  providerAssignments = [],
  _ownedGearId,
}: GearItem): [string, number][] {
  if (status === 'canceled') return []
  const assigned = providerAssignments.flatMap(({ ownedGearItemId, quantity: units }): [string, number][] =>
    ownedGearItemId ? [[ownedGearItemId, units ?? quantity]] : [],
  )
  const isOthers = providerAssignments.length > 0 && !providerAssignments.some(({ type }) => isOwnGear(type))
  return assigned.length || !_ownedGearId || isOthers ? assigned : [[_ownedGearId, quantity]]
}

/**
 * One line of the list: only ids, so that an edit of a row changes no list. A plain item is exactly as high as a
 * row; others may list their parts.
 */
export type GearLine =
  | { kind: 'item'; id: string; categoryId: string; isPlain: boolean }
  | { kind: 'set'; id: string; categoryId: string; setId: string; itemIds: readonly string[] }
  | { kind: 'removed'; id: string; categoryId: string; itemId: string }
  /** Heads one category of a card. */
  | { kind: 'heading'; id: string; categoryId: string }

export const setLineId = (categoryId: string, setId: string) => `set-${categoryId}-${setId}`

/** The rows of a category; those of one gear set stand together where the first of them is. */
export function linesOf({ id: categoryId, items }: Category): GearLine[] {
  const lines: GearLine[] = []
  const sets = new Map<string, string[]>()
  for (const item of items) {
    const setId = item._gearSetId
    const known = setId && sets.get(setId)
    if (known) known.push(item.id)
    else if (setId) {
      const itemIds = [item.id]
      sets.set(setId, itemIds)
      lines.push({ kind: 'set', id: setLineId(categoryId, setId), categoryId, setId, itemIds })
    } else {
      const isPlain = !item._ttSyncKey && !ownedIdOf(item) && !alternativeText(item)
      lines.push({ kind: 'item', id: item.id, categoryId, isPlain })
    }
  }
  return lines
}
