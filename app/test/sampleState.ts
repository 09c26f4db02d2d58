import type {
  AppState,
  CameraPackage,
  Category,
  GearItem,
  GearStatus,
  Project,
  ProviderAssignment,
} from '../src/types'

/** Invented productions with real gear, for browser tests, pictures and benchmarks. The same each time. */

let count = 0
const id = (kind: string) => `${kind}-${String(++count).padStart(4, '0')}`

const rental = (houseId: string, quantity: number): ProviderAssignment => ({
  id: id('assignment'),
  type: 'rental',
  quantity,
  rentalHouseIds: [houseId],
  _sourceLabel: houseId === 'house-kranich' ? 'Kranich Verleih' : 'Halde Optik',
})
const owned = (quantity: number): ProviderAssignment => ({
  id: id('assignment'),
  type: 'owned_user',
  quantity,
})

type Row = [
  quantity: number,
  cameras: string,
  name: string,
  details: string,
  provider: 'k' | 'h' | 'o' | '',
  status: GearStatus,
]

function item([quantity, cameras, name, details, provider, status]: Row): GearItem {
  const labels = [...cameras].map((letter) => `${letter} Cam`)
  const assignment =
    provider === 'o' ? owned(quantity) : rental(provider === 'h' ? 'house-halde' : 'house-kranich', quantity)
  return {
    id: id('item'),
    name,
    quantity,
    details,
    notes: '',
    status,
    providerAssignments: provider ? [assignment] : [],
    ...(labels.length && { cameraAssignment: labels[0], cameraAssignments: labels }),
  }
}

const category = (name: string, rows: Row[], department?: Category['department']): Category => ({
  id: id('category'),
  name,
  notes: '',
  ...(department && { department }),
  items: rows.map(item),
})

const cameraPackage = (
  letterIndex: number,
  label: string,
  choice: Partial<CameraPackage>,
): CameraPackage => ({
  id: `package-${letterIndex}`,
  label,
  letterIndex,
  ...choice,
})

const packages = () => [
  cameraPackage(0, 'A Cam', {
    camera: 'ARRI ALEXA Mini LF',
    monitor: 'SmallHD Cine 7',
    wirelessTransmitter: 'Teradek Bolt 6 LT 750 TX',
    fizMotors: ['ARRI cforce mini RF', 'ARRI cforce mini'],
    fizControllers: ['ARRI Hi-5'],
    batteryPlate: 'V-Mount',
    battery: 'Bebob V150micro (V-Mount)',
  }),
  cameraPackage(1, 'B Cam', {
    camera: 'ARRI ALEXA Mini LF',
    monitor: 'SmallHD Cine 7',
    wirelessTransmitter: 'Teradek Bolt 6 LT 750 TX',
    fizMotors: ['ARRI cforce mini RF'],
    fizControllers: ['ARRI Hi-5'],
    batteryPlate: 'V-Mount',
    battery: 'Bebob V150micro (V-Mount)',
  }),
  cameraPackage(2, 'Gimbal', {
    camera: 'RED KOMODO-X 6K',
    monitor: 'SmallHD Cine 7',
    batteryPlate: 'V-Mount',
  }),
]

const gearList = (): Category[] => [
  category('Camera', [
    [2, 'AB', 'ARRI ALEXA Mini LF', '4.5K LF Open Gate, LPL', 'k', 'approved'],
    [1, 'C', 'RED KOMODO-X 6K', '6K 17:9, RF to PL', 'o', 'approved'],
    [8, 'AB', 'Codex Compact Drive 2TB', 'spare: 2', 'k', 'approved'],
    [2, '', 'Codex Compact Drive Reader', 'Thunderbolt 3', 'k', 'requested'],
  ]),
  category('Lenses', [
    [1, 'AB', 'Signature Prime set, 9 lenses', '18 to 125 mm, T1.8, LPL', 'h', 'approved'],
    [1, 'B', 'Signature Zoom 45–135 mm', 'T2.8, LPL', 'h', 'requested'],
    [2, 'AB', 'LMB 4x5 matte box, 3-stage', 'clamp-on 114 mm, 2 flags', 'k', 'approved'],
    [1, 'A', 'Macro 100 mm', 'T2.9, LPL', 'h', 'canceled'],
  ]),
  category('FIZ', [
    [2, 'AB', 'ARRI Hi-5', 'with 8 focus rings', 'k', 'approved'],
    [4, 'ABC', 'ARRI cforce mini', '2 with RF, 0.8 m LBUS', 'k', 'approved'],
    [1, 'A', 'Cine RT distance sensor', '', '', 'needed'],
  ]),
  category('Monitoring', [
    [3, 'ABC', 'SmallHD Cine 7', '1800 nits, sun hood', 'k', 'approved'],
    [2, 'AB', 'Teradek Bolt 6 LT 750 TX', 'SDI, 2-pin LEMO', 'k', 'approved'],
  ]),
  category('Camera Batteries', [
    [16, 'AB', 'V-Mount 150 Wh', '', 'k', 'approved'],
    [4, 'C', 'V-Mount 98 Wh', '', 'o', 'approved'],
    [2, '', 'Quad fast charger, V-Mount', '', 'k', 'approved'],
  ]),
  category('Lights', [[2, '', 'Soft panel, bicolour', 'with softbox', 'k', 'requested']], 'lighting'),
]

const day = (offset: number) => {
  const date = new Date()
  date.setDate(date.getDate() + offset)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map((part) => String(part).padStart(2, '0'))
    .join('-')
}

const project = (name: string, client: string, color: string, start: number, length: number): Project => ({
  id: id('project'),
  name,
  client,
  color,
  slug: name.toLowerCase().replace(/[^a-z]+/g, '-'),
  version: 1,
  lastEdited: new Date(Date.now() - Math.max(0, start) * 3_600_000).toISOString(),
  categories: [],
  temporaryGear: [],
  settings: {
    cameraPackages: [cameraPackage(0, 'A Cam', { camera: 'ARRI ALEXA 35' })],
    temporaryCameraPackages: [],
  },
  shootSchedule: {
    prepPeriods: [{ id: id('period'), start: day(start - 2), end: day(start - 1) }],
    shootingPeriods: [{ id: id('period'), start: day(start), end: day(start + length - 1) }],
    returnDays: [{ id: id('period'), start: day(start + length), end: '' }],
  },
})

/** The project that the pictures show: three cameras, six categories, in the middle of its shoot. */
export const sampleProject = (): Project => ({
  ...project('Kaltes Ufer', 'Fjordlys Film', 'blue', -12, 40),
  id: 'kaltes-ufer',
  categories: gearList(),
  settings: { cameraPackages: packages(), temporaryCameraPackages: [] },
})

const others: [string, string, string, number, number][] = [
  ['Volta Lastenrad', 'Studio Murmel', 'orange', 8, 2],
  ['Grünspan, Musikvideo', 'Hallig Film', 'red', 21, 1],
  ['Brot und Beton', 'Achterdeck Pictures', 'green', 40, 9],
  ['Die Fährfrau', 'Hallig Film', 'purple', 70, 23],
  ['Nachtfähre, Folge 3 + 4', 'Fjordlys Film', 'blue', 110, 25],
]

/** `count` 0 is a new user, 1 has the sample project, more add others around it. */
export function sampleState(projects = 6): Partial<AppState> {
  count = 0
  const list = projects ? [sampleProject()] : []
  while (list.length < projects) {
    const [name, ...rest] = others[(list.length - 1) % others.length] as (typeof others)[number]
    const round = Math.floor((list.length - 1) / others.length)
    const next = project(round ? `${name} ${round + 1}` : name, ...rest)
    list.push({ ...next, categories: gearList().slice(0, 1 + (list.length % 5)) })
  }
  return {
    version: 251,
    projects: list,
    userRentalHouses: [
      { id: 'house-kranich', name: 'Kranich Verleih' },
      { id: 'house-halde', name: 'Halde Optik' },
    ],
    ownedGear: [{ id: 'owned-1', name: 'Teradek Bolt 6 LT 750 RX', quantity: 5 }],
  }
}

/** A state as large as a busy rental technician's: every project with that many rows. */
export function largeState(projects = 200, rows = 300): Partial<AppState> {
  const state = sampleState(projects)
  for (const entry of state.projects ?? []) {
    entry.categories = Array.from({ length: 10 }, (_, index) => ({
      ...category(`Category ${index + 1}`, []),
      items: Array.from({ length: rows / 10 }, (_, row) =>
        item([
          1 + (row % 4),
          'AB'.slice(row % 3),
          `Item ${index + 1}.${row + 1}`,
          'with cable, 2 m',
          'k',
          'needed',
        ]),
      ),
    }))
  }
  return state
}
