/*
 * Builds the project of an invented film, whose gear list comes from compact tuples instead of
 * written-out objects. Each tuple goes through `gearRow`, which fills in defaults and looks up the
 * provider, and `category` numbers the results. `gearListProject` adds crew, schedule and settings
 * around the fixed list, while `longProject` keeps that frame and deals the same rows out again
 * until the requested size is reached. Ids follow from positions, so the same call gives the same
 * ids each time.
 */
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'

/**
 * Every letter of `cameras` stands for one camera: 'AB' becomes 'A Cam' and 'B Cam', and an empty
 * string assigns none. The places are positional, so a row that names a provider but has no
 * details must pass an empty string for them. A row without a provider gets `house`.
 */
type Row = [
  quantity: number,
  cameras: string,
  name: string,
  details?: string,
  provider?: keyof typeof providers,
]

/**
 * `satisfies` checks the entries but keeps their four keys, so a mistyped provider in a row fails
 * the type check; a plain `Record<string, …>` annotation would let any string through. The ids
 * must match the crew in `gearListProject` and the entry in `rentalHouses`. Rows copy an entry
 * only one level deep, so all `house` rows share one `rentalHouseIds` array.
 */
const providers = {
  house: { type: 'rental', rentalHouseIds: ['house-1'] },
  own: { type: 'owned_user', ownerUid: 'me', _sourceLabel: 'Own gear' },
  dop: { type: 'crewmember', crewMemberId: 'crew-1' },
  ac: { type: 'crewmember', crewMemberId: 'crew-2' },
} satisfies Record<string, Partial<ProviderAssignment>>

/**
 * The order matters: the place of a category and of a row make up the item's id. The wide prime,
 * third row of the second category, is `category-1-2`. A row or category put in before it changes
 * that id, while one added at the end leaves the earlier ids alone.
 */
const list: Record<string, Row[]> = {
  Cameras: [
    [2, 'AB', 'Camera body S35, PL mount', 'with top handle, base plate 19 mm and viewfinder'],
    [1, 'C', 'Compact camera body, PL mount', 'for gimbal and car rig'],
    [1, '', 'Spare camera body S35', 'on call from 9 March'],
  ],
  Lenses: [
    [1, 'AB', 'Prime set 18 / 25 / 35 / 50 / 75 / 100 mm, T1.5', 'PL, front Ø 95 mm'],
    [1, 'B', 'Zoom 25–250 mm, T3.5', 'with lens support 15 mm'],
    [1, 'C', 'Wide prime 12 mm, T2.8', '', 'dop'],
    [1, 'A', 'Macro 100 mm, T2', 'close focus 0.35 m'],
    [2, '', 'Lens case, 6 slots'],
  ],
  'Filters & matte boxes': [
    [2, 'AB', 'Matte box 4 × 5.65″, 3 stages', 'clip-on, rings 95 / 110 / 114 mm'],
    [2, 'AB', 'ND set 0.3 – 2.1, 4 × 5.65″', 'IR corrected'],
    [1, 'A', 'Diffusion set 1/8, 1/4, 1/2', '', 'dop'],
    [1, 'AB', 'Rotating polariser 138 mm'],
    [1, 'C', 'Clip-on ND set', 'for compact body', 'ac'],
  ],
  'Lens control': [
    [2, 'AB', 'Wireless hand unit, 3 channels', 'with marking discs'],
    [5, 'ABC', 'Lens motor', 'with 0.8 module gears'],
    [3, 'ABC', 'Distance sensor'],
    [1, '', 'Focus chart and tape set', '', 'ac'],
  ],
  'Monitoring & wireless video': [
    [2, 'AB', 'On-board monitor 7″, 2000 nit', 'sun hood, 2 brackets'],
    [1, '', 'Director’s monitor 17″', 'with yoke and stand'],
    [1, '', 'Handheld monitor cage 7″', 'for DoP', 'own'],
    [3, 'ABC', 'Video transmitter, 300 m'],
    [3, '', 'Video receiver', 'V-mount plate'],
    [2, '', 'Antenna extension, 10 m', '', 'own'],
  ],
  'Media & data': [
    [8, 'AB', 'Capture card 2 TB'],
    [3, 'C', 'Capture card 1 TB'],
    [2, '', 'Card reader, 40 Gbit/s', '', 'own'],
    [4, '', 'Shuttle drive 8 TB, SSD', '', 'own'],
    [1, '', 'Data cart with UPS 1500 VA', 'with 16″ laptop arm', 'own'],
  ],
  Power: [
    [16, 'AB', 'Battery 26 V, 200 Wh', 'ship as dangerous goods, UN 3480'],
    [6, 'C', 'Battery 14.4 V, 98 Wh'],
    [3, '', 'Charger, 4 bays'],
    [2, 'AB', 'Mains adapter 26 V with 10 m cable'],
  ],
  Support: [
    [2, 'AB', 'Fluid head 150 mm, up to 30 kg'],
    [2, '', 'Tripod, carbon, tall legs', 'with ground spreader'],
    [1, '', 'Tripod, baby legs'],
    [1, '', 'Hi-hat 150 mm', '', 'own'],
    [1, 'A', 'Shoulder rig with counterweight', '', 'dop'],
    [1, 'C', 'Gimbal, 3 axes, 7 kg', 'with ring grip and stand', 'dop'],
    [1, '', 'Slider 1.2 m', 'heavy-duty, 150 mm bowl'],
  ],
  Cables: [
    [12, '', 'SDI cable 12G, 0.5 m', '', 'own'],
    [6, '', 'SDI cable 12G, 10 m', '', 'own'],
    [4, 'AB', 'Power cable for lens motors, 0.4 m'],
    [3, '', 'SDI drum, 50 m'],
    [6, '', 'Ethernet cable Cat 6A, 5 m', '', 'own'],
  ],
  'Carts & consumables': [
    [2, '', 'Camera cart, 2 shelves', 'pneumatic tyres', 'ac'],
    [2, 'AB', 'Rain cover', 'made to measure', 'ac'],
    [1, '', 'Consumables box', 'tape, lens tissue, air duster, marker pens', 'ac'],
  ],
}
/**
 * Kept out of `list`, so that these rows appear only as temporary gear with dates and are not
 * among those that `longProject` repeats.
 */
const carRig: Row[] = [
  [1, 'C', 'Suction mount, 3 cups, 15 kg', 'with safety lines'],
  [1, 'C', 'Hostess tray, adjustable'],
  [4, '', 'Ratchet strap 25 mm', '', 'own'],
]

/** A row of a gear list, of which a test says only what matters to it. */
export const gearRow = (
  id: string,
  [quantity, cameras, name, details = '', provider = 'house']: Row,
): GearItem => ({
  id,
  name,
  quantity,
  details,
  status: 'needed',
  cameraAssignments: [...cameras].map((letter) => `${letter} Cam`),
  providerAssignments: [{ id: `${id}-p`, quantity, ...providers[provider] }],
})

/**
 * Item ids extend the category's id, as in `car-rig-0`, so they are unique only as long as no two
 * categories share one.
 */
const category = (id: string, name: string, rows: Row[]): Category => ({
  id,
  name,
  items: rows.map((row, index) => gearRow(`${id}-${index}`, row)),
})

/** A feature film with three cameras: 53 rows in eleven categories, one of them temporary. */
export const gearListProject = (): Project => ({
  id: 'nordlicht',
  name: 'Nordlicht',
  client: 'Sandbank Media',
  location: 'Hamburg and Sylt',
  version: 4,
  excludeWeekendsFromCalendar: true,
  categories: Object.entries(list).map(([name, rows], index) => category(`category-${index}`, name, rows)),
  temporaryGear: [
    { ...category('car-rig', 'Car rig', carRig), startDate: '2026-03-12', endDate: '2026-03-14' },
  ],
  crew: [
    { id: 'crew-1', name: 'Lena Voss', role: 'DoP' },
    { id: 'crew-2', name: 'Tom Areck', role: '1st AC', phone: '+49 30 23125 014' },
  ],
  shootSchedule: {
    prepPeriods: [{ start: '2026-03-09', end: '2026-03-10', locationId: 'house' }],
    shootingPeriods: [{ start: '2026-03-11', end: '2026-03-27' }],
    returnDays: [{ start: '2026-03-30', end: '', locationId: 'house' }],
  },
  productionHub: { shootLocations: [{ id: 'house', name: 'Nordring Rental, Hamburg' }] },
  projectRequirements: { productionCompany: { name: 'Fjordkante Film GmbH' } },
  settings: {
    deliverySpecs: { aspectRatio: ['2.39:1'], baseFramerate: '25 fps' },
    cameraPackages: [
      {
        id: 'a',
        label: 'Cam A',
        camera: 'Cinema camera S35, PL mount',
        recordingResolution: '4.6K 3:2',
        codec: 'RAW HQ',
      },
      {
        id: 'b',
        label: 'Cam B',
        camera: 'Cinema camera S35, PL mount',
        recordingResolution: '4.6K 3:2',
        codec: 'RAW HQ',
      },
      {
        id: 'c',
        label: 'Cam C',
        camera: 'Compact camera, PL mount',
        recordingResolution: '4K UHD',
        codec: '4:2:2 10 bit',
        baseFrameRate: '25 / 50 fps',
      },
    ],
  },
})

/** Whom the rows of that project name. */
export const rentalHouses = [{ id: 'house-1', name: 'Nordring Rental' }]

/** The same film with as many rows and categories as a test needs. */
export function longProject(rowCount: number, categoryCount: number): Project {
  const rows = Object.values(list).flat()
  // Rounded up, so that the categories hold all rows and the last ones get fewer: 100 rows in 3
  // categories give 34, 34 and 32. With 5 rows in 4 categories each takes 2, and the last would
  // get 5 - 6 = -1, which `Array.from` treats as an empty length.
  const perCategory = Math.ceil(rowCount / categoryCount)
  return {
    ...gearListProject(),
    temporaryGear: [],
    categories: Array.from({ length: categoryCount }, (_, index) =>
      category(
        `c${index}`,
        `Category ${index + 1}`,
        Array.from({ length: Math.min(perCategory, rowCount - index * perCategory) }, (_, position) => {
          // Counts on across categories: with 34 in each, position 5 of the second category is
          // number 39.
          const number = index * perCategory + position
          // The remainder starts the list again from its first row once it is used up.
          const [quantity, cameras, name, details, provider] = rows[number % rows.length] as Row
          // The running number keeps repeated rows apart by name. Missing details or provider stay
          // undefined here, and `gearRow` then puts in its defaults.
          return [quantity, cameras, `${name} #${number + 1}`, details, provider]
        }),
      ),
    ),
  }
}
