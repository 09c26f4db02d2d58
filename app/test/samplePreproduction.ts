import type { Character } from '../src/data/records/characters'
import type { FloorPlanNode } from '../src/data/records/floorPlanNodes'
import type { FloorPlan } from '../src/data/records/floorPlans'
import type { Scene } from '../src/data/records/scenes'
import type { Shot } from '../src/data/records/shots'
import type { AppState } from '../src/types'
import { sampleProject, sampleState } from './sampleState'

/** The same production as in `sampleState`, with its scenes, cast and shots. */

const project_id = 'kaltes-ufer'

const cast: Character[] = ['Ebba', 'Piet', 'Lindgren', 'Hauke'].map((name, index) => ({
  id: name.toLowerCase(),
  project_id,
  name,
  sort_index: `c${index}`,
}))

const sceneRows: [number: string, heading: string, name: string, eighths: number, cast: string][] = [
  ['41', 'INT. KITCHEN - NIGHT', 'Two cups, one warm', 7, 'ebba hauke'],
  ['42', 'EXT. SLIPWAY - DAY', 'Lindgren reads the tide table', 5, 'lindgren piet'],
  ['43', 'EXT. MUDFLAT - DAY', 'One track comes back', 6, 'ebba lindgren'],
  ['44', 'INT. BOAT SHED - DAY', 'The varnish is still wet', 11, 'ebba piet'],
  ['45', 'INT. HARBOR OFFICE - DAY', 'Nobody signs the book', 6, 'lindgren'],
  ['47', 'INT. BOAT SHED - DAY', 'Hauke lies', 12, 'hauke lindgren'],
  ['59', 'EXT. HARBOR WALL - NIGHT', 'The lamp goes out', 2, 'ebba'],
]

const scenes: Scene[] = sceneRows.map(([scene_number, heading, name, page_eighths, names], index) => ({
  id: `scene-${scene_number}`,
  project_id,
  scene_number,
  heading,
  name,
  page_eighths,
  cast_ids: names.split(' '),
  sort_index: `s${index}`,
  ...(scene_number === '44' && {
    body_text: [
      'Rain on tin. A clinker boat on trestles, half of it bare wood, half of it shining.',
      '',
      'PIET',
      'Nine. You said three coats.',
      '',
      'EBBA',
      'Three if nobody breathes on it.',
    ]
      .map((line) => `<div>${line}</div>`)
      .join(''),
  }),
  setup_time_camera_mins: 10,
  setup_time_lighting_mins: 15,
}))

type ShotRow = [
  scene: string,
  text: string,
  how: string,
  camera: string,
  lens: string,
  minutes: number,
  rest?: Partial<Shot>,
]

const shotRows: ShotRow[] = [
  [
    '42',
    'Tide table on the wall, wet',
    'Insert,Eye Level,Static',
    'A',
    '75',
    10,
    { shot_status: 'completed' },
  ],
  ['42', 'Lindgren reads, Piet watches her', 'MS,Eye Level,Static', 'B', '35', 15],
  ['44', 'The shed, the boat, two small figures. Rain on tin.', 'WS,Eye Level,Static', 'A', '25', 10],
  [
    '44',
    'The brush along the gunwale, one long stroke',
    'Insert,High,Slider',
    'B',
    '75',
    10,
    { is_optional: true },
  ],
  [
    '44',
    'With Ebba along the hull',
    'MS,Eye Level,Dolly',
    'A',
    '35',
    20,
    { equipment: [{ name: 'Dolly, 6 m track' }] },
  ],
  ['44', 'Piet counts, then holds his breath', 'MCU,Low,Static', 'B', '75', 15],
  ['44', 'Her hand over the print, not touching', 'CU,High,Static', 'A', '100', 15],
  ['45', 'Across the counter, the clock between them', 'WS,Eye Level,Static', 'A', '35', 15],
  ['45', 'Over the clerk: “Sunday is missing”', 'OTS,Eye Level,Static', 'B', '75', 20],
  ['47', 'Hauke in the slipway door, the rain behind him', 'WS,Eye Level,Static', 'A', '25', 20],
  ['47', 'His boots. They are dry.', 'Insert,Low,Static', 'B', '75', 15],
]

const counts = new Map<string, number>()
const shots: Shot[] = shotRows.map(([scene, action_description, how, camera, lens, minutes, rest], index) => {
  const number = (counts.get(scene) ?? 0) + 1
  counts.set(scene, number)
  const [shot_size, camera_angle, movement] = how.split(',')
  return {
    id: `shot-${index + 1}`,
    project_id,
    scene_id: `scene-${scene}`,
    scene_number: scene,
    shot_number: String(number),
    sort_index: `k${String(index).padStart(2, '0')}`,
    shoot_day: ['42', '44', '47'].includes(scene) ? 13 : null,
    action_description,
    shot_size,
    camera_angle,
    movement,
    camera_gear_id: `package-${camera.toLowerCase()}`,
    lens_gear_id: `lens-${lens}`,
    expected_duration_secs: minutes * 60,
    cast_ids: scenes.find(({ scene_number }) => scene_number === scene)?.cast_ids ?? [],
    ...rest,
  }
})

const lenses = [25, 35, 75, 100].map((length) => ({
  id: `lens-${length}`,
  name: `Signature Prime ${length} mm`,
  focalLength: `${length} mm`,
  focalLengthMm: length,
}))

const floorPlans: FloorPlan[] = [
  { id: 'shed', project_id, name: 'Boat shed', scene_ids: ['scene-44'], scale_ppm: 50 },
]

type NodeRow = [
  type: FloorPlanNode['type'],
  x: number,
  y: number,
  rotation: number,
  rest?: Partial<FloorPlanNode>,
]

const nodeRows: NodeRow[] = [
  ['wall', 0, -150, 0, { properties: { width: 400, thickness: 12 } }],
  ['wall', 0, 150, 0, { properties: { width: 400, thickness: 12 } }],
  ['wall', -200, 0, 90, { properties: { width: 300, thickness: 12 } }],
  ['wall', 200, 0, 90, { properties: { width: 300, thickness: 12 } }],
  ['actor', -40, -40, 0, { label: 'Ebba' }],
  ['camera', 80, 80, -40, { linked_shot_id: 'shot-3' }],
]
const floorPlanNodes: FloorPlanNode[] = nodeRows.map(([type, x, y, rotation, rest], index) => ({
  id: `node-${index}`,
  project_id,
  floor_plan_id: 'shed',
  type,
  label: '',
  x,
  y,
  rotation,
  properties: {},
  ...rest,
}))

/** Script, scenes, shots and plans of the sample project. */
export function samplePreproduction(): Partial<AppState> {
  const project = sampleProject()
  // All but the macro, which a shot misses.
  const items = lenses.slice(0, 3).map(({ id, name }) => ({ id: `item-${id}`, name, quantity: 1 }))
  const packages = project.settings?.cameraPackages?.map((entry, index) => ({
    ...entry,
    id: `package-${'abc'[index]}`,
  }))
  return {
    ...sampleState(1),
    projects: [
      {
        ...project,
        categories: [...project.categories, { id: 'primes', name: 'Lenses', notes: '', items }],
        settings: { ...project.settings, cameraPackages: packages },
        projectRequirements: { ...project.projectRequirements, lenses: { selectedLenses: lenses } },
      },
    ],
    scenes,
    shots,
    characters: cast,
    floorPlans,
    floorPlanNodes,
  }
}

/** As many shots as a series has, in scenes of twenty. */
export function manyShots(count = 1000): Partial<AppState> {
  const state = samplePreproduction()
  const many = Array.from(
    { length: Math.ceil(count / 20) },
    (_, index): Scene => ({
      ...(scenes[index % scenes.length] as Scene),
      id: `many-${index}`,
      scene_number: String(index + 1),
      sort_index: `s${String(index).padStart(4, '0')}`,
    }),
  )
  return {
    ...state,
    scenes: many,
    shots: Array.from({ length: count }, (_, index): Shot => {
      const scene = many[Math.floor(index / 20)] as Scene
      return {
        ...(shots[index % shots.length] as Shot),
        id: `many-shot-${index}`,
        scene_id: scene.id,
        scene_number: scene.scene_number,
        shot_number: String((index % 20) + 1),
        sort_index: `k${index.toString(36).padStart(4, '0')}`,
        shoot_day: null,
        shot_status: 'planned',
      }
    }),
  }
}

/**
 * Plans as full as a stage, half of it lamps, and many more things in other projects. The first two are "Boat shed" and
 * "Harbor".
 */
export function manyPlans(count: number, elsewhere: number, plans = 2): Partial<AppState> {
  const state = plans > 2 ? manyShots(1000) : samplePreproduction()
  const more = Array.from(
    { length: plans - 1 },
    (_, index): FloorPlan => ({
      id: `plan-${index}`,
      project_id,
      name: index ? `Plan ${index}` : 'Harbor',
      scale_ppm: 50,
    }),
  )
  const lamps = ['Fresnel', 'LED panel', 'LED tube', 'HMI', 'LED spot']
  const thingOf = (floor_plan_id: string, owner: string) => (_: unknown, index: number) => {
    const type =
      index % 2 ? 'light' : (['furniture', 'actor', 'camera', 'furniture', 'prop'] as const)[(index / 2) % 5]
    const x = (index % 25) * 60
    const y = Math.floor(index / 25) * 70
    const isMoving = type === 'actor' && index % 100 < 20
    return {
      id: `${floor_plan_id}-${index}`,
      project_id: owner,
      floor_plan_id,
      type: type ?? 'prop',
      label: `Thing ${index}`,
      x,
      y,
      rotation: (index * 37) % 360,
      properties: {
        ...(type === 'light' && {
          baseLight: { name: `Lamp ${index % 9}`, type: lamps[index % 5] },
          channel: index,
        }),
        ...(type === 'furniture' && { iconType: ['chair', 'table', 'sofa'][index % 3] }),
        ...(type === 'camera' && { focalLengthMm: 35, sensorWidthMm: 24.9 }),
        ...(isMoving && {
          keyframes: [1, 2].map((mark) => ({
            id: `${index}-${mark}`,
            x: x + mark * 90,
            y: y + mark * 40,
            rotation: 0,
            timeMs: mark * 3000,
            controlPointX: null,
            controlPointY: null,
          })),
        }),
      },
    } satisfies FloorPlanNode
  }
  return {
    ...state,
    floorPlans: [...floorPlans, ...more],
    floorPlanNodes: [
      ...Array.from({ length: count }, thingOf('shed', project_id)),
      ...more.flatMap(({ id }) => Array.from({ length: count }, thingOf(id, project_id))),
      ...Array.from({ length: elsewhere }, thingOf('elsewhere', 'another-project')),
    ],
  }
}
