/*
 * Runs the generation of gear rows on small projects and compares the resulting lists, quantities
 * and camera labels. The builders at the top fill in a default camera and project, `sync`
 * regenerates one side, and `rowsOf` turns categories into short texts. Many tests feed the result
 * of one run into the next, because what matters is which rows survive, follow or disappear when
 * packages change. Checks with `toBe` demand the same object back, not merely an equal one.
 */
import { expect, it } from 'vitest'
import type { CameraPackage, Category, GearItem, Project } from '@/types'
import { withItemField } from '../gear-list/gearItemOps'
import { regeneratePackageGear } from './cameraPackageGearSync'
import { movePackageBetweenViews } from './cameraPackageOps'
import { rowsThatLeft } from './leftRows'

/**
 * Body draws 60 W and Brick holds 150, so ten hours take 60 × 10 / 150 = 4 bricks, the number per
 * camera that the tests below expect. The native V-Mount also means that Body needs no extra
 * plate.
 */
const deviceCatalog = {
  cameras: {
    Body: {
      id: 'body',
      powerDrawWatts: 60,
      power: { batteryPlateSupport: [{ type: 'V-Mount', mount: 'native' }] },
    },
  },
  batteries: { Brick: { id: 'brick', capacity: 150 } },
}

/**
 * Unless overridden, a camera implies three rows: its body, a screen and four bricks. An empty
 * string in `fields` switches one of them off.
 */
const camera = (id: string, fields: Partial<CameraPackage> = {}): CameraPackage => ({
  id,
  camera: 'Body',
  battery: 'Brick',
  monitor: 'Screen',
  ...fields,
})

const project = (fields: Partial<Project>): Project => ({
  id: 'p',
  name: '',
  categories: [],
  temporaryGear: [],
  ...fields,
})

const sync = (current: Project, isTemporary = false) =>
  regeneratePackageGear({ project: current, isTemporary, deviceCatalog })

/**
 * Only the first character of each label is printed, so "A Cam" and "B Cam" become "AB" and an
 * empty slot prints nothing. A row without any list of assignments would show the word
 * "undefined".
 */
const rowsOf = (categories: readonly Category[]) =>
  categories.map(
    ({ name, items }) =>
      `${name}: ${items.map((item) => `${item.quantity} ${item.name} ${item.cameraAssignments?.map((label) => label?.[0]).join('')}`.trim()).join(', ')}`,
  )

/**
 * Changes every row of that name, but only in `categories`; `temporaryGear` stays as it is.
 */
const changeRow = (current: Project, name: string, change: (item: GearItem) => GearItem): Project => ({
  ...current,
  categories: current.categories.map((category) => ({
    ...category,
    items: category.items.map((item) => (item.name === name ? change(item) : item)),
  })),
})

it('sums what several packages need, with the lenses, media and filters of the requirements', () => {
  const media = [{ id: 'm', brandCapacity: 'Codex 1TB', mediaType: 'Compact Drive', quantity: 3 }]
  const filters = [{ type: 'ND', size: '4x5.65', grade: '0.3, 0.6' }]
  const next = sync(
    project({
      settings: {
        cameraPackages: [
          camera('a', { storageMedia: media, fizMotors: ['Motor', 'Motor'] }),
          camera('b', { storageMedia: media, matteboxFilter: { mattebox: 'Box', filters }, batteryCount: 2 }),
        ],
      },
      projectRequirements: {
        lenses: {
          selectedLenses: [
            { name: '50mm', cameraPackageIds: ['a', 'b'] },
            { name: '85mm', cameraPackageIds: [] },
          ],
        },
      },
    }),
  )
  // Equal needs of both cameras add up in one row: 3 + 3 media make 6, and 4 + 2 bricks make 6.
  // Both motors belong to the first camera. The grade "0.3, 0.6" becomes two filters, and a lens
  // without cameras is still listed, with no letter.
  expect(rowsOf(next.categories)).toEqual([
    'Camera: 2 Body AB',
    'Lenses: 1 50mm AB, 1 85mm',
    'Mattebox + Filter: 1 Box B, 1 4x5.65 ND 0.3 B, 1 4x5.65 ND 0.6 B',
    'FIZ: 2 Motor A',
    'Monitoring: 2 Screen AB',
    'Media: 6 Codex 1TB Compact Drive AB',
    'Camera Batteries: 6 Brick AB', // four for ten hours, two as the user says
  ])
  // The single field holds the first label even though the row serves both cameras.
  expect(next.categories[0]?.items[0]).toMatchObject({
    source: 'camera-package',
    deviceLibraryItemId: 'body',
    cameraAssignment: 'A Cam',
  })
})

it('orders the backup transmitter that a camera has on its wireless plan', () => {
  const videoDistribution = { backup: 'Sender', channel: '3' }
  const wireless = { monitor: '', battery: '', wirelessTransmitter: 'Sender' }
  // Each camera has one transmitter and only the first has a backup, hence 2 + 1 = 3.
  const cameraPackages = [camera('a', { ...wireless, videoDistribution }), camera('b', wireless)]
  expect(rowsOf(sync(project({ settings: { cameraPackages } })).categories)).toEqual([
    'Camera: 2 Body AB',
    'Monitoring: 3 Sender AB',
  ])
})

it('lists the gear of a camera before that of the next one, also after its device was changed', () => {
  // The first name gets the id "a" and any other "b", so a call should pass no more than two
  // names.
  const bodies = (...names: string[]) =>
    names.map((name, index) => camera(index ? 'b' : 'a', { camera: name, monitor: '', battery: '' }))
  const first = sync(project({ settings: { cameraPackages: bodies('One', 'Two') } }))
  // The row for "Three" is new while that of "Two" already exists; simply appending it would put
  // the second camera first.
  const next = sync({ ...first, settings: { cameraPackages: bodies('Three', 'Two') } })
  expect(rowsOf(next.categories)).toEqual(['Camera: 1 Three A, 1 Two B'])
})

it('gives the same rows on every device and changes nothing when nothing changed', () => {
  const start = project({ settings: { cameraPackages: [camera('a')] } })
  const first = sync(start)
  // Equality covers the ids too, so new rows cannot get random ones.
  expect(sync(start)).toEqual(first)
  expect(sync(first)).toBe(first)
  // A copy through JSON shares no object with the original, so this run cannot rely on identity.
  expect(sync(JSON.parse(JSON.stringify(first)))).toEqual(first)
})

it('keeps what a person did to the rows, and all rows of their own', () => {
  const own = { id: 'own', name: 'Screen', quantity: 1 }
  // The person's own Screen row covers what the camera needs, so no second one is generated beside
  // it.
  let current = sync(
    project({
      settings: { cameraPackages: [camera('a')] },
      categories: [{ id: 'm', name: 'Monitoring', items: [own] }],
    }),
  )
  const battery = current.categories.at(-1)?.items[0]
  const rental = { id: 'r', type: 'rental', quantity: 4 }
  // The new name is set through `withItemField`, the other fields directly. The quantity is left
  // alone, so it still follows the package from 4 to 9, and the rental's quantity goes with it.
  current = changeRow(current, 'Brick', (item) => ({
    ...withItemField(item, 'name', 'Brick 150'),
    status: 'approved',
    notes: 'charged',
    providerAssignments: [rental],
  }))
  current = changeRow(current, 'Body', (item) => ({ ...item, quantity: 2, details: 'and a spare' }))
  const next = sync({
    ...current,
    settings: { cameraPackages: [camera('a', { batteryCount: 9, monitor: '' })] },
  })
  expect(next.categories.at(-1)?.items).toMatchObject([
    {
      id: battery?.id,
      name: 'Brick 150',
      quantity: 9,
      status: 'approved',
      notes: 'charged',
      providerAssignments: [{ id: 'r', quantity: 9 }],
    },
  ])
  // One body is needed, yet the 2 stays, although it was written without `withItemField`.
  expect(next.categories[0]?.items[0]).toMatchObject({ quantity: 2, details: 'and a spare' })
  // With the monitor gone from the package, the person's row of the same name must remain
  // untouched.
  expect(next.categories.find(({ id }) => id === 'm')?.items).toEqual([own])
})

it('leaves a number that a person typed, until they type another one into the package', () => {
  const batteries = (current: Project) => current.categories.at(-1)?.items[0]
  const withDraw = (current: Project, ...cameras: CameraPackage[]) =>
    sync({ ...current, settings: { cameraPackages: cameras } })
  let current = withDraw(project({}), camera('a'))
  // The typed 8 is twice what the single camera needs at this point.
  current = changeRow(current, 'Brick', (item) => withItemField(item, 'quantity', 8))
  // Four for each camera. What was typed stays that also while it is just what is needed.
  for (const needed of [8, 12, 4]) {
    // 8, 12 and 4 bricks stand for two, three and one camera. At 8 the typed number equals the
    // need, and the next step to 12 shows that this match did not release it.
    current = withDraw(current, ...['a', 'b', 'c'].slice(0, needed / 4).map((id) => camera(id)))
    // `generatedAs` goes on recording the need while the visible quantity stays as typed.
    expect(batteries(current)).toMatchObject({ quantity: 8, generatedAs: { quantity: needed } })
  }
  // A count entered in the package is a newer wish than the number typed in the row, so 3 replaces
  // 8.
  expect(batteries(withDraw(current, camera('a', { batteryCount: 3 })))?.quantity).toBe(3)
  // What was typed for two cameras stays with the whole shoot, also where the packages name numbers.
  for (const [typed, stays, goes, batteryCount] of [
    [10, 10, 4, undefined],
    [5, 5, 4, undefined],
    [10, 10, 4, 4],
  ]) {
    const two = withDraw(project({}), camera('a', { batteryCount }), camera('b', { batteryCount }))
    const own = changeRow(two, 'Brick', (item) => withItemField(item, 'quantity', typed))
    // Removing the second camera does not reduce the typed total, not even 5, which is below the 8
    // that both needed.
    expect(batteries(withDraw(own, camera('a', { batteryCount })))?.quantity).toBe(typed)
    const move = (before: Project, direction: string) =>
      movePackageBetweenViews({ project: before, packageId: 'b', direction, deviceCatalog })
    const away = move(own, 'toTemporary')
    // The permanent list keeps the typed number and the moved camera gets its own 4 on the
    // temporary side.
    expect([batteries(away)?.quantity, away.temporaryGear.at(-1)?.items[0]?.quantity]).toEqual([stays, goes])
    // Coming back must not add those 4 again: 10 stays 10 and does not become 14.
    expect(batteries(move(away, 'toPermanent'))?.quantity).toBe(typed)
  }
  // One camera is left, so 4 is exactly the need. Typing that number over the 8 hands the row back
  // to the calculation, and a second camera then raises it to 8.
  const asNeeded = changeRow(current, 'Brick', (item) => withItemField(item, 'quantity', 4))
  expect(batteries(withDraw(asNeeded, camera('a'), camera('b')))?.quantity).toBe(8)
})

// `before` is the project as it was before the rows left. `rowsThatLeft` compares it with the
// current one, and without it the regeneration has nothing to bring back.
it('brings back what left a moment ago with all it had', () => {
  const withMonitor = (current: Project, monitor: string, before?: Project) =>
    regeneratePackageGear({
      project: { ...current, settings: { cameraPackages: [camera('a', { monitor })] } },
      deviceCatalog,
      left: before && rowsThatLeft(before, current),
    })
  const noted = changeRow(withMonitor(project({}), 'Screen'), 'Screen', (item) => ({
    ...item,
    notes: 'with hood',
    status: 'approved',
  }))
  const other = withMonitor(noted, 'Other')
  expect(rowsOf(other.categories)).toContain('Monitoring: 1 Other A')
  const back = withMonitor(other, 'Screen', noted)
  // The whole category is compared, so the id, the note and the status must all return and not
  // just a row named Screen.
  expect(back.categories).toEqual(noted.categories)
})

it('leaves moved rows where they are, and hands a copied one to its person', () => {
  const generated = sync(project({ settings: { cameraPackages: [camera('a')] } }))
  const [cameras, monitoring, batteries] = generated.categories as [Category, Category, Category]
  const [body] = cameras.items as [GearItem]
  // The Camera category is gone, its body now sits under Monitoring, and a duplicate with another
  // id but the same `source` follows it.
  const moved = {
    ...generated,
    categories: [{ ...monitoring, items: [...monitoring.items, body, { ...body, id: 'copy' }] }, batteries],
  }
  const next = sync(moved)
  expect(rowsOf(next.categories)).toEqual([
    'Monitoring: 1 Screen A, 1 Body A, 1 Body A',
    'Camera Batteries: 4 Brick A',
  ])
  // One body is needed and the moved row provides it, so no Camera category comes back. The
  // duplicate loses its `source` and from then on counts as the person's own row.
  expect(next.categories[0]?.items.map(({ source }) => source)).toEqual([
    'camera-package',
    'camera-package',
    undefined,
  ])
})

it('fills one dated card for each temporary package and gives up the card of a removed one', () => {
  const dates = { startDate: '2026-03-02', endDate: '2026-03-04' }
  const start = project({
    settings: {
      cameraPackages: [camera('a')],
      temporaryCameraPackages: [camera('b', { label: 'Drone', ...dates }), camera('c')],
    },
  })
  const next = sync(start, true)
  // Filling the temporary side must not even copy the permanent list.
  expect(next.categories).toBe(start.categories)
  expect(next.temporaryGear.map(({ name, packageCardId }) => `${name} ${packageCardId}`)).toEqual([
    'Camera b',
    'Monitoring b',
    'Camera Batteries b',
    'Camera c',
    'Monitoring c',
    'Camera Batteries c',
  ])
  expect(next.temporaryGear[0]).toMatchObject({ packageCardLabel: 'Drone', dateMode: 'range', ...dates })

  const own = { id: 'own', name: 'Landing pad', quantity: 1 }
  // The person's row goes into the first card of package b, which the next run removes.
  const [first, ...others] = next.temporaryGear as [Category]
  const left = sync(
    {
      ...next,
      settings: { ...next.settings, temporaryCameraPackages: [camera('c')] },
      temporaryGear: [{ ...first, items: [...first.items, own] }, ...others],
    },
    true,
  )
  // Two cards of b end up empty and vanish, the first keeps only the landing pad, and the three
  // cards of c remain: four in all, with one row each.
  expect(left.temporaryGear.map(({ items }) => items.length)).toEqual([1, 1, 1, 1])
  expect(left.temporaryGear[0]).toMatchObject({ items: [own], ...dates })
  // The card keeps its dates but no longer belongs to a package.
  expect(left.temporaryGear[0]).not.toHaveProperty('packageCardId')
})

it('does not forget what it knew while the catalogue is not loaded', () => {
  const known = sync(project({ settings: { cameraPackages: [camera('a')] } }))
  // Without the catalogue the 4 bricks cannot be calculated, so the known rows must stay instead
  // of falling to another number.
  expect(regeneratePackageGear({ project: known, deviceCatalog: null })).toBe(known)
})

it('lists the carts that are rented, and not the crew’s own', () => {
  const cart = { id: 'c', deviceName: 'Voyager', deviceId: 'voyager' }
  // The first two carts name a device and add up to 2. The third has only a name of its own and is
  // left out.
  const next = sync(project({ cartsAccessories: [cart, { ...cart, id: 'd' }, { id: 'e', name: 'My cart' }] }))
  expect(rowsOf(next.categories)).toEqual(['Carts: 2 Voyager'])
  // When the last cart goes, its category goes too and leaves no empty heading.
  expect(sync({ ...next, cartsAccessories: [] }).categories).toEqual([])
})

it('counts what people typed before it asks for more, and leaves their rows as they are', () => {
  const own = (items: GearItem[]): Category => ({ id: 'own', name: 'Gear', items })
  const generated = ({ categories }: Project) => rowsOf(categories.filter(({ id }) => id !== 'own'))
  // The first row matches the body despite spaces and lower case, the second matches the brick by
  // its device id, and the third counts only for the second camera.
  const typed = own([
    { id: '1', name: ' body ', quantity: 1, notes: 'with the dent' },
    { id: '2', name: 'Our brick', quantity: 3, deviceLibraryItemId: 'brick' },
    { id: '3', name: 'Screen', quantity: 1, cameraAssignment: 'B Cam' },
  ])
  const one = sync(project({ settings: { cameraPackages: [camera('a')] }, categories: [typed] }))
  // The body is covered, 4 − 3 leaves 1 brick, and the screen is still needed because the typed
  // one belongs to B.
  expect(generated(one)).toEqual(['Monitoring: 1 Screen A', 'Camera Batteries: 1 Brick A'])
  // A second run must not count the generated rows as typed ones, or the numbers would shift each
  // time.
  expect(sync(one)).toBe(one)

  const two = sync({ ...one, settings: { cameraPackages: [camera('a'), camera('b')] } })
  // Two bodies less one typed leave 1, eight bricks less three leave 5, and the typed screen now
  // serves B, so only A needs another.
  expect(generated(two)).toEqual([
    'Camera: 1 Body A',
    'Monitoring: 1 Screen A',
    'Camera Batteries: 5 Brick AB',
  ])
  expect(two.categories).toContain(typed)

  // Without the typed rows the cameras still get all that they need.
  const alone = sync({ ...two, categories: two.categories.filter((category) => category !== typed) })
  expect(generated(alone)).toEqual([
    'Camera: 2 Body AB',
    'Monitoring: 2 Screen AB',
    'Camera Batteries: 8 Brick AB',
  ])
  const withSpare = {
    ...alone,
    categories: [...alone.categories, own([{ id: 's', name: 'Brick', quantity: 2 }])],
  }
  // A row added when the need is already covered is a spare: the generated 8 do not drop to 6.
  expect(sync(withSpare)).toBe(withSpare)
})

// The battery's mount decides, so naming the plate "Own" changes nothing. No row is expected
// without a battery, or for Body, which takes V-Mount natively.
it.each([
  [{}, 'Power: 1 V-Mount Battery Plate A'],
  [{ batteryPlate: 'Own' }, 'Power: 1 V-Mount Battery Plate A'],
  [{ battery: '' }, undefined],
  [{ camera: 'Body' }, undefined],
])('lists the plate by which a small camera carries a large battery: %j', (fields, expected) => {
  const support = [
    { type: 'Own', mount: 'native' },
    { type: 'V-Mount', mount: 'adapted' },
  ]
  const catalog = {
    cameras: { ...deviceCatalog.cameras, Small: { power: { batteryPlateSupport: support } } },
    batteries: { Brick: { mount_type: 'V-Mount' } },
  }
  const cameraPackages = [camera('a', { camera: 'Small', ...fields })]
  const current = project({ settings: { cameraPackages } })
  const { categories } = regeneratePackageGear({ project: current, deviceCatalog: catalog })
  expect(rowsOf(categories).find((row) => row.startsWith('Power'))).toBe(expected)
})
