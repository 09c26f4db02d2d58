/*
 * Runs the operations on camera packages, such as changing, copying, removing and moving them, and
 * checks what becomes of the gear rows. Packages store their letter as an index while rows store
 * it as text, so the tests look at both after an operation. Operations return a project that the
 * next one takes as input, which lets a test go there and back and compare. The last two tests
 * cover the compatibility warnings and the values for depth of field.
 */
import { expect, it } from 'vitest'
import type { CameraPackage, Category, GearItem, Project } from '@/types'
import { removeRows, restoreRows } from '../gear-list/rowEdits'
import { withLensCamera } from '../requirements/lensChoices'
import { checkPackageCompatibility } from './cameraPackageCompat'
import {
  duplicateCameraPackage,
  movePackageBetweenViews,
  regenerateAllPackageGear,
  removeCameraPackage,
  reorderCameraPackages,
  updateCameraPackage,
} from './cameraPackageOps'
import { addCameraPackage } from './cameraPackages'
import { depthOfFieldInput } from './depthOfField'

/**
 * Each name serves as package id and as camera, so the row "X" belongs to package X alone, while
 * all packages share the row "Screen". Letters follow the order of the arguments.
 */
const withCameras = (...names: string[]): Project =>
  names.reduce<Project>(
    (project, camera) => {
      const added = addCameraPackage(project, { fields: { id: camera } })
      return updateCameraPackage({
        project: added.project,
        packageId: camera,
        update: (entry) => ({ ...entry, camera, monitor: 'Screen' }),
      })
    },
    { id: 'p', name: '', categories: [], temporaryGear: [] },
  )

/**
 * An empty slot shows as nothing between commas, so "3 Hood ,,A Cam" is a row whose first two
 * units have lost their camera.
 */
const rows = (categories: readonly Category[]) =>
  categories.flatMap(({ items }) =>
    items.map(({ name, quantity, cameraAssignments }) => `${quantity} ${name} ${cameraAssignments?.join()}`),
  )

it('removes cameras with their gear and gives the others their new letters everywhere', () => {
  let project = withCameras('X', 'Y', 'Z')
  const own = { id: 'own', name: 'Hood', quantity: 3, cameraAssignments: ['A Cam', 'B Cam', 'C Cam'] }
  project = { ...project, categories: [...project.categories, { id: 'c', name: 'Own', items: [own] }] }
  expect(rows(project.categories)).toContain('3 Screen A Cam,B Cam,C Cam')
  // Once X is gone, `assignCameraPackageLetters` lets Y keep index 1, but Z's index 2 is out of
  // range for two packages and becomes 0. Z is therefore A before Y goes as well, and the third
  // hood follows it while the other two slots become empty.
  for (const packageId of ['X', 'Y']) project = removeCameraPackage({ project, packageId })
  expect(rows(project.categories)).toEqual(['1 Z A Cam', '1 Screen A Cam', '3 Hood ,,A Cam'])
  expect(project.settings?.cameraPackages).toMatchObject([{ id: 'Z', letterIndex: 0 }])
})

it('leaves off the list what a person deleted there, until somebody asks for it anew', () => {
  const edit = (current: Project, packageId: string, fields: Partial<CameraPackage>) =>
    updateCameraPackage({
      project: current,
      packageId,
      deviceCatalog: null,
      update: (before) => ({ ...before, ...fields }),
    })
  const named = ({ categories }: Project) =>
    categories.flatMap(({ items }) => items.map(({ name, quantity }) => `${quantity} ${name}`))
  const devices = { camera: 'Body', monitor: 'Screen', battery: 'Brick' }
  const cameraPackages = ['a', 'b'].map((id, letterIndex) => ({ id, letterIndex, ...devices }))
  const lenses = { selectedLenses: [{ name: '50mm' }] }
  const start = regenerateAllPackageGear(
    {
      id: 'p',
      name: '',
      categories: [],
      temporaryGear: [],
      settings: { cameraPackages },
      projectRequirements: { lenses },
    },
    null,
  )
  // Everything but the bodies is deleted, which leaves screens, bricks and the lens as rows that a
  // package or the requirements still ask for.
  const rows = start.categories.flatMap(({ items }) => items).filter(({ name }) => name !== 'Body')
  const { project: deleted, removed } = removeRows(start, new Set(rows.map(({ id }) => id)))
  // A new label says nothing about gear, so the regeneration it sets off must not bring the
  // deleted rows back.
  expect(named(edit(deleted, 'a', { label: 'Crash cam' }))).toEqual(['2 Body'])
  // Restoring the rows must also undo the memory of their deletion; otherwise the next edit would
  // drop them again.
  expect(named(edit(restoreRows(deleted, removed), 'a', { label: 'Crash cam' }))).toEqual(named(start))
  // The copy is a new camera and gets its own screen and brick, while those of the first two stay
  // deleted: 1 of each, not 3.
  expect(named(duplicateCameraPackage({ project: deleted, packageId: 'a' }).project)).toEqual([
    '3 Body',
    '1 Screen',
    '1 Brick',
  ])
  // Assigning the lens to a camera counts as asking for it anew, but only for the lens; screens
  // and bricks stay off the list.
  const [lens = {}] = deleted.projectRequirements?.lenses?.selectedLenses ?? []
  const assigned = { selectedLenses: [withLensCamera(lens, 'b', true)] }
  expect(
    named(regenerateAllPackageGear({ ...deleted, projectRequirements: { lenses: assigned } }, null)),
  ).toEqual(['2 Body', '1 50mm'])
  // Only the fields changed on the first package return to the list. The second still names Screen
  // and Brick, and neither is added for it.
  const other = edit(deleted, 'a', { monitor: 'Other', batteryCount: 3 })
  expect(named(other)).toEqual(['2 Body', '1 Other', '3 Brick'])
  // Choosing the deleted device once more is a new request too, again for this package alone,
  // hence 1 Screen and not 2.
  const again = edit(other, 'a', { monitor: 'Screen' })
  expect(named(again)).toEqual(['2 Body', '1 Screen', '3 Brick'])
  // Removing the other package takes away one body and nothing else, which shows that the
  // remaining rows belong to the first.
  expect(named(removeCameraPackage({ project: again, packageId: 'b' }))).toEqual([
    '1 Body',
    '1 Screen',
    '3 Brick',
  ])
})

it('copies a camera without the channel of its wireless picture', () => {
  const project = updateCameraPackage({
    project: withCameras('X'),
    packageId: 'X',
    update: (entry) => ({ ...entry, videoDistribution: { channel: '3', receivers: 'Director' } }),
  })
  const { cameraPackage } = duplicateCameraPackage({ project, packageId: 'X' })
  // The receivers are copied but the channel is not. `toEqual` would accept a channel that is
  // present but undefined.
  expect(cameraPackage?.videoDistribution).toEqual({ receivers: 'Director' })
})

it('moves a camera to a period of its own and back under its letter, and its gear with it', () => {
  const added = withCameras('X', 'Y')
  // Notes on all rows show later whether a row was really moved or made afresh.
  const categories = added.categories.map((category) => ({
    ...category,
    items: category.items.map((item) => ({ ...item, notes: `${item.name} is booked` })),
  }))
  const project = { ...added, categories }
  const dates = { startDate: '2026-03-02', endDate: '2026-03-04' }
  const moved = movePackageBetweenViews({ project, packageId: 'X', direction: 'toTemporary', dates })
  // Y stays B and X stays A although they are now on different lists, because letters are given
  // out over both lists together.
  expect(rows(moved.categories)).toEqual(['1 Y B Cam', '1 Screen B Cam'])
  expect(rows(moved.temporaryGear)).toEqual(['1 X A Cam', '1 Screen A Cam'])
  expect(moved.temporaryGear[0]).toMatchObject({ packageCardLabel: 'Cam A', ...dates })
  expect(moved.temporaryGear[0]?.items[0]?.notes).toBe('X is booked')
  // The row of X moves; that of the screens stays for Y.
  const idOf = (categories: readonly Category[], wanted: string) =>
    categories.flatMap(({ items }) => items).find(({ name }) => name === wanted)?.id
  expect(idOf(moved.temporaryGear, 'X')).toBe(idOf(project.categories, 'X'))
  expect(idOf(moved.temporaryGear, 'Screen')).not.toBe(idOf(moved.categories, 'Screen'))
  const back = movePackageBetweenViews({ project: moved, packageId: 'X', direction: 'toPermanent' })
  // X returns to the end of the list, behind Y, yet keeps index 0. The place in the list and the
  // letter are independent, and the start date is cleared.
  expect(back.settings?.cameraPackages).toMatchObject([
    { id: 'Y' },
    { id: 'X', startDate: '', letterIndex: 0 },
  ])
  expect(back.temporaryGear).toEqual([])
  // An unknown id gives back the very same project.
  expect(movePackageBetweenViews({ project, packageId: 'gone', direction: 'toTemporary' })).toBe(project)
  // Reordering leaves the rows as they were, since each package holds on to its stored letter.
  expect(rows(reorderCameraPackages(project, false, 0, 1).categories)).toEqual(rows(project.categories))
})

it('parts what a rental house asks with the cameras, and adds it up when they are together again', () => {
  const priced = (list: Category[]) =>
    list.flatMap(({ items }) => items.flatMap((item) => item.providerAssignments ?? []))
  const both = withCameras('X', 'Y', 'Z')
  // The rate is for all three screens together, not for each one, so it has to be shared out when
  // a camera leaves.
  const house = { id: 'h', type: 'rental', quantity: 3, rentalHouseIds: ['house'], customRate: 100 }
  const project = {
    ...both,
    categories: both.categories.map((category) => ({
      ...category,
      items: category.items.map((item) =>
        item.name === 'Screen' ? { ...item, providerAssignments: [house] } : item,
      ),
    })),
  }
  const move = (current: Project, direction: string) =>
    movePackageBetweenViews({ project: current, packageId: 'Y', direction })
  const away = move(project, 'toTemporary')
  // Two of three screens stay and one goes: 100 × 2/3 = 66.67 and 100 × 1/3 = 33.33, which still
  // make 100.
  expect(
    [away.categories, away.temporaryGear].map((list) => priced(list).map(({ customRate }) => customRate)),
  ).toEqual([[66.67], [33.33]])
  // Rejoining must give exactly 100 for 3 again, with no loss from rounding.
  expect(priced(move(away, 'toPermanent').categories)).toMatchObject([{ quantity: 3, customRate: 100 }])
})

it('keeps apart on one list what differs, and joins what is equal', () => {
  const booked = (project: Project, fields: Partial<GearItem>): Project => ({
    ...project,
    temporaryGear: project.temporaryGear.map((category) => ({
      ...category,
      items: category.items.map((item) => (item.name === 'Screen' ? { ...item, ...fields } : item)),
    })),
  })
  const move = (project: Project, direction: string) =>
    movePackageBetweenViews({ project, packageId: 'X', direction })
  const away = move(withCameras('X', 'Y'), 'toTemporary')
  // Nothing was changed while X was away, so both screens fit in one row. X comes last there
  // because it was added back after Y.
  expect(rows(move(away, 'toPermanent').categories)).toContain('2 Screen B Cam,A Cam')
  // Two windows that do the same come to the same rows.
  expect(move(withCameras('X', 'Y'), 'toTemporary')).toEqual(away)

  const providerAssignments = [{ id: 'r', type: 'rental', rentalHouseIds: ['kranich'], quantity: 1 }]
  const noted = { notes: 'the one with the hood', status: 'approved' as const, providerAssignments }
  // The note, the status and the rental set the returning screen apart; merging it would spread
  // them over Y's screen as well.
  let back = move(booked(away, noted), 'toPermanent')
  // A function, because `back` is reassigned below and the rows must be read afresh each time.
  const screens = () => back.categories.flatMap(({ items }) => items.filter(({ name }) => name === 'Screen'))
  // The first two rows are the cameras and are skipped.
  expect(rows(back.categories).slice(2)).toEqual(['1 Screen B Cam', '1 Screen A Cam'])
  expect(screens()[1]).toMatchObject(noted)
  // Each of them goes on following its own camera.
  back = updateCameraPackage({
    project: back,
    packageId: 'Y',
    update: (entry) => ({ ...entry, monitor: '' }),
  })
  // Y gives up its monitor and only the plain row disappears, although both rows have the same
  // name.
  expect(screens()).toMatchObject([noted])
  // Index 1 is the Monitoring card, after that of the camera.
  expect(move(back, 'toTemporary').temporaryGear[1]?.items).toMatchObject([noted])
})

it('warns only about what the catalogue knows not to work', () => {
  const catalog = {
    cameras: { Body: { videoOutputs: [{ type: 'HDMI' }], weight_g: 3000 } },
    monitors: { Screen: { videoInputs: [{ type: '3G-SDI' }] }, Other: {} },
    gimbals: { Light: { brand: 'One', notes: 'Payload up to 2 kg' } },
    fiz: {
      motors: { Motor: { powerSource: 'Motor controller' } },
      controllers: { Receiver: {} },
      handUnits: { Wheel: {} },
      distance: { Sensor: { brand: 'Two', powerSource: 'Gimbal' } },
    },
  }
  const keys = (fields: object) =>
    checkPackageCompatibility({ id: 'a', camera: 'Body', ...fields }, catalog).map(({ key }) =>
      key.split('.').at(-1),
    )
  // HDMI does not fit 3G-SDI, the sensor and the gimbal differ in brand, and 3000 g exceeds the 2
  // kg read from the notes. The keys must come in the order in which the function runs its tests.
  expect(keys({ monitor: 'Screen', gimbal: 'Light', distanceSensor: 'Sensor' })).toEqual([
    'noSignal',
    'needsGimbal',
    'gimbalOverloaded',
  ])
  // Two equal motors give one warning. The wheel is a known hand unit but no controller, so it
  // does not meet the need.
  expect(keys({ fizMotors: ['Motor', 'Motor'], fizControllers: ['Wheel'] })).toEqual(['needsController'])
  // "Other" lists no inputs, so its picture is not judged, and the receiver satisfies the motor.
  expect(keys({ monitor: 'Other', fizMotors: ['Motor'], fizControllers: ['Receiver', 'Wheel'] })).toEqual([])
  // The catalogue lacks "My own", which might be a controller, so nothing is said.
  expect(keys({ fizMotors: ['Motor'], fizControllers: ['My own'] })).toEqual([])
})

it('reads the values for depth of field', () => {
  const modes = [
    { name: 'Open gate', widthMm: 28, heightMm: 19.2 },
    { name: '16:9', widthMm: 24, heightMm: 13.5 },
  ]
  const zoom = 'Signature Zoom 45–135mm T2.8'
  // The lens entry has no optical data, so the focal length and the aperture can come only from
  // the name: 45, the short end of the zoom, and 2.8.
  const catalog = {
    cameras: { Body: { id: 'body', attributes: { sensorModes: modes } } },
    lenses: { [zoom]: { id: 'zoom', brand: 'Own' } },
  }
  const requirements = (name: string) => ({
    cameraSpecs: { sensorMode: '16:9' },
    lenses: { selectedLenses: [{ name }] },
  })
  const read = (name: string) => depthOfFieldInput({ id: 'a', camera: 'Body' }, requirements(name), catalog)
  expect(read(zoom)).toEqual({
    selectedCameraId: 'body',
    camera: 'Body',
    sensorMode: '16:9',
    lens: zoom,
    sensorWidthMm: 24,
    sensorHeightMm: 13.5,
    focalLength: 45,
    aperture: 2.8,
  })
  // A name without numbers leaves the property out altogether instead of setting it to 0.
  expect(read('Probe')).not.toHaveProperty('focalLength')
  // The mode on the package takes precedence over the 16:9 of the requirements, so the width is 28
  // and not 24.
  const ownMode = { id: 'a', camera: 'Body', sensorMode: 'Open gate' }
  expect(depthOfFieldInput(ownMode, requirements(zoom), catalog)).toMatchObject({ sensorWidthMm: 28 })
})
