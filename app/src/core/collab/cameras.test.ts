/*
 * Has cameras added, changed and removed in one project on sides that have not heard of each
 * other, and checks that merging leaves one gear list that fits the cameras left. `begin` builds
 * the project and `share` hands it to simulated members, whose edits go through `edit` and meet
 * when their drivers synchronize. `gearOf` and `namesOf` then turn the result into short strings
 * to compare. The same is tried with two devices of one person, two windows, undo, and random
 * steps.
 */
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, it, vi } from 'vitest'
import { mergedGear } from '@/core/devices'
import { loadCatalog } from '@/core/devices/catalogStore'
import { addRecord, getRecord, receivedRecords, undo, updateRecord } from '@/core/records'
import { generateThreeWayMerge } from '@/data/merge'
import {
  addCameraPackage,
  allCameraPackages,
  assignCameraPackageLetters,
  regenerateAllPackageGear,
  removeCameraPackage,
  removeRows,
  updateCameraPackage,
} from '@/data/projects'
import { projects } from '@/data/records/projects'
import { createStorageService } from '@/data/storageService'
import { InMemorySyncServer } from '@/data/sync/testing/InMemorySyncServer'
import { createDice } from '@/data/sync/testing/randomEdits'
import { SimulatedDevice } from '@/data/sync/testing/SimulatedDevice'
import { differenceOf } from '@/shared/utils/difference'
import type { GearItem, Project } from '@/types'
import { readProject } from './projectParts'
import { InMemoryCollabServer } from './testing/InMemoryCollabServer'
import { SimulatedMember } from './testing/SimulatedMember'

beforeEach(() => {
  // The stubbed answer names one camera, Alexa. The Venice that the random test also chooses is
  // not in it.
  vi.stubGlobal('fetch', async () => Response.json({ cameras: { Alexa: { id: 'alexa', name: 'Alexa' } } }))
})

/**
 * Four batteries for each camera: three cameras make 12 V150 and two make 8, while Alexa and
 * Screen count one each.
 */
const others = { monitor: 'Screen', battery: 'V150', batteryCount: 4 }

/** As a person does it: first an empty package, then its devices. */
const add = (project: Project, id: string) => addCameraPackage(project, { fields: { id } }).project
const choose = (project: Project, packageId: string, camera = 'Alexa') =>
  updateCameraPackage({ project, packageId, update: (entry) => ({ ...entry, camera, ...others }) })

/**
 * Each camera is added and given its devices before the next one, so the order of the ids decides
 * the letters: the first becomes Cam A.
 */
const begin = (...ids: string[]): Project =>
  ids.reduce<Project>((project, id) => choose(add(project, id), id), {
    id: 'p',
    name: 'Kaltes Ufer',
    categories: [],
    temporaryGear: [],
  })

const rowsOf = ({ categories }: Project) => categories.flatMap(({ items }) => items)
/**
 * An array in a template is joined by commas without spaces, hence `3 Alexa A Cam,B Cam,C Cam`.
 * Rows are compared in their order, too.
 */
const gearOf = (project: Project) =>
  rowsOf(project).map(({ quantity, name, cameraAssignments }) => `${quantity} ${name} ${cameraAssignments}`)
const namesOf = (project: Project) => allCameraPackages(project).map(({ id, label }) => `${id}: ${label}`)

async function share(project: Project, ...uids: string[]) {
  const server = new InMemoryCollabServer()
  const owner = new SimulatedMember('owner', server.as('owner'))
  // The owner needs the project on their own device before sharing it, in the form in which
  // records are read.
  owner.commit([{ key: 'projects', id: 'p', after: projects.read?.(project) ?? project }])
  await owner.driver.share('p')
  // Everybody joins on the server first. The refresh below then finds the project listed for them
  // and fetches it, so all start from the same version.
  const others = uids.map((uid) => {
    server.join('p', uid, 'editor')
    return new SimulatedMember(uid, server.as(uid))
  })
  for (const { driver } of others) await driver.refresh()
  return [owner, ...others] as [SimulatedMember, SimulatedMember]
}

/**
 * Reads the member's present project as `before`, so several edits in a row build on each other.
 */
const edit = (member: SimulatedMember, change: (project: Project) => Project) => {
  const before = member.read('p') as Project
  member.commit([{ key: 'projects', id: 'p', before, after: change(before) }])
}

/**
 * Makes a change for `edit`. It goes by name, so every row of that name gets the fields.
 */
const editRow = (name: string, fields: Partial<GearItem>) => (project: Project) => ({
  ...project,
  categories: project.categories.map((category) => ({
    ...category,
    items: category.items.map((row) => (row.name === name ? { ...row, ...fields } : row)),
  })),
})

it('lists the gear of all cameras that people added apart from each other, under letters of their own', async () => {
  const [owner, editor] = await share(begin('a'), 'editor')
  // For the editor B Cam is their own camera `e`. Once `d` takes that letter, the hood has to
  // follow `e` to C Cam.
  const hood = { id: 'hood', name: 'Hood', quantity: 1, cameraAssignments: ['B Cam'] }
  edit(owner, (project) => choose(add(project, 'd'), 'd'))
  edit(editor, (project) => {
    const { categories, ...next } = choose(add(project, 'e'), 'e')
    return { ...next, categories: [...categories, { id: 'own', name: 'Own', items: [hood] }] }
  })
  // A quantity set by hand has to outlast the merge: it stays 9, though three cameras need 3, and
  // the row still lists all three.
  edit(editor, editRow('Screen', { quantity: 9, notes: 'spares' }))
  // The owner sends first, the editor merges and sends, and the owner needs a second turn to hear
  // of it.
  for (const { driver } of [owner, editor, owner]) await driver.synchronize('p')
  const project = owner.read('p') as Project
  expect(namesOf(project)).toEqual(['a: Cam A', 'd: Cam B', 'e: Cam C'])
  expect(gearOf(project)).toEqual([
    '3 Alexa A Cam,B Cam,C Cam',
    '9 Screen A Cam,B Cam,C Cam',
    '12 V150 A Cam,B Cam,C Cam',
    '1 Hood C Cam',
  ])
  expect(rowsOf(project)[1]?.notes).toBe('spares')
  // The merge has to settle all this without asking anybody which version stands.
  expect(editor.memory.longLists.syncQuestions?.flat()).toEqual([])
})

it('lets cameras, lenses and carts go whose gear somebody else took off the list at that time', async () => {
  const project: Project = {
    ...begin('a', 'b', 'c'),
    projectRequirements: { lenses: { selectedLenses: [{ id: 'l', name: '50mm' }] } },
    cartsAccessories: [{ id: 'k', deviceName: 'Magliner' }],
  }
  // The gear is generated before sharing, so the owner has rows to take off that belong to what
  // the editor removes.
  const people = await share(regenerateAllPackageGear(project, null), 'editor')
  const [owner, editor] = people
  edit(owner, (before) => removeRows(before, new Set(rowsOf(before).map(({ id }) => id))).project)
  edit(editor, ({ projectRequirements, ...before }) =>
    removeCameraPackage({
      packageId: 'b',
      project: { ...before, projectRequirements: { lenses: { selectedLenses: [] } }, cartsAccessories: [] },
    }),
  )
  // Two rounds: what somebody merges and sends in the first reaches the others in the second.
  for (const { driver } of [...people, ...people]) await driver.synchronize('p')
  for (const member of people) {
    const merged = member.read('p') as Project
    // With `b` gone the letters close up, and `c` moves from Cam C to Cam B.
    expect(namesOf(merged)).toEqual(['a: Cam A', 'c: Cam B'])
    expect([merged.projectRequirements?.lenses?.selectedLenses, merged.cartsAccessories]).toEqual([[], []])
  }
})

it('does so for one person with two devices', async () => {
  vi.stubGlobal('BroadcastChannel', undefined)
  vi.stubGlobal('indexedDB', new IDBFactory())
  const server = new InMemorySyncServer()
  const devices = ['phone', 'laptop'].map(
    (name) =>
      new SimulatedDevice(name, { server, now: Date.now, beforeStep: () => false, afterMerge: mergedGear }),
  )
  const read = (device: SimulatedDevice) => device.memory.state.projects[0] as Project
  for (const device of devices) {
    // Only the phone starts with the project. It synchronizes before the laptop starts, so the
    // laptop gets the project from the server.
    await device.start(device === devices[0] ? [{ key: 'projects', id: 'p', after: begin('a') }] : [])
    await device.synchronize()
  }
  for (const device of devices) {
    const before = read(device)
    device.edit([{ key: 'projects', id: 'p', before, after: choose(add(before, device.name), device.name) }])
  }
  for (const device of [...devices, ...devices]) await device.synchronize()
  for (const device of devices) {
    expect(namesOf(read(device))).toEqual(['a: Cam A', 'phone: Cam B', 'laptop: Cam C'])
    expect(gearOf(read(device))[0]).toBe('3 Alexa A Cam,B Cam,C Cam')
  }
})

/**
 * A window with a state of its own. Without a project it shows what was stored before, so the one
 * that brings the project has to be opened first.
 */
async function openWindow(project?: Project) {
  const service = createStorageService({ settle: mergedGear.settle })
  let { state } = await service.loadState()
  if (project) state = { ...state, projects: [project] }
  if (project) await service.saveNow(state)
  service.subscribe((event) => {
    // The event brings a function instead of a finished state: it is applied to what this window
    // has now, with edits not saved yet.
    if (event.type === 'received') state = event.update(state)
  })
  return {
    service,
    read: () => state.projects[0] as Project,
    edit(change: (project: Project) => Project) {
      state = { ...state, projects: state.projects.map(change) }
      service.scheduleAutosave(state)
    },
  }
}

it.each([
  ['save at the same moment', 2],
  ['hear of each other before they save', 1],
])('does so at once for two windows that %s', async (_name, saving) => {
  await loadCatalog()
  const windows = [await openWindow(begin('a')), await openWindow()]
  for (const [index, { edit }] of windows.entries())
    edit((project) => choose(add(project, `${index}`), `${index}`))
  // With 1 only the first window saves at once, and the second hears of it while its own edit
  // still waits for the autosave.
  await Promise.all(windows.slice(0, saving).map(({ service }) => service.settle()))
  for (const { read } of windows) {
    // News reaches the other window some time after the save, so this asks again until both lists
    // fit.
    await vi.waitFor(() =>
      expect(gearOf(read())).toEqual([
        '3 Alexa A Cam,B Cam,C Cam',
        '3 Screen A Cam,B Cam,C Cam',
        '12 V150 A Cam,B Cam,C Cam',
      ]),
    )
  }
  for (const { service } of windows) await service.dispose()
})

it.each(['owner', 'editor'])(
  'takes a camera back that the %s added, and leaves that of the other',
  async (who) => {
    const common = projects.read?.(begin('a')) as Project
    // The id differs for each run, as both use the same record store.
    const { id } = addRecord(projects, { ...common, id: `undo-${who}` }, { isAutomatic: true })
    const read = () => getRecord(projects, id) as Project
    const before = read()
    // Adding and choosing are two steps with different fields, so each takes an undo of its own
    // below.
    updateRecord(projects, id, (project) => add(project, 'mine'), { field: 'add' })
    updateRecord(projects, id, (project) => choose(project, 'mine'), { field: 'choose' })
    const mine = read()
    // Starts from `before`, not from `mine`: the other person knows nothing of this camera.
    const other = choose(add(before, 'other'), 'other')
    // Whoever comes second merges; the first gets it as it is.
    const versions = who === 'owner' ? { mine: other, theirs: mine } : { mine, theirs: other }
    await mergedGear.prepare('projects', { common: before, ...versions })
    const { merged } = generateThreeWayMerge(before, versions.mine, versions.theirs)
    const after = mergedGear.settle('projects', merged, { common: before, ...versions })
    // Comes in as received, not as an edit made here, so the undo below still meets this person's
    // own two steps.
    receivedRecords.commit([{ key: 'projects', id, before: mine, after: readProject(after, null) }])
    expect(gearOf(read())[0]).toBe('3 Alexa A Cam,B Cam,C Cam')

    expect(undo()).toBeTruthy()
    // The first undo empties the package but leaves it in place, so it still holds a letter.
    // Whether the other camera is B or C depends on who merged.
    expect(gearOf(read())[0]).toMatch(/^2 Alexa A Cam,[BC] Cam$/)
    expect(undo()).toBeTruthy()
    expect(namesOf(read())).toEqual(['a: Cam A', 'other: Cam B'])
    expect(gearOf(read())).toEqual(['2 Alexa A Cam,B Cam', '2 Screen A Cam,B Cam', '8 V150 A Cam,B Cam'])
  },
)

// The seed decides the dice, so a failing run can be repeated by its number.
it.each(Array.from({ length: Number(import.meta.env.VITE_SEEDS ?? 12) }, (_, index) => index + 1))(
  'ends with one gear list that fits all cameras: seed %i',
  async (seed) => {
    const roll = createDice(seed)
    const people = await share(begin('a', 'b'), 'm1', 'm2')
    let count = 0
    for (let step = 0; step < 40; step++) {
      const member = people[roll(people.length)] as SimulatedMember
      const chosen = allCameraPackages(member.read('p') as Project)
      // Once all cameras are removed, the roll is over 1 instead of 0 and the id is empty.
      const packageId = chosen[roll(chosen.length || 1)]?.id ?? ''
      // Of eight results two add a camera, one chooses a device, one removes a camera and four
      // synchronize, so edits pile up between turns.
      const what = roll(8)
      // The first template counts up and the second reads the same number. All members share the
      // count, so no two cameras get the same id.
      if (what < 2) edit(member, (project) => choose(add(project, `c${++count}`), `c${count}`))
      else if (what === 2) edit(member, (project) => choose(project, packageId, roll(2) ? 'Alexa' : 'Venice'))
      else if (what === 3) edit(member, (project) => removeCameraPackage({ project, packageId }))
      else await member.driver.synchronize('p')
    }
    for (const { driver } of [...people, ...people]) await driver.synchronize('p')
    const [project] = people.map((member) => member.read('p')) as [Project]
    for (const member of people)
      expect(differenceOf(gearOf(project), gearOf(member.read('p') as Project))).toBeNull()
    // Building the gear anew must change nothing: merging may leave no row, quantity or assignment
    // that a full rebuild would correct.
    expect(differenceOf(project, regenerateAllPackageGear(project, null))).toBeNull()
    // Letters given out afresh have to match the stored labels, without gaps or doubles after
    // removals.
    const letters = assignCameraPackageLetters(project)
    expect(namesOf(project)).toEqual([...letters].map(([id, { letter }]) => `${id}: Cam ${letter}`))
  },
)
