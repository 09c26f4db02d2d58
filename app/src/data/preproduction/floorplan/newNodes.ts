/*
 * Makes the nodes that are about to be put on a plan: walls, rooms, single things and whole
 * templates. Sizes of rooms and things are given in metres and multiplied by `ppm`, the plan units
 * per metre, on the way into a draft. The builders leave labels empty, and `withLabels` fills them
 * in afterwards in the language of the user. Templates are plain data that `buildTemplate` turns
 * into drafts by looking up each thing's size in the furniture lists.
 */
import type { FloorPlanNode, FloorPlanNodeType } from '@/data/records/floorPlanNodes'
import type { Translate } from '@/i18n'
import { findThing, type Thing } from './furniture'

/** A node that isn't on any plan yet. Without a label it gets the name of what it is. */
export type NodeDraft = Pick<FloorPlanNode, 'type' | 'label' | 'x' | 'y' | 'rotation' | 'properties'> &
  Partial<Pick<FloorPlanNode, 'linked_shot_id'>>

export interface ArchitecturePreset {
  id: 'door' | 'stairs' | 'window' | 'compass'
  type: FloorPlanNodeType
  label: string
  /**
   * Sizes here are plan units already and aren't multiplied by `ppm`, unlike those of furniture.
   */
  properties: FloorPlanNode['properties']
}

export const buildArchitecturePresets = (t: Translate): ArchitecturePreset[] => [
  { id: 'door', type: 'door', label: t('plan.addDoor', 'Door'), properties: { width: 40, swing: 'right' } },
  {
    id: 'stairs',
    type: 'stairs',
    label: t('plan.addStairs', 'Stairs'),
    properties: { width: 60, depth: 80, steps: 8 },
  },
  { id: 'window', type: 'window', label: t('plan.addWindow', 'Window'), properties: { width: 60 } },
  { id: 'compass', type: 'compass', label: t('plan.addCompass', 'North Arrow / Compass'), properties: {} },
]

/** Names of walls, openings, cameras and things in the language of whoever puts them on a plan. */
export function makeElementLabeler(t: Translate) {
  // Works by type because each preset has a type of its own; a second preset of the same type
  // would replace the first one's name.
  const names = new Map(buildArchitecturePresets(t).map(({ type, label }) => [type, label]))
  return ({ type, properties }: Pick<FloorPlanNode, 'type' | 'properties'>): string => {
    if (type === 'wall') return t('plan.addWall', 'Wall')
    if (type === 'camera') return t('plan.tools.camera', 'Camera')
    if (type !== 'furniture' && type !== 'prop') return names.get(type) ?? ''
    // The id is under a different key for each type, just as `thingNode` stores it. The two have
    // to change together.
    const thing = findThing(type === 'furniture' ? properties.iconType : properties.prop)
    return thing ? t(`plan.things.${thing.id}`, thing.label) : t('plan.tools.furniture', 'Furniture')
  }
}

/** Gives each new thing its name; those that have one keep it. */
export function withLabels<Draft extends NodeDraft>(drafts: readonly Draft[], t: Translate): Draft[] {
  const labelOf = makeElementLabeler(t)
  // Counts within one call, and just the people without a name: unnamed, "Guard", unnamed become
  // Person 1, Guard, Person 2. The next call starts at 1 again.
  let people = 0
  return drafts.map((draft) => {
    if (draft.label) return draft
    const label =
      draft.type === 'actor' ? t('plan.person', 'Person {number}', { number: ++people }) : labelOf(draft)
    return { ...draft, label }
  })
}

const wall = (x: number, y: number, rotation: number, width: number): NodeDraft => ({
  type: 'wall',
  label: '',
  x,
  y,
  rotation,
  properties: { width, thickness: 12 },
})

/** Four walls around a middle; width and depth in metres. */
export function buildRoomPreset(
  x: number,
  y: number,
  width: number,
  depth: number,
  ppm: number,
): NodeDraft[] {
  // A room of 6 by 4 metres at 50 units per metre is 300 by 200. Its long walls lie at y -100 and
  // 100, and the side walls, turned by 90 degrees, at x -150 and 150.
  const w = width * ppm
  const d = depth * ppm
  return [
    wall(x, y - d / 2, 0, w),
    wall(x, y + d / 2, 0, w),
    wall(x - w / 2, y, 90, d),
    wall(x + w / 2, y, 90, d),
  ]
}

/** A wall from one corner to the next. */
export function wallBetween(from: { x: number; y: number }, to: { x: number; y: number }): NodeDraft {
  const dx = to.x - from.x
  const dy = to.y - from.y
  // A wall is stored by its middle, angle and length instead of its ends. From (0, 0) to (0, 100)
  // it gets 90 degrees, the middle (0, 50) and a width of 100. Two equal points give a wall of
  // width 0.
  const rotation = (Math.atan2(dy, dx) * 180) / Math.PI
  return wall((from.x + to.x) / 2, (from.y + to.y) / 2, rotation, Math.hypot(dx, dy))
}

/**
 * Leaves out the position, which the caller has to add. Sizes are rounded to whole units: a chair
 * 0.45 wide at 50 units per metre becomes 23.
 */
export const thingNode = (
  type: 'furniture' | 'prop',
  { id, width, depth }: Thing,
  ppm: number,
): Omit<NodeDraft, 'x' | 'y'> => ({
  type,
  label: '',
  rotation: 0,
  properties: {
    ...(type === 'furniture' ? { iconType: id } : { prop: id }),
    width: Math.round(width * ppm),
    depth: Math.round(depth * ppm),
  },
})

interface PlacedThing {
  type: 'furniture' | 'prop'
  id: string
  /** Metres from the middle of the room. */
  at: [x: number, y: number]
  /**
   * Degrees; `buildTemplate` takes 0 when there is none.
   */
  rotation?: number
}

export interface PlanTemplate {
  id: string
  label: string
  /** Metres; none for a place without walls. */
  room?: [width: number, depth: number]
  things: readonly PlacedThing[]
}

/**
 * Differs from `prop` in the type, which decides the property that keeps the id. The lookup covers
 * both lists, so a wrong choice between the two still finds the thing but stores it as the other
 * type.
 */
export const stand = (id: string, x: number, y: number, rotation = 0): PlacedThing => ({
  type: 'furniture',
  id,
  at: [x, y],
  rotation,
})
export const prop = (id: string, x: number, y: number, rotation = 0): PlacedThing => ({
  type: 'prop',
  id,
  at: [x, y],
  rotation,
})

/**
 * Negative y is towards the upper wall. In the interview one chair at y -0.8 faces down the plan,
 * and the other at 0.9 is turned by 180 to face it.
 */
export const planTemplates: readonly PlanTemplate[] = [
  { id: 'empty_room', label: 'Empty room', room: [6, 4], things: [] },
  {
    id: 'interview',
    label: 'Interview',
    room: [6, 5],
    things: [stand('chair', -0.8, -0.8), stand('chair', 0.8, 0.9, 180), stand('plant', -2.3, -1.9)],
  },
  {
    id: 'living_room',
    label: 'Living room',
    room: [6, 5],
    things: [
      stand('sofa', 0, 1.4, 180),
      stand('rug', 0, 0.1),
      stand('table', 0, 0.1),
      stand('television', 0, -2.2),
      stand('armchair', -2, 0.2, 90),
    ],
  },
  {
    id: 'kitchen',
    label: 'Kitchen',
    room: [5, 4],
    things: [
      stand('kitchen', -0.6, -1.6),
      stand('stove', 0.95, -1.6),
      stand('refrigerator', 1.9, -1.5),
      stand('table', 0, 0.6),
      stand('chair', -0.5, 1.4, 180),
      stand('chair', 0.5, 1.4, 180),
    ],
  },
  {
    id: 'bedroom',
    label: 'Bedroom',
    room: [5, 4],
    things: [stand('bed', 0, -0.8), stand('storage', 1.8, 1.6, 180), stand('desk', -1.7, 1.5, 180)],
  },
  {
    id: 'office',
    label: 'Office',
    room: [7, 5],
    things: [
      stand('desk', -1.8, -0.8),
      stand('desk', 1.8, -0.8),
      stand('chair', -1.8, 0, 180),
      stand('chair', 1.8, 0, 180),
      stand('shelf', 0, -2.2),
    ],
  },
  {
    id: 'restaurant',
    label: 'Restaurant',
    room: [9, 7],
    things: [-2.6, 0, 2.6].flatMap((x) => [
      stand('round_table', x, 0),
      stand('chair', x, -0.95),
      stand('chair', x, 0.95, 180),
    ]),
  },
  {
    id: 'studio',
    label: 'Studio',
    room: [12, 9],
    things: [prop('video_village', 4.6, 3.4), prop('distro', -5.2, 3.9)],
  },
  {
    id: 'street',
    label: 'Street',
    things: [prop('car', -2, 0), prop('car', 2, -5.5, 180), prop('tree', -6, -3), prop('tree', -6, 4)],
  },
]

/** Everything of a template around the middle of the plan. */
export function buildTemplate({ room, things }: PlanTemplate, ppm: number): NodeDraft[] {
  const walls = room ? buildRoomPreset(0, 0, room[0], room[1], ppm) : []
  return [
    ...walls,
    ...things.flatMap(({ type, id, at: [x, y], rotation = 0 }) => {
      // An id that isn't in the lists drops out without an error, so a typing mistake in a
      // template shows up just as a missing thing.
      const found = findThing(id)
      // Position and rotation come after the spread because `thingNode` sets a rotation of 0,
      // which would otherwise undo the template's. A car at (2, -5.5) lands on (100, -275) at 50
      // units per metre.
      return found ? { ...thingNode(type, found, ppm), x: x * ppm, y: y * ppm, rotation } : []
    }),
  ]
}
