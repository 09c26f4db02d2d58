/*
 * Runs the whole path from rules to gear list: `generateGear` works out what is needed,
 * `proposeRows` turns it into rows and `applyProposal` writes them into a project. The helper
 * `run` does all three with everything ticked. Most tests feed its result into a second run,
 * because a list that was just brought up to date must not produce new proposals. Others change
 * cameras, batteries or rows in between, and compare the outcome with a list made from scratch or
 * with the rows that a person edited.
 */
import { describe, expect, it } from 'vitest'
import { generateGear, getFactoryRules, normalizeRules } from '@/data/auto-gear'
import {
  categoryIdFor,
  defaultCategoryOrder,
  describeNotes,
  detailsOf,
  movePackageBetweenViews,
  removeCameraPackage,
} from '@/data/projects'
import { translate } from '@/i18n'
import type { CameraPackage, GearItem, Project } from '@/types'
import { applyProposal, proposeRows } from './proposedRows'

/**
 * For 'V-Mount' this gives 'V-Mount charger 4', 'V-Mount charger 2' and 'V-Mount charger 1', each
 * with as many slots as its name says.
 */
const chargers = (mount: string) =>
  Object.fromEntries([4, 2, 1].map((slots) => [`${mount} charger ${slots}`, { mount, slots }]))

/**
 * The plugs are chosen so that each camera leads to a different cable: Big has a LEMO output and
 * gets the LEMO cable for its monitor, Small lists no power output and gets the D-Tap one. Of the
 * two readers both take CFast 2.0, and the tests expect the one that reads nothing else.
 */
const deviceCatalog = {
  cameras: {
    Big: {
      videoOutputs: [{ type: '3G-SDI' }],
      power: { powerDistributionOutputs: [{ type: 'LEMO 2-pin' }] },
    },
    Small: { videoOutputs: [{ type: 'HDMI' }, { type: 'SDI' }] },
  },
  monitors: {
    Onboard: { videoInputs: [{ type: 'SDI' }], power: { input: { type: ['D-Tap', 'LEMO 2-pin'] } } },
  },
  batteries: { 'B 200': { mount_type: 'B-Mount' }, 'V 98': { mount_type: 'V-Mount' } },
  accessories: {
    chargers: { ...chargers('B-Mount'), ...chargers('V-Mount') },
    cables: {
      power: {
        'LEMO cable': { connectors: ['LEMO 2-pin', 'LEMO 2-pin'] },
        'D-Tap cable': { connectors: ['D-Tap', 'LEMO 2-pin'] },
      },
    },
    cardReaders: {
      Many: { supportedMedia: ['SD', 'CFast 2.0'] },
      One: { supportedMedia: ['CFast 2.0'] },
    },
  },
}

/**
 * A constant of its own, because a later test puts a third monitor in front of these two.
 */
const watchers = ['Director Monitor 17"', 'DoP Monitor 7" handheld']

/**
 * Two cameras with different mounts, 7 and 6 batteries, and a third for single days. The sun hood
 * has no camera and no rule id, so it counts as entered by a person.
 */
const project: Project = {
  id: 'p',
  name: 'Film',
  categories: [
    { id: 'cam', name: 'Camera', items: [] },
    { id: 'rig', name: 'Rigging', items: [{ id: 'own', name: 'Sun Hood', quantity: 9 }] },
  ],
  temporaryGear: [],
  settings: {
    cameraPackages: [
      {
        id: 'a',
        camera: 'Big',
        monitor: 'Onboard',
        battery: 'B 200',
        batteryCount: 7,
        fizMotors: ['Motor'],
        monitoring: { videoDistribution: watchers },
        storageMedia: [{ mediaType: 'CFast 2.0' }],
      },
      { id: 'b', camera: 'Small', monitor: 'Onboard', battery: 'V 98', batteryCount: 6 },
    ],
    temporaryCameraPackages: [
      {
        id: 't',
        label: 'Crash cam',
        camera: 'Small',
        battery: 'V 98',
        batteryCount: 2,
        startDate: '2026-05-01',
      },
    ],
  },
}

/**
 * Counts on through all runs of this file, so new rows get different ids even where two runs start
 * from the same project.
 */
let rowCount = 0
/**
 * Stands in for a person who confirms the whole proposal. It returns the new project along with
 * the parts of the proposal, so a test can check either.
 */
const run = (current: Project, rules = getFactoryRules(), catalog = deviceCatalog) => {
  const generation = generateGear({ project: current, rules, deviceCatalog: catalog })
  const rows = proposeRows(generation.items, defaultCategoryOrder)
  const removedIds = new Set(generation.removedRows.map(({ item }) => item.id))
  // Surplus with a reason to be kept is not taken off the list. It is returned separately as
  // `kept`.
  const surplus = generation.surplus.filter(({ kept }) => !kept)
  const next = applyProposal(
    current,
    { rows, surplus, removedIds, reworded: generation.reworded },
    {
      makeItem: (name, quantity) => ({ id: `row-${++rowCount}`, name, quantity }),
      categoryOrder: defaultCategoryOrder,
      nameOfRule: (id) => `rule ${id}`,
      describe: (notes) => describeNotes(translate, notes),
    },
  )
  return {
    rows,
    next,
    surplus,
    reworded: generation.reworded,
    kept: generation.surplus.filter(({ kept }) => kept),
  }
}

it('adds the gear that two cameras imply, and nothing at the second run', () => {
  const { next } = run(project)
  // Writes each row as quantity, name and its different camera labels. Gear without assignments
  // ends after the name: `new Set(undefined)` is empty.
  const listed = Object.fromEntries(
    next.categories.map(({ name, items }) => [
      name,
      items.map(({ quantity, name: item, cameraAssignments }) =>
        [quantity, item, ...new Set(cameraAssignments)].join(' '),
      ),
    ]),
  )
  // The 7 B-Mount batteries fill 4 + 2 + 1 bays. On the V-Mount side 3 × 4 + 1 make 13 bays, more
  // than the 6 that Small needs by itself.
  expect(listed).toMatchObject({
    // The batteries of the monitors go on V-Mount chargers, whatever the camera carries.
    Chargers: [
      '1 B-Mount charger 4',
      '1 B-Mount charger 2',
      '1 B-Mount charger 1',
      '3 V-Mount charger 4',
      '1 V-Mount charger 1',
    ],
    Power: expect.arrayContaining(['2 LEMO cable A Cam', '2 D-Tap cable B Cam']),
    'Monitoring Support': expect.arrayContaining(['4 Ultraslim BNC Cable 0.5 m A Cam B Cam']),
    'Monitoring Batteries': [
      '3 Bebob V98micro (V-Mount)',
      '4 Bebob V290RM-Cine (V-Mount) A Cam',
      '3 Bebob V98micro (V-Mount) A Cam',
    ],
    Media: ['2 One'],
    // A hood that a person entered for nobody in particular serves all cameras.
    Rigging: ['9 Sun Hood'],
  })
  // New categories are put in their standard place and not appended. A name outside the standard
  // order would fail here too, as the right side cannot contain it.
  expect(next.categories.map(({ name }) => name)).toEqual(
    defaultCategoryOrder.filter((name) => next.categories.some((category) => category.name === name)),
  )
  // The camera for single days keeps its gear apart: 2 batteries give one charger with two bays,
  // and the card's id and start date go onto the category.
  expect(next.temporaryGear).toMatchObject([
    {
      name: 'Chargers',
      packageCardId: 't',
      startDate: '2026-05-01',
      items: [{ name: 'V-Mount charger 2', quantity: 1 }],
    },
  ])
  expect(next.categories.flatMap(({ items }) => items).find(({ name }) => name === 'One')).toMatchObject({
    addedByRuleId: 'factory-suggestMediaReaders',
    addedByRuleName: 'rule factory-suggestMediaReaders',
  })
  // The same project again, now with its gear: nothing to add and no reason to word anew.
  expect(run(next)).toMatchObject({ rows: [], reworded: [] })
})

it('begins the same categories on two devices, also where a colleague adds one by hand', () => {
  const idsOf = ({ categories, temporaryGear }: Project) =>
    [categories, temporaryGear].map((list) => list.map(({ id }) => id))
  const { next } = run(project)
  // Two runs from the same project stand for two devices. Row ids differ between them, so what is
  // compared is the ids of the categories alone.
  expect(idsOf(run(project).next)).toEqual(idsOf(next))
  const media = next.categories.find(({ name }) => name === 'Media')
  // The id follows from the project and the name, so a category added by hand gets the same one as
  // a category begun by a rule.
  expect(media?.id).toBe(categoryIdFor(project, { name: 'Media' }))
})

it('adds the difference when more is needed, and never what a person took away or renamed', () => {
  const { next } = run(project)
  // Changes every row with this name, in whichever category it is, and leaves the project passed
  // in as it was.
  const edit = (current: Project, name: string, fields: Partial<GearItem>): Project => ({
    ...current,
    categories: current.categories.map((category) => ({
      ...category,
      items: category.items.map((item) => (item.name === name ? { ...item, ...fields } : item)),
    })),
  })
  // A person brings the cables down from 4 to 2, renames the reader and has a monitor approved.
  // The run after these edits must not propose to make good any of it.
  let edited = edit(next, 'Ultraslim BNC Cable 0.5 m', {
    quantity: 2,
    cameraAssignments: ['A Cam', 'B Cam'],
  })
  edited = edit(edited, 'One', { name: 'My reader' })
  edited = edit(edited, 'SmallHD Ultra 7', { status: 'approved' })
  expect(run(edited).rows).toEqual([])

  const [first, second] = project.settings?.cameraPackages ?? []
  // Camera a gets a third monitor and camera b goes from 6 to 10 batteries. Both keep their ids,
  // so they count as the same cameras.
  const cameraPackages = [
    { ...first, id: 'a', monitoring: { videoDistribution: ['Script Monitor 7" handheld', ...watchers] } },
    { ...second, id: 'b', batteryCount: 10 },
  ]
  const grown = run({ ...edited, settings: { ...project.settings, cameraPackages } })
  const quantities = Object.fromEntries(grown.rows.map(({ name, quantity }) => [name, quantity]))
  // Only the difference is proposed. The V-Mount bays grow from 13 by 4 for the camera and 3 for
  // the new monitor's batteries to 20, which two more chargers of four reach together with the
  // three on the list.
  expect(quantities).toEqual({
    '7" handheld Cage with handles': 1,
    'SmallHD Ultra 7': 1,
    'BNC Cable 0.3 m': 2,
    'Bebob V98micro (V-Mount)': 3,
    'V-Mount charger 4': 2,
  })
  const rowsOf = (name: string) =>
    grown.next.categories.flatMap(({ items }) => items).filter((item) => item.name === name)
  // The row had 6 cables and takes in the 2 new ones, and its reasons are written as one list.
  expect(rowsOf('BNC Cable 0.3 m')).toMatchObject([
    { quantity: 8, details: 'Director, DoP, Focus, Script Video In' },
  ])
  // The number of an approved row is agreed with somebody.
  expect(rowsOf('SmallHD Ultra 7')).toMatchObject([
    { quantity: 1, details: 'DoP Monitor', status: 'approved' },
    { quantity: 1, details: 'Script Monitor' },
  ])
  expect(run(grown.next).rows).toEqual([])
})

it('sums what several rules want for different reasons, and not what they want for one', () => {
  // Rules that differ in id and reason but ask for the same two cables.
  const rule = (id: string, notes: string) => ({
    id,
    triggers: [{ type: 'always' }],
    items: [{ name: 'Cable', qty: 2, category: 'Power', notes }],
  })
  const { rows } = run(project, normalizeRules([rule('1', 'for A'), rule('2', 'for B'), rule('3', 'for B')]))
  // 2 for A and 2 for B make 4. The third rule gives the same reason as the second and adds
  // nothing, so it is not 6. The row carries the id of the first rule.
  expect(rows).toMatchObject([{ name: 'Cable', quantity: 4, notes: ['for A', 'for B'], ruleId: '1' }])
})

it('words the reasons of rules in the language of whoever reads them, and keeps what a person wrote', () => {
  // Translates only texts that name a device and passes the others through in English.
  const german = (_key: string, english: string, { device }: Record<string, unknown> = {}) =>
    device ? `Strom für ${device}` : english
  const row = run(project)
    .next.categories.flatMap(({ items }) => items)
    .find(({ name }) => name === 'LEMO cable') as GearItem
  // The stored text is in the language of the run. `detailsOf` words it anew for the reader, as
  // long as nobody typed something else in its place.
  expect(row.details).toBe('Power for Onboard')
  expect(detailsOf(german, row)).toBe('Strom für Onboard')
  expect(detailsOf(german, { ...row, details: 'the short one' })).toBe('the short one')
})

it('says what a cable is for by now when its device was changed for another with the same plug', () => {
  // The new monitor is the same object as the old one, so its plugs are identical. The cables
  // still fit, and just the reason for them has to change.
  const monitors = { ...deviceCatalog.monitors, Other: deviceCatalog.monitors.Onboard }
  const [first, ...others] = project.settings?.cameraPackages ?? []
  const before = run(project).next
  const cameraPackages = [{ ...first, id: 'a', monitor: 'Other' }, ...others]
  // The gear of the first run stays in place while camera a gets the other monitor.
  const changed = { ...before, settings: { ...project.settings, cameraPackages } }
  const after = run(changed, getFactoryRules(), { ...deviceCatalog, monitors }).next
  const cable = after.categories.flatMap(({ items }) => items).find(({ name }) => name === 'LEMO cable')
  expect(cable).toMatchObject({ quantity: 2, details: 'Power for Other' })
})

it('takes off the list only what rules added', () => {
  const always = [{ type: 'always' }]
  const tape = [{ name: 'Tape', qty: 2, category: 'Consumables' }]
  const add = normalizeRules([{ id: 'add', triggers: always, items: tape }])
  const remove = normalizeRules([{ id: 'remove', triggers: always, items: tape, action: 'remove' }])
  // Written in lower case and without a rule id: the rules recognise it as the same gear, but it
  // belongs to a person.
  const mine = { id: 'mine', name: 'tape', quantity: 1, cameraAssignment: 'A Cam' }
  const withMine = { ...project, categories: [{ id: 'c', name: 'Consumables', items: [mine] }] }
  const withBoth = run(withMine, add).next
  expect(withBoth.categories[0]?.items).toHaveLength(2)
  // The removing rule finds two rows of tape and takes the one that a rule added. The person's row
  // comes through unchanged.
  expect(run(withBoth, remove).next.categories[0]?.items).toEqual([mine])
  // The later rule cancels the earlier one, so there is nothing to do. `toBe` asks for the very
  // same object, not for an equal copy.
  expect(run(withMine, [...add, ...remove]).next).toBe(withMine)

  const [, added] = withBoth.categories[0]?.items ?? []
  // A status or a note on the rule's own row is enough to protect it. The removing rule then
  // leaves the list alone and reports the tape as kept.
  for (const edit of [{ status: 'requested' as const }, { notes: 'the black one' }]) {
    const items = [{ ...added, ...edit } as GearItem]
    const agreed = { ...withBoth, categories: [{ id: 'c', name: 'Consumables', items }] }
    expect(run(agreed, [...add, ...remove])).toMatchObject({ next: agreed, kept: [{ name: 'Tape' }] })
  }
  // The rule below has the last word, at the second run as at the first.
  const wantedAgain = run(withMine, [...remove, ...add]).next
  expect(run(wantedAgain, [...remove, ...add]).next).toBe(wantedAgain)
})

it('keeps as few chargers as hold all batteries, however their number grows', () => {
  // The last character of a charger's name is its number of bays, so '2 4' means two chargers with
  // four bays. Sorting makes the comparison independent of the order of the rows.
  const listed = ({ categories }: Project) =>
    categories
      .flatMap(({ items }) => items.map(({ name, quantity }) => `${quantity} ${name.slice(-1)}`))
      .sort()
  // One camera for each number, with its position as the id. Calling it again with other numbers
  // therefore changes the same cameras and does not replace them.
  const withBatteries = (before: Project, ...counts: number[]): Project => ({
    ...before,
    settings: {
      cameraPackages: counts.map((batteryCount, index) => ({
        id: `${index}`,
        camera: 'Small',
        battery: 'V 98',
        batteryCount,
      })),
    },
  })
  const empty = { ...project, categories: [] }
  // Takes just the first factory rule, so that rows other than chargers cannot get into the lists
  // that are compared.
  const [chargerRule] = getFactoryRules()
  const rules = chargerRule ? [chargerRule] : []
  let grown: Project = empty
  // A list that grew battery by battery must equal one made at once. At 4 batteries, for example,
  // one charger of four has to stand in place of the smaller ones from the steps before.
  for (let count = 1; count <= 12; count++) {
    grown = run(withBatteries(grown, count), rules).next
    expect(listed(grown)).toEqual(listed(run(withBatteries(empty, count), rules).next))
  }
  // The 12 bays of the last step also hold 11 batteries, so nothing new is proposed.
  expect(run(withBatteries(grown, 11), rules).rows).toEqual([])

  // Cameras share their chargers.
  const two = run(withBatteries(empty, 3, 3), rules).next
  // 3 + 3 batteries share 4 + 2 bays. With 5 + 3 there are 8, and a second four takes the place of
  // the two. With one camera left, the four alone holds its 3 and the two goes.
  expect(listed(two)).toEqual(['1 2', '1 4'])
  expect(listed(run(withBatteries(two, 5, 3), rules).next)).toEqual(['2 4'])
  expect(listed(run(withBatteries(two, 3), rules).next)).toEqual(['1 4'])
  // What somebody asked for already stays.
  const asked = (current: Project): Project => ({
    ...current,
    categories: current.categories.map((category) => ({
      ...category,
      items: category.items.map((item) => ({ ...item, status: 'requested' as const })),
    })),
  })
  // The same step to 8 batteries, but both rows are requested by now. They stay as they are, and
  // the new four gets a row of its own because the number of a requested row is not raised.
  expect(listed(run(withBatteries(asked(two), 5, 3), rules).next)).toEqual(['1 2', '1 4', '1 4'])
})

it.each(['Quad fast charger, V-Mount', 'V-Lock Ladegerät 4-fach', '4er Lader V Mount'])(
  'counts the bays of a typed "%s", once for all cameras',
  (name) => {
    const [chargerRule] = getFactoryRules()
    const camera = (id: string) => ({ id, camera: 'Small', battery: 'V 98', batteryCount: 4 })
    // Two chargers with four bays each, if the name is read correctly: 8 bays for cameras that
    // bring 4 batteries each.
    const items = [{ id: 'typed', name, quantity: 2 }]
    const missing = (settings: Project['settings']) =>
      run(
        { ...project, categories: [{ id: 'c', name: 'Power', items }], settings },
        chargerRule ? [chargerRule] : [],
      ).rows.map(({ name, quantity, packageCardId }) => [quantity, name, packageCardId])
    const [a, b, c] = ['a', 'b', 'c'].map(camera) as [CameraPackage, CameraPackage, CameraPackage]
    expect(missing({ cameraPackages: [a, b] })).toEqual([])
    // Three cameras need 12 bays and 8 are there, so one charger of four is missing. It is shared
    // gear and has no card.
    expect(missing({ cameraPackages: [a, b, c] })).toEqual([[1, 'V-Mount charger 4', undefined]])
    // For some days a camera uses what the others leave.
    expect(missing({ cameraPackages: [a], temporaryCameraPackages: [b] })).toEqual([])
    // The two permanent cameras use up all 8 bays, so the third gets a charger, and the row
    // carries that camera's card. In the case above, one permanent camera leaves 4 bays over.
    expect(missing({ cameraPackages: [a, b], temporaryCameraPackages: [c] })).toEqual([
      [1, 'V-Mount charger 4', 'c'],
    ])
  },
)

describe('what rules no longer ask for', () => {
  const camera = (id: string, fields = {}) => ({
    id,
    camera: 'Small',
    monitor: 'Onboard',
    battery: 'V 98',
    batteryCount: 3,
    ...fields,
  })
  /** Cameras that are gone take their letters with them, and their labels leave the rows. */
  const withCameras = (before: Project, ...ids: (string | ReturnType<typeof camera>)[]): Project => {
    // A plain string is short for a camera with the standard devices. An object carries its own
    // differences.
    const next = ids.map((entry) => (typeof entry === 'string' ? camera(entry) : entry))
    const gone = (before.settings?.cameraPackages ?? []).filter(
      ({ id }) => !next.some((entry) => entry.id === id),
    )
    // The cameras go one by one through the real removal, which also takes their labels off the
    // rows. Swapping the settings alone would leave rows assigned to cameras that are no longer
    // there.
    const rest = gone.reduce((project, { id }) => removeCameraPackage({ project, packageId: id }), before)
    const letterOf = (id: string) =>
      rest.settings?.cameraPackages?.find((entry) => entry.id === id)?.letterIndex
    // Cameras that stay keep their letter, so with b gone the others are still A and C. A new
    // camera has no letter yet and gets `undefined`.
    const cameraPackages = next.map((entry) => ({ ...entry, letterIndex: letterOf(entry.id) }))
    return { ...rest, settings: { cameraPackages } }
  }
  const empty: Project = { ...project, categories: [], settings: {} }
  /** Without chargers: cameras share them, and their sizes stand in for each other. */
  const list = ({ categories, temporaryGear }: Project) =>
    [...categories, ...temporaryGear]
      .flatMap(({ items }) => items.filter(({ addedByRuleId }) => addedByRuleId))
      .filter(({ name }) => !name.includes('charger'))
      .map(({ name, quantity, cameraAssignments }) =>
        [quantity, name, ...(cameraAssignments ?? [])].join(' '),
      )
      .sort()
  // The common starting point of the tests below: three equal cameras with all their gear listed.
  const three = run(withCameras(empty, 'a', 'b', 'c')).next

  it.each([
    ['one of three cameras goes', ['a', 'c']],
    ['another camera takes the place of one that went', ['a', 'b', 'd']],
    ['the battery has another mount', [camera('a', { battery: 'B 200' })]],
    ['fewer batteries are needed', [camera('a', { batteryCount: 1 }), 'b', 'c']],
  ])('leaves the list when %s', (_, cameras) => {
    const { next } = run(withCameras(three, ...cameras))
    // After the change the list must look as if it had been made for these cameras from the start,
    // with neither leftovers nor gaps.
    expect(list(next)).toEqual(list(run(withCameras(empty, ...cameras)).next))
    expect(run(next)).toMatchObject({ rows: [], surplus: [], kept: [] })
  })

  it('follows a camera to its single days, and leaves with it', () => {
    const cameraPackages = [camera('a')]
    // Camera b now has days of its own and c is gone, while the list still holds the gear of all
    // three.
    const temporary = { ...three, settings: { cameraPackages, temporaryCameraPackages: [camera('b')] } }
    const { next } = run(temporary)
    expect(next.temporaryGear.flatMap(({ items }) => items).length).toBeGreaterThan(0)
    // Once b is gone as well, what is left has to match a project that had camera a alone.
    expect(list(run({ ...next, settings: { cameraPackages } }).next)).toEqual(
      list(run(withCameras(empty, 'a')).next),
    )
  })

  it('moves with its camera, also where a rental house brings it, and is not asked for again', () => {
    const providerAssignments = [{ id: 'r', type: 'rental', rentalHouseIds: ['kranich'] }]
    // Every row is requested and has a provider. Such rows are not taken off by the rules, so
    // moving the camera has to carry them along.
    const rented = {
      ...three,
      categories: three.categories.map((category) => ({
        ...category,
        items: category.items.map((item) => ({ ...item, status: 'requested' as const, providerAssignments })),
      })),
    }
    const move = (before: Project, direction: string) =>
      movePackageBetweenViews({ project: before, packageId: 'c', direction, deviceCatalog })
    const away = move(rented, 'toTemporary')
    // With the main categories blanked out, this shows what went with camera C, still under its
    // own label.
    expect(list({ ...away, categories: [] })).toEqual([
      '1 Sun Hood C Cam',
      '2 D-Tap cable C Cam C Cam',
      '2 Ultraslim BNC Cable 0.5 m C Cam C Cam',
    ])
    expect(run(away)).toMatchObject({ rows: [], surplus: [], kept: [] })
    const back = move(away, 'toPermanent')
    expect(list(back)).toEqual(list(rented))
    expect(back.temporaryGear).toEqual([])
    expect(run(back)).toMatchObject({ rows: [], surplus: [], kept: [] })
    // The gear of camera C is in both places here: in the untouched main list and in the temporary
    // one. Moving the camera back must not count it twice.
    const twice = { ...away, categories: rented.categories }
    expect(list(move(twice, 'toPermanent'))).toEqual(list(rented))
  })

  it.each(['a', 'b'])(
    'says of each camera only its own devices once camera %s has days of its own',
    (packageId) => {
      const { monitors } = deviceCatalog
      // The transmitter has the same plugs as the monitor, so both need the same cable and differ
      // just in the reason.
      const catalog = { ...deviceCatalog, video: { Bolt: monitors.Onboard } }
      const cameraPackages = [camera('a', { wirelessTransmitter: 'Bolt' }), camera('b')]
      const both = run({ ...empty, settings: { cameraPackages } }, getFactoryRules(), catalog).next
      const away = movePackageBetweenViews({
        project: both,
        packageId,
        direction: 'toTemporary',
        deviceCatalog: catalog,
      })
      const reasons = ({ categories, temporaryGear }: Project) =>
        [...categories, ...temporaryGear]
          .flatMap(({ items }) => items)
          .filter(({ name }) => name === 'D-Tap cable')
          .map((item) => `${item.cameraAssignment}: ${detailsOf(translate, item)}`)
          .sort()
      // While both cameras are permanent they share one row, labelled with the first camera and
      // naming both devices. Moving either one splits it, and B must not inherit the transmitter
      // that A alone carries.
      expect(reasons(both)).toEqual(['A Cam: Power for Onboard, Bolt'])
      expect(reasons(away)).toEqual(['A Cam: Power for Onboard, Bolt', 'B Cam: Power for Onboard'])
    },
  )

  it('stays with a hint where somebody was asked for it or wrote on it, and without one where a person took it over', () => {
    // Each category gets one of these edits in turn. The last one clears `generatedAs`, which
    // makes the row the person's own.
    const edits: Partial<GearItem>[] = [
      { status: 'requested' },
      { notes: 'short ones' },
      { details: 'mine' },
      { generatedAs: undefined },
    ]
    const edited = {
      ...three,
      categories: three.categories.map((category, index) => ({
        ...category,
        items: category.items.map((item) => ({ ...item, ...edits[index % edits.length] })),
      })),
    }
    // Without settings there are no cameras, so no rule asks for any of this gear. Every row still
    // has to stay, and none may be offered for removal.
    const { next, surplus, kept } = run({ ...edited, settings: {} })
    expect(next.categories).toEqual(edited.categories)
    expect(surplus).toEqual([])
    expect(new Set(kept.map(({ kept: reason }) => reason))).toEqual(new Set(['agreed', 'edited']))
  })
})

it('gives the people at a camera for single days their own monitors, and no second card reader', () => {
  const [camera] = project.settings?.cameraPackages ?? []
  // The same camera twice, once permanent and once for a single day, so that whatever is shared
  // shows up as missing from the second list.
  const settings = {
    cameraPackages: [{ ...camera, id: 'a' }],
    temporaryCameraPackages: [{ ...camera, id: 't', startDate: '2026-05-01' }],
  }
  const { next } = run({ ...project, settings })
  const listed = ({ items }: Project['categories'][number]) =>
    items.map(({ quantity, name }) => `${quantity} ${name}`)
  const added = next.temporaryGear.flatMap(listed)
  // Monitors are needed by people at that camera and are listed again. The card readers in the
  // main list serve both, so they must not appear among the temporary gear.
  expect(added).toEqual(expect.arrayContaining(['1 TV Logic F7HS', '1 SmallHD Ultra 7', '1 SmallHD Cine 18']))
  expect(next.categories.flatMap(listed)).toContain('2 One')
  expect(added).not.toContain('2 One')
  expect(run(next).rows).toEqual([])
})
