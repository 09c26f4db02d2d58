import { expect, it, vi } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { loadDeviceCatalog } from '@/data/devices'
import { changeRows, findMovedVersions } from '@/data/projects'
import { withKeptVersion } from '@/data/projects/projectVersions'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { projects as projectKind } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { shots } from '@/data/records/shots'
import { toastStore } from '@/shared/services/showToast'
import type { Category, Project, ProjectVersion } from '@/types'
import { addRecord, getRecords, receivedRecords, restoreLastStep } from '../records'
import { getAppState } from '../state'
import { projectHolder } from './gearHolders'
import * as projects from './index'

const project = (): Project => ({
  id: 'p1',
  name: 'Nordlicht',
  temporaryGear: [],
  categories: [{ id: 'c1', name: 'Camera', items: [{ id: 'i1', name: 'Body', quantity: 1 }] }],
})

const editBody = (id: string, fields: object, options?: projects.ProjectWriteOptions) =>
  projects.updateProject(
    id,
    (current) => changeRows(current, new Set(['i1']), (item) => ({ ...item, ...fields })),
    options,
  )

it('undoes just the fields that an edit changed, and redoes them', () => {
  projects.createProject(project())
  projects.openHistory('p1')
  editBody('p1', { quantity: 3 }, { actionDescription: 'Quantity' })
  projects.updateProject('p1', (current) => ({ ...current, client: 'Kranich' }), { skipHistory: true })

  expect(projects.undo()?.description).toBe('Quantity')
  expect(projects.findProject('p1')).toMatchObject({
    client: 'Kranich',
    categories: [{ items: [{ quantity: 1 }] }],
  })
  expect(projects.canUndo()).toBe(false)
  projects.redo()
  expect(projects.findProject('p1')?.categories[0]?.items[0]?.quantity).toBe(3)
})

it('goes on with the step before once a deletion was taken back in its own way', () => {
  projects.createProject({ ...project(), id: 'restored' })
  projects.openHistory('restored')
  editBody('restored', { quantity: 3 }, { actionDescription: 'Quantity' })
  const { categories } = projects.findProject('restored') as Project
  const write = (rows: Category[]) =>
    projects.updateProject('restored', (current) => ({ ...current, categories: rows }))
  write([])
  restoreLastStep(() => write(categories))()
  expect(projects.undo()?.description).toBe('Quantity')
  expect(projects.findProject('restored')?.categories[0]?.items).toMatchObject([
    { name: 'Body', quantity: 1 },
  ])
})

it('keeps what another tab changed when an edit of the same list is undone and redone', () => {
  const row = (id: string, quantity = 1) => ({ id, name: id, quantity })
  const list = (items: ReturnType<typeof row>[]) => [{ id: 'c1', name: 'Camera', items }]
  projects.createProject({ ...project(), id: 'p2', categories: list([row('a'), row('b'), row('c')]) })
  projects.openHistory('p2')
  const edit = (items: ReturnType<typeof row>[], received = false) =>
    projects.updateProject('p2', (current) => ({ ...current, categories: list(items) }), { received })
  const rows = () =>
    projects.findProject('p2')?.categories[0]?.items.map((item) => `${item.quantity} ${item.id}`)

  edit([row('a', 5), row('c'), row('new')])
  edit([row('a', 5), row('c', 7), row('theirs'), row('new')], true)
  projects.undo()
  expect(rows()).toEqual(['1 a', '1 b', '7 c', '1 theirs'])
  projects.redo()
  expect(rows()).toEqual(['5 a', '7 c', '1 new', '1 theirs'])
})

it('leaves what a colleague has written since, and says so', () => {
  projects.createProject({ ...project(), id: 'p3' })
  projects.openHistory('p3')
  const edit = (fields: object, received = false) => editBody('p3', fields, { received })
  const body = () => projects.findProject('p3')?.categories[0]?.items[0]
  edit({ quantity: 7, notes: 'two cables' })
  edit({ quantity: 10 }, true)
  expect(projects.undo()).toBeNull()
  expect(body()).toMatchObject({ quantity: 10 })
  expect(body()?.notes).toBeUndefined()
  expect(toastStore.getState()).toMatchObject([{ topic: 'undo-kept' }])
})

it('takes back its own entries alone where a colleague has begun the same list', () => {
  const { id } = projects.createProject({ ...project(), id: 'p4' })
  projects.openHistory(id)
  const own = { id: 'a', label: 'Own' }
  const theirs = { id: 'b', label: 'Theirs' }
  const write = (items: ChecklistItem[], received = false) =>
    projects.updateProject(id, (current) => ({ ...current, checklists: { prep: { items } } }), { received })
  const items = () => projects.findProject(id)?.checklists?.prep?.items
  write([own])
  write([own, theirs], true)
  expect(projects.undo()).not.toBeNull()
  expect(items()).toEqual([theirs])
  projects.redo()
  expect(items()).toEqual([own, theirs])
  const ticked = { ...own, checked: true }
  write([ticked, theirs], true)
  expect(projects.undo()).toBeNull()
  expect(items()).toEqual([ticked, theirs])
})

it('makes one undo step of typing in one field, and two of typing in two', () => {
  vi.useFakeTimers()
  projects.createProject(project())
  projects.openHistory(null)
  projects.openHistory('p1')
  const type = (field: string, value: string) => editBody('p1', { [field]: value })
  type('notes', 's')
  type('notes', 'sp')
  type('details', 'x')
  vi.advanceTimersByTime(1500)
  type('details', 'xy')
  projects.undo()
  projects.undo()
  expect(projects.findProject('p1')?.categories[0]?.items[0]).toMatchObject({ notes: 'sp' })
  projects.undo()
  expect(projects.findProject('p1')?.categories[0]?.items[0]?.notes).toBeUndefined()
  expect(projects.canUndo()).toBe(false)
})

it('gives a new project an address of its own and one empty camera package', () => {
  const [first, second] = [{ name: 'Große Fahrt' }, { name: 'Große Fahrt' }].map(projects.createProject)
  expect(first).toMatchObject({ slug: 'grosse-fahrt', version: 1, categories: [], temporaryGear: [] })
  expect(first?.settings?.cameraPackages).toMatchObject([{ label: 'Cam A', letterIndex: 0 }])
  expect(second?.slug).toBe('grosse-fahrt-2')
  const row = { id: 'i', name: 'Body', quantity: 1, source: 'camera-package' }
  const fromTemplate = projects.createProject({ categories: [{ id: 'c', name: 'Camera', items: [row] }] })
  expect(fromTemplate.categories[0]?.items[0]).not.toHaveProperty('source')
})

it('copies a project whose setups, lenses and cards refer to the copied rows and packages', () => {
  const setup = {
    id: 's',
    name: 'Car Rig',
    items: [{ id: 'e', linkedItemId: 'i1' }],
    gearItems: [],
    cables: [],
  }
  const source = projects.createProject({
    ...project(),
    id: 'source',
    versionHistory: [{ id: 'v1', version: 1, createdAt: '' }],
    settings: { cameraPackages: [{ id: 'camera', specialSetups: [setup] }] },
    projectRequirements: { lenses: { selectedLenses: [{ name: '50 mm', cameraPackageIds: ['camera'] }] } },
    categories: [{ ...(project().categories[0] as Category), department: 'camera' }],
    temporaryGear: [{ id: 't', name: 'From time tracking', isFromTimeTracking: true, items: [] }],
  })
  const copy = projects.duplicateProject(source.id, 'Copy') as Project
  expect(copy.temporaryGear).toEqual([])
  const [category] = copy.categories
  const [camera] = copy.settings?.cameraPackages ?? []
  expect(category?.items[0]?.id).not.toBe('i1')
  expect(camera?.specialSetups?.[0]?.items[0]?.linkedItemId).toBe(category?.items[0]?.id)
  expect(copy.projectRequirements?.lenses?.selectedLenses?.[0]?.cameraPackageIds).toEqual([camera?.id])
  expect(category?.department).toBe('camera')
  expect(copy).toMatchObject({ version: 1, versionHistory: [] })
  expect(copy.slug).not.toBe(source.slug)
})

it('copies a project as one for which no rental house has agreed to anything', () => {
  const items = (['approved', 'requested', 'canceled'] as const).map((status) => ({
    id: status,
    name: status,
    quantity: 1,
    status,
  }))
  const source = projects.createProject({ categories: [{ id: 'c', name: 'Camera', items }] })
  const copy = projects.duplicateProject(source.id, 'Copy')
  expect(copy?.categories[0]?.items.map(({ status }) => status)).toEqual(['needed', 'needed', 'canceled'])
})

it.each([
  ['owner', true],
  ['editor', undefined],
] as const)('calls “own work” in the copy of an %s only what is theirs', (role, ownLabour) => {
  const source = projects.createProject({ crew: [{ id: 'm', name: 'Mira', dayRate: 600, ownLabour: true }] })
  const access = { ownerUid: 'mira', canViewBudget: true, canViewAllContracts: false }
  addRecord(sharedProjects, { id: source.id, role, ...access })
  expect(projects.duplicateProject(source.id, 'Copy')?.crew?.[0]?.ownLabour).toBe(ownLabour)
})

it('leaves the link of a published call sheet to the original, whose paper a copy would replace', () => {
  const published = { url: 'https://sheets/x.pdf', folder: 'me', fileName: 'x', at: '2026-02-18T11:00' }
  const source = projects.createProject({
    name: 'Ufer',
    callSheets: [{ id: 's', title: 'Day 1', published }],
  })
  expect(projects.duplicateProject(source.id, 'Copy')?.callSheets).toEqual([{ id: 's', title: 'Day 1' }])
  expect(projects.findProject(source.id)?.callSheets).toMatchObject([{ published }])
})

it('leaves to the original what was spent and when gear was rented and handed over', () => {
  const source = projects.createProject({
    name: 'Ufer',
    budget: { crew: 7000 },
    billingActuals: { crew: 8000 },
    rental_start_date: '2026-02-01',
    rental_end_date: '2026-02-06',
    providerPickupAppointments: { house: { pickupAt: '2026-01-31T08:30' } },
  })
  const copy = projects.duplicateProject(source.id, 'Next year') as Project
  expect(copy.budget).toEqual({ crew: 7000 })
  for (const field of [
    'billingActuals',
    'rental_start_date',
    'rental_end_date',
    'providerPickupAppointments',
  ] as const)
    expect(copy[field], field).toBeFalsy()
})

it('begins a copy with no take, journey or day away of the first job, and with no task that was due there', () => {
  const day = { start: '2026-12-03', end: '2026-12-03' }
  const dueDate = '2026-12-02'
  const task = { id: 'charge', label: 'Charge batteries' }
  const source = projects.createProject({
    name: 'Messe',
    cameraLogs: [{ id: 'take', date: day.start, roll: 'A001', circled: true }],
    travelDays: [{ id: 'journey', ...day }],
    transportation: [{ id: 'ferry', mode: 'ferry', date: day.start }],
    shootDayBriefs: [
      { id: 'b', date: day.start, locations: [], timeline: [], hotels: [], contacts: [], customInfos: [] },
    ],
    crew: [{ id: 'ida', name: 'Ida', unavailablePeriods: [day] }],
    temporaryCrew: [{ id: 'jon', name: 'Jon', unavailablePeriods: [day] }],
    checklists: { prep: { items: [{ ...task, dueDate }] }, return: { items: [{ ...task, dueDate }] } },
  })
  const copy = projects.duplicateProject(source.id, 'Messe 2') as Project
  expect(JSON.stringify(copy)).not.toContain('2026-12-0')
  expect(copy).toMatchObject({ crew: [{ name: 'Ida' }], transportation: [{ mode: 'ferry' }] })
  expect(copy.checklists).toMatchObject({ prep: { items: [task] }, return: { items: [task] } })
  expect(projects.findProject(source.id)?.cameraLogs).toHaveLength(1)
})

it('keeps a project that ends for everybody with all that was done', () => {
  const rented = { id: 'share', type: 'rental' as const, rentalHouseIds: ['house'] }
  const lens = { id: 'lens', name: '50 mm', quantity: 1, status: 'approved', providerAssignments: [rented] }
  const source = projects.createProject({
    name: 'Nordlicht',
    categories: [{ id: 'c', name: 'Lenses', items: [lens as never] }],
    cameraLogs: [{ id: 'take', date: '2026-12-03', roll: 'A001', circled: true }],
    providerPickupAppointments: { house: { pickupAt: '2026-01-31T08:30' } },
    houseOrders: { house: { steps: [{ id: 's', status: 'picked_up', at: '2026-01-31T09:00' }] } },
    pickupLists: { house: { items: [{ id: 'lens:share', here: 1 }] } },
    returnLists: { rental: { items: [{ id: 'lens:share', condition: 'missing' }], isFinalized: true } },
  })
  const shot = addRecord(shots, { project_id: source.id, shot_status: 'completed' } as never)
  const copy = projects.keepProject(source.id, 'Nordlicht (Copy)') as Project
  const row = copy.categories[0]?.items[0]
  const id = `${row?.id}:share`
  expect(row).toMatchObject({ status: 'approved', providerAssignments: [rented] })
  expect(copy).toMatchObject({
    cameraLogs: [{ roll: 'A001', circled: true }],
    providerPickupAppointments: source.providerPickupAppointments,
    houseOrders: source.houseOrders,
    pickupLists: { house: { items: [{ id, here: 1 }] } },
    returnLists: { rental: { items: [{ id, condition: 'missing' }], isFinalized: true } },
  })
  expect(row?.id, 'no two rows have one id').not.toBe('lens')
  const copied = getRecords(shots).filter(({ project_id }) => project_id === copy.id)
  expect(copied).toMatchObject([{ shot_status: 'completed' }])
  expect(copied[0]?.id).not.toBe(shot.id)
})

it('copies gear and cameras for some days without these days', () => {
  const days = { startDate: '2026-02-02', endDate: '2026-02-03' }
  const source = projects.createProject({
    name: 'Ufer',
    temporaryGear: [
      { id: 'crane', name: 'Crane', notes: '', items: [], dateMode: 'range', ...days },
      {
        id: 'drone',
        name: 'Drone',
        notes: '',
        items: [],
        dateMode: 'specific',
        specificDates: ['2026-02-04'],
      },
    ],
    settings: { temporaryCameraPackages: [{ id: 'b', label: 'B Cam', letterIndex: 1, ...days }] },
  })
  const copy = projects.duplicateProject(source.id, 'Next year') as Project
  expect(copy.temporaryGear).toMatchObject([{ name: 'Crane' }, { name: 'Drone' }])
  expect(JSON.stringify(copy)).not.toContain('2026-02-0')
})

it('leaves insurance and call times as they are when the gear goes back to a version', () => {
  const insuranceSettings = { owned: { enabled: false, ratePercent: 1.5 } }
  projects.createProject({
    ...project(),
    id: 'versions',
    settings: { cameraPackages: [], crewCallTime: '07:00', insuranceSettings },
  })
  const [version] = projects.keepVersion('versions', 'Keep')?.versionHistory ?? []
  projects.backToVersion('versions', version as ProjectVersion, 'Back')
  expect(projects.findProject('versions')?.settings).toMatchObject({
    crewCallTime: '07:00',
    insuranceSettings,
  })
})

/** A colleague keeps a version of the project as they have it, and this person another one before they hear of it. */
function keepBoth(common: Project, ofColleague: Project) {
  const { id } = common
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 1000 })
  const theirs = withKeptVersion(ofColleague)
  vi.useRealTimers()
  projects.openHistory(id)
  projects.keepVersion(id, 'Keep version')
  const mine = projects.findProject(id) as Project
  const { record } = mergeVersions(projectKind, { common, mine, theirs })
  receivedRecords.commit([{ key: 'projects', id, before: mine, after: record }])
  return { theirs, mine, record }
}

it('keeps both versions when somebody takes back their own, which others have kept under the same number', () => {
  const item = (quantity: number) => [
    { id: 'c', name: 'Camera', items: [{ id: 'i', name: 'Body', quantity }] },
  ]
  const common = projects.createProject({ ...project(), id: 'kept', categories: item(1) })
  const { theirs, mine, record } = keepBoth(common, { ...common, categories: item(2) } as Project)
  const versions = () =>
    projects.findProject('kept')?.versionHistory?.map(({ id, snapshot }) => [id, snapshot?.categories])
  const both = versions()
  expect(both).toEqual([
    ['v1', theirs.categories],
    ['v2', common.categories],
  ])
  // "Since v2" has to compare with the second version.
  expect(record).toMatchObject({ baseline: { version: 2, snapshot: { categories: common.categories } } })
  expect(findMovedVersions(mine, record as Project)).toEqual([{ was: 1, now: 2 }])
  projects.undo()
  expect(versions()).toEqual(both)
  expect(projects.findProject('kept')).toMatchObject({ version: 3 })
})

it('leaves others a version that they have kept of the same list under the same number', () => {
  const common = projects.createProject({ ...project(), id: 'same' })
  const { theirs } = keepBoth(common, common)
  expect(projects.undo()).toBeNull()
  const { versionHistory, version, baseline } = projects.findProject('same') as Project
  expect(versionHistory).toEqual(theirs.versionHistory)
  expect([version, baseline?.version]).toEqual([2, 1])
})

it('makes a version that comes after all others, whatever the clock of this device says', () => {
  const ahead = '2099-01-01T00:00:00.000Z'
  const versionHistory = [{ id: 'v1', version: 1, createdAt: ahead }]
  projects.createProject({ ...project(), id: 'clock', version: 2, versionHistory })
  const [, next] = projects.keepVersion('clock', 'Keep')?.versionHistory ?? []
  expect(next?.version).toBe(2)
  expect(String(next?.createdAt) > ahead).toBe(true)
})

it('keeps the versions of two devices whose clocks are behind the last one', () => {
  const versionHistory = [{ id: 'v1', version: 1, createdAt: '2099-01-01T00:00:00.000Z' }]
  const common = projects.createProject({ ...project(), id: 'behind', version: 2, versionHistory })
  const [mine, theirs] = ['Mine', 'Theirs'].map((name) => withKeptVersion({ ...common, name } as Project))
  const { record } = mergeVersions(projectKind, { common, mine, theirs })
  const names = (record as Project).versionHistory?.map(({ snapshot }) => snapshot?.name)
  expect(names).toEqual([undefined, 'Theirs', 'Mine'])
})

it('remembers an item once, under the name typed last', () => {
  const row = { id: '1', name: 'Tape ', quantity: 1 }
  projects.rememberItem(row, { name: 'Consumables' })
  projects.rememberItem({ ...row, name: 'Clamp' })
  projects.rememberItem({ ...row, name: 'TAPE', details: '50 mm' })
  expect(getAppState().history?.items).toMatchObject([
    { name: 'TAPE', details: '50 mm', category: 'Consumables' },
    { name: 'Clamp' },
  ])
})

it('gives rows the device of their name, and makes an own device of what the library lacks', async () => {
  const catalog = { monitors: { 'Cine 7': { id: 'stock-7', name: 'Cine 7', brand: 'SmallHD' } } }
  vi.stubGlobal('fetch', async () => Response.json(catalog))
  vi.spyOn(console, 'info').mockReturnValue()
  await loadDeviceCatalog()
  const names = ['cine 7', 'Eigenbau Slider', 'Eigenbau Slider ']
  const items = names.map((name, index) => ({ id: `row-${index}`, name, quantity: 1 }))
  const category = { id: 'rigging', name: 'Rigging', items }
  const { id } = projects.createProject({ categories: [category] })
  for (const item of items) projects.rememberItem(item, category, projectHolder(id))
  const links = () => projects.findProject(id)?.categories[0]?.items.map((item) => item.deviceLibraryItemId)
  await vi.waitFor(() => expect(links()).not.toContain(undefined))
  const [device, ...others] = getAppState().deviceLibrary.items
  expect(device).toMatchObject({ name: 'Eigenbau Slider', isCustom: true, source: 'rigsheet-auto' })
  expect(others).toEqual([])
  expect(links()).toEqual(['stock-7', device?.id, device?.id])
})

it('takes back the call sheet that a colleague has written for a day since it was moved', () => {
  const onDay = (day: string) => ({
    prepPeriods: [],
    returnDays: [],
    shootingPeriods: [{ id: 's', start: day, end: day }],
  })
  const monday = '2026-03-02'
  const tuesday = '2026-03-03'
  projects.createProject({ ...project(), id: 'p9', shootSchedule: onDay(monday) })
  projects.openHistory('p9')
  projects.updateProject('p9', (current) => ({ ...current, shootSchedule: onDay(tuesday) }))
  const callSheets = [{ id: 'sheet', date: tuesday }]
  projects.updateProject('p9', (current) => ({ ...current, callSheets }), { received: true })
  projects.undo()
  expect(projects.findProject('p9')).toMatchObject({
    shootSchedule: { shootingPeriods: [{ start: monday }] },
    callSheets: [{ date: monday }],
  })
  projects.redo()
  expect(projects.findProject('p9')?.callSheets).toMatchObject([{ date: tuesday }])
})
