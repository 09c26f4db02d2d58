/*
 * Holds ready-made arrangements of people and cameras and turns them into drafts of nodes. The
 * list is written in metres around the middle of the plan, with a point to look at instead of an
 * angle; buildCoverage works out the angles, multiplies by the units per metre and returns people
 * first, then cameras. It does not place the room or the things of a set-up.
 */
import { generateId } from '@/shared/utils/generateId'
import { type NodeDraft, type PlanTemplate, prop, stand } from './newNodes'

/**
 * The x grows to the right and the y downwards, so a negative y lies towards the top of the plan.
 */
type Spot = readonly [x: number, y: number]

interface Standing {
  /** Metres from the middle of the plan. */
  at: Spot
  /** Where a lens or a face points. */
  looksAt: Spot
  /** Where the move ends, seen the same way. */
  goesTo?: Spot
}

/**
 * Without a height of its own a camera is placed at 150 cm.
 */
interface SetupCamera extends Standing {
  focalLengthMm: number
  heightCm?: number
}

/** A place with people in it, and the cameras that cover them. */
export interface PlanSetup extends PlanTemplate {
  people: readonly Standing[]
  cameras: readonly SetupCamera[]
}

/**
 * The time at which a move reaches its end: six seconds.
 */
const moveMs = 6000

/**
 * Degrees clockwise from straight up, between -180 and 180, hence the swapped arguments and the
 * turned sign of y. Looking right gives 90; from (-2, 0.2) towards (0.8, -0.3) it is atan2(2.8,
 * 0.5), rounded to 80.
 */
const turnTo = ([x, y]: Spot, [toX, toY]: Spot) => Math.round((Math.atan2(toX - x, y - toY) * 180) / Math.PI)

const person = (at: Spot, looksAt: Spot, goesTo?: Spot): Standing => ({ at, looksAt, goesTo })
const camera = (focalLengthMm: number, at: Spot, looksAt: Spot, goesTo?: Spot): SetupCamera => ({
  focalLengthMm,
  at,
  looksAt,
  goesTo,
})

// With two people, all cameras stand on one side of the line between them.
export const planSetups: readonly PlanSetup[] = [
  {
    id: 'over_shoulders',
    label: 'Dialogue over both shoulders',
    room: [6, 5],
    things: [],
    people: [person([-0.8, -0.3], [0.8, -0.3]), person([0.8, -0.3], [-0.8, -0.3])],
    cameras: [camera(50, [-2, 0.2], [0.8, -0.3]), camera(50, [2, 0.2], [-0.8, -0.3])],
  },
  {
    id: 'master_singles',
    label: 'Master with two singles',
    room: [6, 6],
    things: [],
    people: [person([-0.8, -1], [0.8, -1]), person([0.8, -1], [-0.8, -1])],
    cameras: [
      camera(24, [0, 2.4], [0, -1]),
      camera(50, [-0.8, 0.9], [0.8, -1]),
      camera(50, [0.8, 0.9], [-0.8, -1]),
    ],
  },
  {
    id: 'three_cameras',
    label: 'Interview with three cameras',
    room: [6, 5],
    things: [stand('chair', 0, -1.2), stand('chair', 0.9, 0.9, 180), stand('plant', 1.8, -1.9)],
    people: [person([0, -1.2], [0.9, 0.9]), person([0.9, 0.9], [0, -1.2])],
    cameras: [
      camera(35, [0.1, 1.7], [0, -1.2]),
      camera(85, [-1.4, 1.2], [0, -1.2]),
      camera(50, [-1.6, -0.6], [0.9, 0.9]),
    ],
  },
  {
    id: 'corridor',
    label: 'Walk along a corridor',
    room: [12, 2.6],
    things: [
      prop('track', -0.6, 0, 90),
      prop('track', 1.8, 0, 90),
      prop('track', 4.2, 0, 90),
      prop('dolly', -1.2, 0, 90),
    ],
    people: [person([-4.2, -0.4], [6, -0.4], [1.2, -0.4]), person([-4.2, 0.4], [6, 0.4], [1.2, 0.4])],
    cameras: [camera(35, [-1.2, 0], [-6, 0], [4.2, 0])],
  },
  {
    id: 'car_drive',
    label: 'Talk in a car',
    things: [prop('car', 0, 0)],
    people: [person([-0.4, 0], [-0.4, -3]), person([0.4, 0], [0.4, -3])],
    cameras: [
      camera(35, [0, -2.8], [0, 0]),
      camera(50, [-1.5, -1.1], [0.4, 0]),
      camera(50, [1.5, -1.1], [-0.4, 0]),
    ],
  },
  {
    id: 'dinner',
    label: 'Four people at a table',
    room: [7, 6],
    things: [
      stand('table', 0, 0),
      ...[-0.5, 0.5].flatMap((x) => [stand('chair', x, -0.8), stand('chair', x, 0.8, 180)]),
    ],
    people: [-0.5, 0.5].flatMap((x) => [person([x, -0.8], [x, 0.8]), person([x, 0.8], [x, -0.8])]),
    cameras: [
      camera(28, [2.9, 0], [0, 0]),
      camera(50, [1.4, 2.1], [0, -0.8]),
      camera(50, [1.4, -2.1], [0, 0.8]),
    ],
  },
  {
    id: 'three_people',
    label: 'Three people standing',
    room: [6, 6],
    things: [],
    people: [person([-0.9, -0.6], [0.9, -0.6]), person([0.9, -0.6], [-0.9, -0.6]), person([0, -1.4], [0, 0])],
    cameras: [
      camera(28, [0, 2.4], [0, -1]),
      camera(50, [-1.4, 1], [0.9, -0.6]),
      camera(50, [1.4, 1], [-0.9, -0.6]),
    ],
  },
  {
    id: 'push_in',
    label: 'Dolly towards one person',
    room: [5, 6],
    things: [prop('track', 0, 1.2), prop('dolly', 0, 1.9)],
    people: [person([0, -1.8], [0, 0])],
    cameras: [camera(35, [0, 1.9], [0, -1.8], [0, 0.3])],
  },
  {
    id: 'stage_talk',
    label: 'Talk before an audience',
    room: [9, 8],
    things: [-1.5, -0.5, 0.5, 1.5].flatMap((x) => [stand('chair', x, 0.4, 180), stand('chair', x, 1.5, 180)]),
    people: [person([-0.8, -2.4], [-0.8, 0], [0.8, -2.4])],
    cameras: [
      camera(35, [0, 3.2], [0, -2.4]),
      camera(85, [-2.8, 1.6], [0, -2.4]),
      camera(28, [3.4, -2.8], [0, 1]),
    ],
  },
]

/** The people and cameras of a set-up around the middle of the plan. The cameras have no shots yet. */
export function buildCoverage({ people, cameras }: PlanSetup, ppm: number): NodeDraft[] {
  // Shared by people and cameras. Position and move are returned apart because the move belongs
  // among the properties and the position on the node itself.
  const place = ({ at: [x, y], looksAt, goesTo }: Standing) => {
    const rotation = turnTo([x, y], looksAt)
    // The angle is worked out once, from the start, and used again at the end, so nobody turns on
    // the way. In "push_in" at 50 units to the metre, the camera goes from a y of 95 to 15.
    const end = goesTo && { x: goesTo[0] * ppm, y: goesTo[1] * ppm, rotation, timeMs: moveMs }
    // One keyframe is enough, as the start is the node's own place. Each call makes new ids, so a
    // set-up can be added twice without sharing them.
    const keyframe = end && { id: generateId(), ...end, controlPointX: null, controlPointY: null }
    // Someone who stands still gets no keyframes property at all, rather than an empty list.
    const move = keyframe ? { keyframes: [keyframe] } : {}
    // With an empty label the display name falls back to the type for a person and to "Camera" for
    // a camera, until a shot is linked.
    return { placed: { x: x * ppm, y: y * ppm, rotation, label: '' }, move }
  }
  return [
    ...people.map((standing): NodeDraft => {
      const { placed, move } = place(standing)
      // Everybody gets the same height of 160 cm, since a set-up does not describe it for people.
      return { type: 'actor', ...placed, properties: { heightCm: 160, ...move } }
    }),
    ...cameras.map((standing): NodeDraft => {
      const { placed, move } = place(standing)
      // The default applies when the height is left out, as the camera helper above does.
      const { focalLengthMm, heightCm = 150 } = standing
      return { type: 'camera', ...placed, properties: { focalLengthMm, heightCm, ...move } }
    }),
  ]
}
