/*
 * Checks the carnet code from the gear list to the papers it ends in. Most tests build small rows
 * with the helpers, pass them through one or two functions and compare the whole result, so a
 * change in order, numbering or rounding shows up as well as a wrong value. The tests on own gear
 * take the longer path: project and register go through `carnetCategories`, then usually
 * `travellingRows`, whose order becomes the numbering on the papers. Currency and `fetch` are
 * replaced globally, so the tests that do this put them back when they finish.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { loadDeviceCatalog } from '@/data/devices'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Logistics } from '@/data/records/project-sections/logistics'
import { setUserCurrency } from '@/shared/utils/currency'
import type { GearItem } from '@/types'
import { type CarnetRow, gapsOf, travellingRows } from './carnetRows'
import { buildCarnetItemSheet } from './carnetTexts'
import {
  buildEAtaCsv,
  carnetCategories,
  carnetStatus,
  checkedCarnet,
  declaredValueOf,
  packedCases,
  packInto,
  planCarnetAutoFill,
  totalsOfCase,
} from './index'
import { addCarnetItemFiles, collectCarnetPhotos, createPhotoCache } from './services/carnetPhotos'

/**
 * The id doubles as the name, so tests that match by name need no further field, and the quantity
 * is 1 unless `more` replaces it.
 */
const row = (id: string, more: Partial<CarnetRow> = {}): CarnetRow => ({ id, name: id, quantity: 1, ...more })
const list = (items: CarnetRow[]) => [{ id: 'c', name: 'Lenses', items: items as GearItem[] }]
/**
 * Just enough to pass `validateCarnetMeta`: an issuer and one destination. The empty number and
 * dates raise no issue, so a status other than ready must come from the rows or from a field that
 * a test overrides.
 */
const carnet = {
  number: '',
  issuedBy: 'IHK Hamburg',
  issueDate: '',
  expiryDate: '',
  destinationCountries: ['CH'],
  transitCountries: [],
  currency: 'EUR',
  validationStatus: 'draft' as const,
  lastValidatedAt: null,
  notes: '',
}

// The header is dropped and the lines compared exactly. Two clamps of 300 g make 0.6 kg, which is
// under 1 kg and so printed as 600 g; four make 1,2 kg. An unknown weight counts as 0 and stays in
// kg. The value is multiplied before it is rounded: 2 × 1999.995 gives 3999,99, which a unit price
// rounded to cents first could not give. The blank serial is dropped, and the semicolon in the
// name becomes a comma because it would open a new column.
it('writes the general list as the portal reads it', () => {
  const [, ...lines] = buildEAtaCsv({
    items: [
      row('Clamp', { quantity: 2, weight_g: 300 }),
      row('Clamp', { quantity: 4, weight_g: 300, photo_url: 'x' }),
      row('=Lens; 35"', { serial_numbers: ['7', ' ', '8'], replacement_value: 1999.995, quantity_total: 2 }),
    ],
  }).split('\n')
  expect(lines).toEqual([
    '1;2;Clamp;600;g;0;;;;',
    '2;4;Clamp (Foto anbei);1,2;kg;0;;;;',
    `3;2;'=Lens, 35_ SN:7, 8;0;kg;3999,99;;;;`,
  ])
  // A value of 0 is a stated value and prints as 0; only null or undefined becomes N/A. The total
  // weight is rounded because 0.1 × 3 in floating point is slightly more than 0.3.
  expect(
    buildCarnetItemSheet(row('A', { replacement_value: 0, quantity: 3, weight_kg: 0.1 }), 'A', String),
  ).toContain(
    'Per Unit Value: 0\nTotal Value: 0\nDescription: A\nCountry of Origin: N/A\nHS Tariff Code: N/A\nPer Unit Weight: 0.1 kg\nTotal Weight: 0.3 kg',
  )
})

it('declares values in the money in which gear is valued elsewhere', () => {
  // Registered before the currency is set, so the reset also runs when an assertion below fails
  // and later tests don't inherit CHF.
  onTestFinished(() => setUserCurrency(null))
  setUserCurrency('CHF')
  const sheet = buildCarnetItemSheet(row('Body', { replacement_value: 6000, quantity: 2 }), 'Body')
  // The dots match any character, as the thousands separator depends on the locale.
  expect(sheet).toMatch(/Per Unit Value: 6.000.00\sCHF\nTotal Value: 12.000.00\sCHF/)
})

// Both travelling Body rows draw on record 1, as the lost record 2 doesn't make the name
// ambiguous. Head fits two records that are equally good, so it is reported and not filled.
it('fills gaps from own gear, declares no unit twice, and leaves doubtful matches to a person', () => {
  const own = (id: string, label: string, more = {}) => ({ id, label, ...more })
  const { patchesByItemId, diff } = planCarnetAutoFill({
    categories: list([
      row('first', { name: ' Body ', quantity: 2 }),
      row('second', { name: 'body', quantity: 2, country_of_origin: 'AT' }),
      row('Head'),
      row('Tape'),
      row('home', { name: 'Body' }),
    ]),
    excludedItemIds: ['home'],
    ownedGear: [
      own('1', 'Body', {
        quantity: 3,
        serial_numbers: ['a', 'b', 'c', 'sold'],
        country_of_origin: 'DE',
        replacement_value: 5,
        photo_url: '{PENDING}:x',
        pendingBlobKey: 'x',
      }),
      own('2', 'Body', { status: 'lost' }),
      own('3', 'Head'),
      own('4', 'Head'),
    ] as never,
  })
  // Three units serve four wanted: the first row takes a and b, the second gets only c, and the
  // fourth serial is given to nobody because the record counts 3 units. The second row keeps its
  // own origin AT, and a photo that is still pending is not copied.
  expect(Object.fromEntries(patchesByItemId)).toEqual({
    first: { serial_numbers: ['a', 'b'], country_of_origin: 'DE', replacement_value: 5 },
    second: { serial_numbers: ['c'], replacement_value: 5 },
  })
  // Five fields are three for the first row and two for the second. The second is also the partial
  // one, with one serial for two units, and Tape is the row without a match.
  expect(diff).toEqual({
    updated: 2,
    alreadyComplete: 0,
    noMatch: 1,
    fieldsFilled: 5,
    partialSerials: 1,
    ambiguousMatches: ['Head'],
  })
})

// Both records are called Body, so the name alone could not decide; the id in the assignment does.
// The split row owns one of its two units and gets one serial, while the rented row and the one
// owned by another user get no patch.
it('fills rows from the item that they name, and none that somebody else supplies', () => {
  const body = (id: string, ...providerAssignments: Record<string, unknown>[]) =>
    row(id, {
      name: 'Body',
      quantity: 2,
      providerAssignments: providerAssignments.map((provider) => ({ id, ...provider })) as never,
    })
  const { patchesByItemId } = planCarnetAutoFill({
    categories: list([
      body('rented', { type: 'rental', rentalHouseIds: ['h'] }),
      body('mine', { type: 'owned_user', ownedGearItemId: '2' }),
      body('theirs', { type: 'owned_user', ownedGearItemId: 'x', ownerUid: 'ivo' }),
      body(
        'split',
        { type: 'owned_user', ownedGearItemId: '1', quantity: 1 },
        { type: 'rental', quantity: 1 },
      ),
    ]),
    ownedGear: ['1', '2'].map((id) => ({
      id,
      label: 'Body',
      quantity: 2,
      serial_numbers: [`${id}a`, `${id}b`],
    })),
    userId: 'ida',
  })
  expect(Object.fromEntries(patchesByItemId)).toEqual({
    mine: { serial_numbers: ['2a', '2b'] },
    split: { serial_numbers: ['1a'] },
  })
})

it('calls a carnet ready until its gear changes, and numbers only what travels', () => {
  const full = { replacement_value: 1, weight_kg: 1, country_of_origin: 'DE', serial_numbers: ['1'] }
  const canceled = { ...row('canceled', full), status: 'canceled' as const }
  const rowsOf = (name: string) =>
    travellingRows(
      {
        categories: list([row('home'), row('lens', { ...full, name }), canceled]),
        logistics: { excludedItemIds: ['home'] } as Logistics,
      },
      [],
    )
  expect(rowsOf('35 mm').map(({ id }) => id)).toEqual(['lens'])
  const checked = checkedCarnet(carnet, rowsOf('35 mm'))
  expect(carnetStatus(checked, rowsOf('35 mm'))).toBe('ready')
  // Reversing the keys imitates a carnet that comes back with its fields in another order. The
  // status holds because `contentOf` picks the fields in a fixed order before it hashes them;
  // hashing the object as it stands would turn ready into needs_review.
  const received = Object.fromEntries(Object.entries(checked).toReversed()) as typeof checked
  expect(carnetStatus(received, rowsOf('35 mm'))).toBe('ready')
  expect(carnetStatus(checked, rowsOf('50 mm'))).toBe('needs_review')
  expect(checkedCarnet({ ...carnet, destinationCountries: [] }, rowsOf('35 mm')).validationStatus).toBe(
    'errors',
  )
})

it('misses a choice among the serial numbers once a unit stays at home', () => {
  const known = {
    replacement_value: 9800,
    weight_kg: 2,
    country_of_origin: 'JP',
    serial_numbers: ['11', '12'],
  }
  // Two serials for two units leave no gap, but two serials for one unit do, as the list no longer
  // says which one travels.
  expect([2, 1].map((quantity) => gapsOf(row('camera', { ...known, quantity })))).toEqual([[], ['serials']])
})

it('packs a thing in one case only, and forgets deleted ones', () => {
  const rows = [row('case a', { isCase: true }), row('case b', { isCase: true }), row('lens')]
  const start = { cases: [{ id: 'case a', contentIds: ['lens', 'gone'] }, { id: 'gone' }] } as Logistics
  // Case b has no stored entry yet, so `packInto` takes the lens out of case a and appends a new
  // entry for b.
  const moved = packInto(start, 'case b', ['lens'])
  const contents = ({ cases }: Logistics) =>
    packedCases(cases, rows).map(({ id, contents }) => [id, contents.map((item) => item.id)])
  expect(contents(start)).toEqual([
    ['case a', ['lens']],
    ['case b', []],
  ])
  expect(contents(moved)).toEqual([
    ['case a', []],
    ['case b', ['lens']],
  ])
  // With the lens stored in both cases, the case whose row comes first keeps it, so the result
  // equals the start.
  const packedTwice = { cases: ['case a', 'case b'].map((id) => ({ id, contentIds: ['lens'] })) } as Logistics
  expect(contents(packedTwice)).toEqual(contents(start))
})

it('adds up a case with what lies in it, and travels', () => {
  const rows = [
    row('case', { isCase: true, weight_kg: 6, replacement_value: 400 }),
    row('lens', { quantity: 2, weight_kg: 1.5, replacement_value: 9000 }),
    row('home', { weight_kg: 50, replacement_value: 5 }),
  ]
  // The item that stays at home is still packed here, and `packedCases` returns it. It drops out
  // only in the totals, through `excludedItemIds`: 6 + 2 × 1.5 = 9 kg, and 400 + 2 × 9000 = 18
  // 400.
  const cases = [{ id: 'case', contentIds: ['lens', 'home'] }]
  const logistics: Logistics = { cases, excludedItemIds: ['home'], carnet }
  expect(packedCases(cases, rows).map((packed) => totalsOfCase(packed, logistics))).toMatchObject([
    { totalWeightKg: 9, totalDeclaredValue: 18_400 },
  ])
})

it('writes photos that every program reads, counts lost ones, and stops at once when cancelled', async () => {
  const webp = new Blob(['w'], { type: 'image/webp' })
  const png = new Blob(['p'], { type: 'image/png' })
  // Answers null for a reference it doesn't know, which is how the photo of row D gets lost.
  const read = vi.fn(async (reference: string) => ({ webp, png })[reference] ?? null)
  const photoCache = createPhotoCache(read, async () => new Blob(['j'], { type: 'image/jpeg' }))
  const items = [
    row('A/1', { photo_url: 'webp' }),
    row('B'),
    row('C', { photo_url: 'png', serial_numbers: ['7:8'] }),
    row('D', { photo_url: 'lost' }),
  ]
  const files: string[] = []
  const folder = { add: (name: string) => void files.push(name) }
  const work = { items, photoCache }
  expect(await addCarnetItemFiles({ ...work, folder })).toEqual({ skippedPhotos: 1 })
  // Numbers follow the place in the list, so B keeps 002 without a photo. The WebP is written as
  // JPEG while the PNG stays as it is, and characters unfit for file names become underscores.
  // Only D counts as skipped, since B never named a photo.
  expect(files).toEqual([
    '001_A_1.txt',
    '001_A_1.jpg',
    '002_B.txt',
    '003_C_7_8.txt',
    '003_C_7_8.png',
    '004_D.txt',
  ])

  const { itemsWithPhotos } = await collectCarnetPhotos({
    ...work,
    toPrint: async (photo) => photo,
  })
  expect(itemsWithPhotos.map(({ idx, photo }) => [idx, !!photo])).toEqual([
    [1, true],
    [3, true],
    [4, false],
  ])
  // Three references for two passes: the second pass is served from the shared cache, also for the
  // photo that was not found.
  expect(read).toHaveBeenCalledTimes(3)

  const controller = new AbortController()
  const hanging = collectCarnetPhotos({
    ...work,
    // This promise never settles, so only the abort signal can end the export.
    photoCache: () => new Promise(() => {}),
    signal: controller.signal,
  })
  controller.abort()
  await expect(hanging).rejects.toThrow('Export aborted')
})

/**
 * The assignment carries no quantity of its own, so the number of units is that of the row.
 */
const ownRow = (id: string, ownedGearItemId: string, quantity = 1) =>
  ({
    id,
    name: id,
    quantity,
    providerAssignments: [{ id: `${id} own`, type: 'owned_user', ownedGearItemId }],
  }) as GearItem
const card = (id: string, ...items: GearItem[]) => ({ id, name: id, items })
const forDay = (startDate: string, ...items: GearItem[]) => ({
  ...card(startDate, ...items),
  startDate,
  endDate: startDate,
})
const placesOf = (project: Parameters<typeof carnetCategories>[0], register: OwnedGearItem[]) =>
  travellingRows({ categories: carnetCategories(project, register) }, []).map(({ id, quantity }) => [
    id,
    quantity,
  ])

// The drone exists once and is listed on Monday, so Friday's row disappears. Of the cameras one is
// listed and three more are wanted, but only three exist, so Friday's row shrinks to 2.
it('lists gear for single days behind the rest, and an own unit on several cards once', () => {
  const register = [
    { id: 'cam', quantity: 3 },
    { id: 'drone', quantity: 1 },
  ]
  const project = {
    categories: [card('c', ownRow('Camera', 'cam'))],
    temporaryGear: [
      card('monday', ownRow('Drone', 'drone')),
      card('friday', ownRow('Drone again', 'drone'), ownRow('More cameras', 'cam', 3)),
    ],
  }
  expect(placesOf(project, register)).toEqual([
    ['Camera', 1],
    ['Drone', 1],
    ['More cameras', 2],
  ])
})

// The fullest day needs 8 + 6 = 14 batteries. The car adds 4 to reach 12, and of the 6 for the
// drone only 2 are new. Owning 20 changes nothing, as the day's need is the lower limit. The
// canceled drone claims no unit, so the later one is listed in full.
it('lists as many units of own gear as are there on one day', () => {
  const canceled = { ...ownRow('Drone', 'drone'), status: 'canceled' as const }
  const project = {
    categories: [card('c', ownRow('Batteries', 'battery', 8), canceled)],
    temporaryGear: [
      forDay('2027-03-03', ownRow('For the car', 'battery', 4)),
      forDay('2027-03-05', ownRow('For the drone', 'battery', 6), ownRow('Drone after all', 'drone')),
    ],
  }
  expect(placesOf(project, [{ id: 'battery', quantity: 20 }])).toEqual([
    ['Batteries', 8],
    ['For the car', 4],
    ['For the drone', 2],
    ['Drone after all', 1],
  ])
})

// Two cameras bring two finders and four plates. One of the two finders is already listed as a
// spare, so one is left to add, and the lost part is left out. The finder's record has no label
// and takes the name from the component, while the plate goes by its own label.
it('lists parts of own gear that stand on no list behind the rest, each once and as their own record knows them', () => {
  const part = (owned_gear_id: string, quantity = 1) => ({
    id: owned_gear_id,
    name: 'Finder',
    quantity,
    photos: [],
    owned_gear_id,
  })
  const register: OwnedGearItem[] = [
    { id: 'cam', quantity: 2, components: [part('finder'), part('plate', 2), part('lost')] },
    { id: 'finder', quantity: 2, serial_numbers: ['F1', 'F2'], replacement_value: 3000 },
    { id: 'plate', label: 'Plate', quantity: 9 },
    { id: 'lost', quantity: 2, status: 'lost' },
  ]
  const project = {
    categories: [card('c', ownRow('Cameras', 'cam', 2), ownRow('Spare finder', 'finder'))],
    temporaryGear: [card('friday', ownRow('Drone', 'drone'))],
  }
  const rows = carnetCategories(project, register).flatMap(({ items }) => items)
  expect(rows.map(({ name, quantity }) => `${quantity} ${name}`)).toEqual([
    '2 Cameras',
    '1 Spare finder',
    '1 Drone',
    '1 Finder',
    '4 Plate',
  ])
  expect(rows[3]).toMatchObject({ replacement_value: 3000, serial_numbers: ['F1'] })
  const logistics = { cases: [], excludedItemIds: ['Cameras'], carnet }
  // Two cards remain because a camera that stays at home brings no parts. Its own row is still in
  // the first card, as exclusion is applied to rows later, in `travellingRows`.
  expect(carnetCategories({ ...project, logistics }, register)).toHaveLength(2)
})

it('declares no estimate of the catalogue, also for gear whose price is known', async () => {
  const catalog = { cameras: { Body: { id: 'body', name: 'Body', brand: 'Halde', stockValue: 38_000 } } }
  // Has to stand before `loadDeviceCatalog`, which gets its catalogue from this response.
  vi.stubGlobal('fetch', async () => Response.json(catalog))
  onTestFinished(() => void vi.unstubAllGlobals())
  await loadDeviceCatalog()
  const valued = { id: 'i', device_library_item_id: 'body', purchase_price: 30_000 }
  // A value equal to the catalogue's 38 000 counts as an estimate and gives null, and the purchase
  // price does not step in for it. A differing value such as 41 000 is declared as it is.
  expect(declaredValueOf({ ...valued, replacement_value: 38_000 })).toBeNull()
  expect(declaredValueOf({ ...valued, replacement_value: 41_000 })).toBe(41_000)
})
