/*
 * Works out the texts beside things on a plan, how far these move aside, and which lamps have
 * colliding addresses. The functions share no state and leave the lists they are given unchanged.
 * resolveNodeDisplayLabel sees a single node, so a camera name that depends on its neighbours has
 * to be passed in as derived.
 */
import type { FloorPlanNode, FloorPlanNodeType } from '@/data/records/floorPlanNodes'
import type { Shot } from '@/data/records/shots'

type ShotOf = (id: string) => Pick<Shot, 'shot_number'> | undefined

const byId = (first: { id?: string }, second: { id?: string }) =>
  (first.id ?? '') < (second.id ?? '') ? -1 : 1

/** "Shot 4", or "Shot 4.2" for the second of several cameras that shoot it. */
export function floorPlanCameraLabel(
  node: Pick<FloorPlanNode, 'id' | 'type' | 'label' | 'linked_shot_id'>,
  nodes: readonly Pick<FloorPlanNode, 'id' | 'type' | 'linked_shot_id'>[] | undefined,
  shotOf: ShotOf,
): string {
  // Stays empty for other types, for cameras without a shot and for shots that cannot be found;
  // then the node's own label is used.
  const number = node.type === 'camera' && node.linked_shot_id ? shotOf(node.linked_shot_id)?.shot_number : ''
  if (!number) return node.label || 'Camera'
  // Sorting by id keeps each camera's number the same in whatever order the nodes arrive. The
  // filter has already made a new list, so the sort does not disturb the caller's.
  const sharing = (nodes ?? [])
    .filter(({ type, linked_shot_id }) => type === 'camera' && linked_shot_id === node.linked_shot_id)
    .sort(byId)
  if (sharing.length < 2) return `Shot ${number}`
  const place = sharing.findIndex(({ id }) => id === node.id)
  return `Shot ${number}.${place < 0 ? sharing.length : place + 1}`
}

/** What stands beside something on the plan. */
export function resolveNodeDisplayLabel(
  node: Pick<FloorPlanNode, 'type' | 'label' | 'linked_shot_id' | 'properties'>,
  shotOf: ShotOf,
  derived?: string,
): string {
  if (node.type === 'camera') {
    const number = node.linked_shot_id && shotOf(node.linked_shot_id)?.shot_number
    return derived || (number ? `Shot ${number}` : node.label || 'Camera')
  }
  // For an actor the cast name goes before the label; a node with neither shows its type.
  return (node.type === 'actor' && node.properties.cast) || node.label || node.type
}

const unlabelled: ReadonlySet<FloorPlanNodeType> = new Set([
  'wall',
  'door',
  'window',
  'background',
  'floorplan_image',
  'text',
  'arrow',
  'compass',
])
const closeness = 44
const slotStep = 14
/**
 * Slots count from 0, so there are five.
 */
const lastSlot = 4

/** Labels of things that stand close together make way for each other, downwards. */
export function computeLabelSlots(
  nodes: readonly Pick<FloorPlanNode, 'id' | 'type' | 'x' | 'y' | 'properties'>[],
  scale = 1,
): Map<string, { x: number; y: number }> {
  // A scale that is zero, negative or not finite counts as 1.
  const distance = closeness * (scale > 0 && Number.isFinite(scale) ? scale : 1)
  const offsets = new Map<string, { x: number; y: number }>()
  const placed: { x: number; y: number; slot: number }[] = []
  // Nodes with a labelOffset of their own neither move nor make others move. The order from top to
  // bottom is what lets the search below stop early; the id settles ties so that labels do not
  // swap places.
  const candidates = nodes
    .filter(
      ({ type, x, y, properties }) =>
        Number.isFinite(x) && Number.isFinite(y) && !unlabelled.has(type) && !properties.labelOffset,
    )
    .sort((first, second) => first.y - second.y || first.x - second.x || byId(first, second))
  if (candidates.length < 2) return offsets
  for (const { id, x, y } of candidates) {
    const taken = new Set<number>()
    // Nodes come in order from above: whatever stands higher than the last neighbour is none.
    for (let index = placed.length - 1; index >= 0; index--) {
      const other = placed[index]
      if (!other || y - other.y >= distance) break
      if (Math.abs(other.x - x) < distance) taken.add(other.slot)
    }
    // Takes the first free slot. Three nodes on one spot get 0, 1 and 2, so their labels move down
    // by 0, 14 and 28. From the sixth on they share the last slot, at 56.
    let slot = 0
    while (slot < lastSlot && taken.has(slot)) slot += 1
    placed.push({ x, y, slot })
    // Slot 0 is left out: an id missing from the map means that its label does not move.
    if (slot) offsets.set(id, { x: 0, y: slot * slotStep })
  }
  return offsets
}

/** "12" or "12 · 1/101": the channel of the desk, then universe and address. */
export function patchTextOf({ channel, universe, address }: FloorPlanNode['properties']): string {
  // Without an address there is no patch, even if a universe is set. A universe of 0 is kept, a
  // missing one leaves the address alone.
  const patch = address ? [universe, address].filter((part) => part || part === 0).join('/') : ''
  return [channel || channel === 0 ? String(channel) : '', patch].filter(Boolean).join(' · ')
}

/** Lamps whose addresses overlap: one of them would follow the other's faders. */
export function findPatchConflicts(
  lights: readonly Pick<FloorPlanNode, 'id' | 'properties'>[],
): ReadonlySet<string> {
  const conflicts = new Set<string>()
  const ranges = lights.flatMap(({ id, properties }) => {
    const from = Number(properties.address)
    // Written this way round so that it also drops what is not a number.
    if (!(from > 0)) return []
    const size = Math.max(
      1,
      Number((properties.baseLight as { channels?: unknown } | undefined)?.channels) || 1,
    )
    // The end is exclusive: four channels from 101 give 105, so a lamp at 105 does not collide. A
    // missing universe counts as 1.
    return { id, universe: String(properties.universe || 1), from, to: from + size }
  })
  for (const [index, one] of ranges.entries()) {
    for (const other of ranges.slice(index + 1)) {
      if (one.universe === other.universe && one.from < other.to && other.from < one.to) {
        conflicts.add(one.id)
        conflicts.add(other.id)
      }
    }
  }
  return conflicts
}
