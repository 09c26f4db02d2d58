import {
  type AddProviderOptions,
  addProviderAssignment,
  type ChosenProvider,
  providerAssignmentKey,
} from '@/data/projects'
import { generateId } from '@/shared/utils/generateId'
import type { GearItem, ProviderAssignment } from '@/types'

const unitsOf = ({ quantity }: ProviderAssignment, all: number) => Number(quantity) || all

/**
 * The item supplied by the chosen provider too. A single unit changes hands; of several the newcomer takes what
 * nobody supplies yet, or else one from whoever has the most.
 */
export function chooseProvider(
  item: GearItem,
  provider: ChosenProvider,
  makeColor: () => string,
  options: AddProviderOptions,
): GearItem {
  const present = item.providerAssignments ?? []
  const all = addProviderAssignment(item, provider, generateId, makeColor, options)
  const added = all.slice(present.length)
  const keys = new Set(present.map(providerAssignmentKey))
  const [newcomer] = added
  if (!newcomer || keys.has(providerAssignmentKey(newcomer))) return item
  const units = Math.max(1, Number(item.quantity) || 1)
  if (!present.length || units === 1) return { ...item, providerAssignments: added }
  const free = units - present.reduce((sum, assignment) => sum + unitsOf(assignment, units), 0)
  const most = present.reduce((a, b) => (unitsOf(b, units) > unitsOf(a, units) ? b : a))
  const others = present.map((assignment) => ({
    ...assignment,
    quantity: Math.max(1, unitsOf(assignment, units) - (free < 1 && assignment === most ? 1 : 0)),
  }))
  return { ...item, providerAssignments: [...others, { ...newcomer, quantity: Math.max(1, free) }] }
}

/** The item supplied by the chosen provider alone: who gives many rows to one house means all of their units. */
export const giveToProvider: typeof chooseProvider = (item, provider, makeColor, options) => {
  const next = chooseProvider({ ...item, providerAssignments: [] }, provider, makeColor, options)
  // What nobody can be given leaves the row with whoever supplies it.
  if (!next.providerAssignments?.length) return item
  const keysOf = ({ providerAssignments = [] }: GearItem) =>
    providerAssignments.map(providerAssignmentKey).join()
  return keysOf(next) === keysOf(item) ? item : next
}

export const withoutProvider = (item: GearItem, assignmentId: string): GearItem => {
  const others = (item.providerAssignments ?? []).filter(({ id }) => id !== assignmentId)
  const [only] = others
  return {
    ...item,
    providerAssignments: only && others.length === 1 ? [{ ...only, quantity: item.quantity }] : others,
  }
}

export const withProviderQuantity = (item: GearItem, assignmentId: string, quantity: number): GearItem => ({
  ...item,
  providerAssignments: item.providerAssignments?.map((assignment) =>
    assignment.id === assignmentId ? { ...assignment, quantity } : assignment,
  ),
})
