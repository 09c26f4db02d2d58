import { expect, it, vi } from 'vitest'
import { recordIn } from '@/data/changes'
import type { CollabServer } from '@/data/collab'
import { addCameraPackage, mapSuppliers, movePackageBetweenViews, updateCameraPackage } from '@/data/projects'
import { projects } from '@/data/records/projects'
import type { SharedProject } from '@/data/records/sharedProjects'
import type { SyncQuestion } from '@/data/records/syncMarks'
import { STORAGE_VERSION } from '@/data/schema'
import { toOpenQuestion } from '@/data/sync/conflicts/openQuestions'
import { computeHash } from '@/data/sync/rows/computeHash'
import { serverRoom } from '@/data/sync/serverRoom'
import { createDice, randomEdit } from '@/data/sync/testing/randomEdits'
import { isEqual } from '@/shared/utils/difference'
import type { Category, GearItem, Project } from '@/types'
import { projectParts } from './projectParts'
import { InMemoryCollabServer } from './testing/InMemoryCollabServer'
import { SimulatedMember } from './testing/SimulatedMember'

const project = (fields: Partial<Project> = {}) =>
  projects.read?.({ id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [], ...fields }) as Project

async function share(fields: Partial<Project>, ...members: ['editor' | 'viewer', boolean?][]) {
  const server = new InMemoryCollabServer()
  const owner = new SimulatedMember('owner', server.as('owner'))
  owner.commit([{ key: 'projects', id: 'p', after: project(fields) }])
  await owner.driver.share('p')
  const people = members.map(([role, canViewBudget], index) => {
    server.join('p', `m${index}`, role, canViewBudget)
    return new SimulatedMember(`m${index}`, server.as(`m${index}`))
  })
  for (const person of people) await person.driver.refresh()
  return { server, owner, people }
}

const edit = (member: SimulatedMember, fields: Partial<Project>) => {
  const before = member.read('p') as Project
  member.commit([{ key: 'projects', id: 'p', before, after: { ...before, ...fields } }])
}

it('shares a project without what belongs to one person, and money only with those who may see it', async () => {
  const crew = [{ id: 'c1', name: 'Ida', dayRate: 450 }]
  const item = { id: 'i1', name: 'Lens', quantity: 1, _gearSetId: 'own', _gearSetPricePerDay: 731 }
  const money = {
    budget: { crew: 900 },
    crew,
    categories: [{ id: 'lenses', name: 'Lenses', items: [item] }],
    productionHub: { shootLocations: [{ id: 'slipway', name: 'Slipway', locationFee: '842 EUR' }] },
  }
  const { owner, people } = await share(
    { ...money, folderId: 'f1', client: 'Fjordlys' },
    ['editor'],
    ['editor', true],
  )
  const [editor, producer] = people as [SimulatedMember, SimulatedMember]
  expect(editor.read('p')).toMatchObject({ client: 'Fjordlys', ownerUid: 'owner', crew: [{ name: 'Ida' }] })
  expect(JSON.stringify(editor.read('p'))).not.toMatch(/450|900|731|842|f1/)
  expect(editor.read('p')?.productionHub?.shootLocations).toEqual([{ id: 'slipway', name: 'Slipway' }])
  expect(producer.read('p')).toMatchObject(money)
  expect(producer.kept).toEqual([])

  edit(editor, { crew: [...(editor.read('p')?.crew ?? []), { id: 'c2', name: 'Bo' }] })
  await editor.driver.synchronize('p')
  edit(producer, { crew: [{ id: 'c1', name: 'Ida', dayRate: 500 }] })
  await producer.driver.synchronize('p')
  await owner.driver.synchronize('p')
  expect(owner.read('p')).toMatchObject({
    folderId: 'f1',
    crew: [
      { id: 'c1', dayRate: 500 },
      { id: 'c2', name: 'Bo' },
    ],
  })
})

it('lets those who see the budget know what gear costs that somebody adds who does not', async () => {
  const { owner, people } = await share({ budget: { crew: 900 } }, ['editor'], ['editor'])
  const [editor, third] = people as [SimulatedMember, SimulatedMember]
  const own = { id: 'zoom', name: 'Zoom', quantity: 1, _gearSetId: 'kit', _gearSetPricePerDay: 731 }
  edit(editor, { categories: [{ id: 'lenses', name: 'Lenses', items: [own] }] })
  for (const { driver } of [editor, owner, third, editor]) await driver.refresh()
  for (const person of [owner, editor])
    expect(person.read('p')?.categories[0]?.items[0]).toMatchObject({ _gearSetPricePerDay: 731 })
  expect(third.read('p')?.categories[0]?.items[0]).not.toHaveProperty('_gearSetPricePerDay')
})

it('keeps what was agreed with suppliers from who sees no budget, and keeps it whatever such a person edits', async () => {
  const row = (id: string, customRate: number) => ({
    id,
    name: id,
    quantity: 1,
    _gearSetId: 'shared:ida:kit',
    _fromOwnedGear: false,
    _gearSetPricePerDay: customRate,
    providerAssignments: [
      { id: `${id}/house`, type: 'rental', rentalHouseIds: ['h'], customRate },
      { id: `${id}/crew`, type: 'shared_connected_crew', _sharedFromUserId: 'ida', customRate },
    ],
  })
  const zoom = row('zoom', 731)
  const dolly = row('dolly', 842)
  const category = (id: string, ...items: GearItem[]) => ({ id, name: id, items })
  const categories = [category('lenses', zoom, dolly), category('grip')]
  const version = { version: 1, createdAt: '', snapshot: { categories } }
  const { server, owner, people } = await share(
    { categories, baseline: version, versionHistory: [{ id: 'v1', ...version }] },
    ['editor'],
    ['editor', true],
  )
  const [editor, producer] = people as [SimulatedMember, SimulatedMember]
  const sent = [server.projects.get('p')?.parts.get('project')?.data, ...server.versions.values()]
  expect(JSON.stringify([sent, editor.read('p')])).not.toMatch(/731|842/)

  const [first] = editor.read('p')?.categories[0]?.items ?? []
  const edits = [
    [category('lenses'), category('grip', { ...(first as GearItem), quantity: 2 })], // one moves, one goes
    editor.read('p')?.categories as Category[],
  ]
  for (const next of edits) {
    edit(editor, { categories: next })
    for (const { driver } of [editor, owner, producer]) await driver.synchronize('p')
    const stands = next.map(({ id, items }) => ({
      id,
      items: items.map((item) => ({
        quantity: item.quantity,
        providerAssignments: (item.id === 'zoom' ? zoom : dolly).providerAssignments,
      })),
    }))
    for (const person of [owner, producer]) expect(person.read('p')?.categories).toMatchObject(stands)
  }

  // Versions that somebody exported while they saw the budget name prices too.
  edit(producer, { baseline: version, versionHistory: [{ id: 'v1', ...version }] })
  await producer.driver.synchronize('p')
  server.join('p', 'm1', 'editor')
  await producer.driver.refresh()
  expect(JSON.stringify(producer.read('p'))).not.toMatch(/731|842/)
})

it('adds up what was agreed for gear whose cameras somebody brings together again who sees no budget', async () => {
  const house = { id: 'h', type: 'rental', quantity: 2, rentalHouseIds: ['house'], customRate: 100 }
  const cameras = ['X', 'Y'].reduce((current, packageId) => {
    const added = addCameraPackage(current, { fields: { id: packageId } })
    const update = (entry: object) => ({ ...entry, id: packageId, camera: packageId, monitor: 'Screen' })
    return updateCameraPackage({ project: added.project, packageId, update })
  }, project())
  const categories = cameras.categories.map((category) => ({
    ...category,
    items: category.items.map((item) =>
      item.name === 'Screen' ? { ...item, providerAssignments: [house] } : item,
    ),
  }))
  const { server, owner, people } = await share({ ...cameras, categories }, ['editor'], ['editor'])
  const [editor, producer] = people as [SimulatedMember, SimulatedMember]
  const move = async (person: SimulatedMember, direction: string) => {
    edit(person, movePackageBetweenViews({ project: person.read('p') as Project, packageId: 'Y', direction }))
    await person.driver.synchronize('p')
  }
  const rates = (person: SimulatedMember) => {
    const { categories: always = [], temporaryGear = [] } = person.read('p') ?? {}
    const items = [...always, ...temporaryGear].flatMap((category) => category.items)
    return items.flatMap(({ providerAssignments = [] }) =>
      providerAssignments.map(({ quantity, customRate }) => [quantity, customRate]),
    )
  }
  await move(owner, 'toTemporary')
  expect(rates(owner)).toEqual([1, 1].map((quantity) => [quantity, 50]))
  await editor.driver.refresh()
  await move(editor, 'toPermanent')
  expect(rates(editor)).toEqual([[2, undefined]])

  // One of them has never had the second row, the other one is away for now.
  server.join('p', 'm1', 'editor', true)
  for (const { driver } of [producer, owner, producer, owner]) await driver.refresh()
  for (const person of [producer, owner]) expect(rates(person)).toEqual([[2, 100]])

  // Its sum on another device is no price that somebody has typed there.
  await move(owner, 'toTemporary')
  await producer.driver.refresh()
  const joined = movePackageBetweenViews({
    project: owner.read('p') as Project,
    packageId: 'Y',
    direction: 'toPermanent',
  })
  edit(owner, {
    ...joined,
    categories: mapSuppliers(joined.categories, (entry) => ({ ...entry, customRate: 120 })),
  })
  await owner.driver.synchronize('p')
  await producer.driver.refresh()
  expect([producer.kept, rates(producer)]).toEqual([[], [[2, 120]]])

  // What the second row had before it was joined must not come back with it.
  await editor.driver.refresh()
  await move(editor, 'toTemporary')
  for (const { driver } of [owner, producer]) await driver.refresh()
  for (const person of [producer, owner]) {
    expect(rates(person)).toEqual([
      [1, 120],
      [1, undefined],
    ])
  }
})

it('keeps what insurance costs from who sees no budget, and asks where two who see it changed it', async () => {
  const insured = (ratePercent?: number, estimatedValue?: number, isOwned = true) => ({
    settings: {
      insuranceSettings: {
        owned: { enabled: isOwned, ratePercent },
        rental: { enabled: true, estimatedValue },
        subrental: { enabled: true },
      },
    },
  })
  const insuranceOf = (person: SimulatedMember) => ({
    settings: { insuranceSettings: person.read('p')?.settings?.insuranceSettings },
  })
  const { server, owner, people } = await share(insured(1.5, 9000), ['editor'], ['editor', true])
  const [editor, producer] = people as [SimulatedMember, SimulatedMember]
  expect(insuranceOf(editor)).toEqual(insured())
  expect(JSON.stringify([editor.read('p'), server.projects.get('p')?.parts.get('project')])).not.toMatch(
    /1\.5|9000/,
  )
  edit(editor, insured(undefined, undefined, false))
  for (const { driver } of [editor, owner, producer]) await driver.synchronize('p')
  for (const person of [owner, producer]) expect(insuranceOf(person)).toEqual(insured(1.5, 9000, false))

  edit(owner, insured(2, 9000, false))
  edit(producer, insured(3, undefined, false))
  for (const { driver } of [owner, producer, owner]) await driver.synchronize('p')
  for (const person of [owner, producer]) expect(insuranceOf(person)).toEqual(insured(2, undefined, false))
  const questions = producer.memory.longLists.syncQuestions?.flat() as SyncQuestion[]
  expect(questions.map((question) => toOpenQuestion(producer.read('p'), question))).toMatchObject([
    { local: 3, remote: 2, inUse: 'remote' },
  ])

  server.join('p', 'm0', 'editor', true)
  server.join('p', 'm1', 'editor')
  for (const { driver } of people) await driver.refresh()
  expect(insuranceOf(editor)).toEqual(insured(2, undefined, false))
  expect(insuranceOf(producer)).toEqual(insured(undefined, undefined, false))
})

it('takes prices back that all members received earlier, and leaves them what they agreed on themselves', async () => {
  const lens = (id: string, type: string, customRate?: number): GearItem => ({
    id,
    name: id,
    quantity: 1,
    providerAssignments: [{ id: `${id}/supplier`, type, ...(customRate && { customRate }) }],
  })
  const listOf = (...rates: [crew?: number, own?: number, house?: number]) => {
    const [crew, own, house] = rates
    const connection = 'shared_connected_crew'
    const items = [lens('a', connection, crew), lens('b', connection, own), lens('c', 'rental', house)]
    return [{ id: 'lenses', name: 'Lenses', items }]
  }
  const { server, owner, people } = await share({ categories: listOf(731, undefined, 732) }, ['editor'])
  const [editor] = people as [SimulatedMember]
  const stored = server.projects.get('p')?.parts.get('project')
  const old = { ...stored?.data, categories: listOf(731) }
  Object.assign(stored ?? {}, { version: (stored?.version ?? 0) + 1, changes: [], data: old })
  await editor.driver.synchronize('p')
  edit(editor, { categories: listOf(731, 90, 732) })

  edit(owner, { notes: 'new' })
  for (const { driver } of [owner, editor]) await driver.synchronize('p')
  expect(editor.read('p')).toMatchObject({ notes: 'new' })
  expect(editor.read('p')?.categories).toEqual(listOf(undefined, 90))
  expect(owner.read('p')?.categories).toEqual(listOf(731, undefined, 732))
})

it('asks where both changed a value, and takes the budget from whoever may no longer see it', async () => {
  const { server, owner, people } = await share({ notes: 'a', budget: { crew: 1 } }, ['editor', true])
  const [editor] = people as [SimulatedMember]
  edit(owner, { notes: 'b' })
  edit(editor, { notes: 'c', location: 'Oslo' })
  await owner.driver.synchronize('p')
  await editor.driver.synchronize('p')
  expect(editor.read('p')).toMatchObject({ notes: 'b', location: 'Oslo' })
  expect(editor.memory.longLists.syncQuestions?.flat()).toMatchObject([
    { path: ['notes'], mine: 'c', theirs: 'b' },
  ])
  server.join('p', 'm0', 'viewer')
  edit(editor, { notes: 'too late' })
  await editor.driver.refresh()
  expect(editor.read('p')?.budget).toBeUndefined()
  expect(editor.read('p')?.notes).toBe('b')
  expect(JSON.stringify(editor.kept)).toContain('too late')
})

it.each([
  ['the right to it', true],
  ['the project', false],
])(
  'keeps rates that somebody types between %s and the budget, also when the page goes meanwhile',
  async (_, isMember) => {
    const rates = (...dayRates: (number | undefined)[]) =>
      dayRates.map((dayRate, index) => ({ id: `c${index}`, name: 'Ida', ...(dayRate && { dayRate }) }))
    const { server, owner } = await share({
      crew: rates(450, 460, undefined, undefined),
      budget: { crew: 1 },
    })
    let steps = Number.POSITIVE_INFINITY
    let isTyping = false
    const editor = new SimulatedMember('m', server.as('m'), () => {
      if (isTyping && editor.read('p') && editor.seesBudget('p')) {
        isTyping = false
        edit(editor, { crew: rates(undefined, 500, 300, editor.read('p')?.crew?.[3]?.dayRate) })
        editor.save()
        steps = 1
      }
      if (--steps < 0) throw new Error('the page is gone')
    })
    server.join('p', 'm', 'editor', !isMember)
    if (isMember) {
      await editor.driver.refresh()
      edit(editor, { crew: rates(undefined, undefined, undefined, 90) }) // by an earlier version, which offered it
      server.join('p', 'm', 'editor', true)
    }
    isTyping = true
    await editor.driver.refresh()
    expect(isTyping).toBe(false)
    steps = Number.POSITIVE_INFINITY
    editor.restart()
    for (const { driver } of [editor, owner]) await driver.refresh()
    for (const person of [editor, owner])
      expect(person.read('p')).toMatchObject({ crew: rates(450, 460, 300, undefined), budget: { crew: 1 } })
    expect(editor.read('p')?.crew?.[3]).not.toHaveProperty('dayRate')
    expect(editor.memory.longLists.syncQuestions?.flat()).toMatchObject([
      { path: ['c1', 'dayRate'], mine: 500, theirs: 460 },
    ])
    expect(JSON.stringify(editor.kept).includes('90')).toBe(isMember)
  },
)

it('says who wrote a figure of a budget that nobody had begun before', async () => {
  const { owner, people } = await share({}, ['editor', true])
  const [editor] = people as [SimulatedMember]
  edit(editor, { budget: { hotel: 950 } })
  edit(owner, { budget: { hotel: 900 } })
  for (const { driver } of [owner, editor]) await driver.synchronize('p')
  expect(editor.memory.longLists.syncQuestions?.flat()).toMatchObject([{ theirs: 900, writtenBy: 'owner' }])
})

it('goes on asking while others change the value, until the asked person does', async () => {
  const { owner, people } = await share({ notes: 'a' }, ['editor'], ['editor'])
  const [editor, third] = people as [SimulatedMember, SimulatedMember]
  const write = async (member: SimulatedMember, notes: string) => {
    await member.driver.synchronize('p')
    edit(member, { notes })
    await member.driver.synchronize('p')
    await editor.driver.synchronize('p')
  }
  const asked = () =>
    editor.memory.longLists.syncQuestions
      ?.flat()
      .flatMap((question) => toOpenQuestion(editor.read('p'), question as SyncQuestion) ?? [])
  edit(editor, { notes: 'mine' })
  await write(owner, 'b')
  expect(asked()).toMatchObject([{ remote: 'b', writtenBy: 'owner' }])
  await write(third, 'c')
  expect(asked()).toMatchObject([{ local: 'mine', remote: 'c', inUse: 'remote', writtenBy: undefined }])
  await write(editor, 'decided')
  await write(third, 'd')
  expect(asked()).toEqual([])
})

it('keeps all edits when sharing ends while a device of the owner is away, whatever its last step is', async () => {
  for (let left = 0, hasEnded = false; !hasEnded; left++) {
    const { server, owner, people } = await share({ notes: 'a' }, ['editor'])
    const [editor] = people as [SimulatedMember]
    let steps = Number.POSITIVE_INFINITY
    const tablet = new SimulatedMember('owner', server.as('owner'), () => {
      if (--steps < 0) throw new Error('the page is gone')
    })
    await tablet.driver.refresh()
    edit(tablet, { client: 'Fjordlys' })
    tablet.save()
    edit(editor, { notes: 'b' })
    await editor.driver.synchronize('p')
    await owner.driver.stopSharing('p')
    expect(owner.read('p')).toMatchObject({ notes: 'b' })

    steps = left
    await tablet.driver.refresh()
    hasEnded = steps >= 0
    steps = Number.POSITIVE_INFINITY
    tablet.restart()
    // By then the owner's record may come from other devices.
    if (!tablet.isShared('p')) expect(tablet.common).toMatchObject({ notes: 'b' })
    await tablet.driver.refresh()
    expect(tablet.read('p')).toMatchObject({ notes: 'b', client: 'Fjordlys' })
    expect(tablet.common).not.toHaveProperty('client')

    await tablet.driver.share('p')
    await editor.driver.refresh()
    expect(server.projects.get('p')?.parts.get('project')?.data).toMatchObject({ client: 'Fjordlys' })
  }
})

it.each([
  [true, 'keeps a project with edits that its owner had not seen when they deleted it'],
  [false, 'deletes a project for everybody where its owner knew all of it'],
])('%s: %s', async (isEdited) => {
  const { server, owner, people } = await share({ notes: 'a', budget: { crew: 1 } }, ['editor'])
  const [editor] = people as [SimulatedMember]
  const laptop = new SimulatedMember('owner', server.as('owner'))
  await laptop.driver.refresh()
  if (isEdited) {
    edit(editor, { notes: 'two cables' })
    await editor.driver.synchronize('p')
  }
  laptop.commit([{ key: 'projects', id: 'p', before: laptop.read('p') }])
  laptop.driver.onEdit('p')
  for (const { driver } of [laptop, owner, editor]) await driver.refresh()
  const expected = isEdited ? { notes: 'two cables' } : undefined
  expect(laptop.read('p')).toEqual(expected && expect.objectContaining({ ...expected, budget: { crew: 1 } }))
  expect(editor.read('p')).toEqual(expected && expect.objectContaining(expected))
})

it('takes neither an empty price for an edit while sharing ends, nor a move to another place', async () => {
  const unpriced = {
    settings: { insuranceSettings: { owned: { enabled: true, ratePercent: null, estimatedValue: null } } },
    projectRequirements: { vehicles: [{ id: 'van', dailyRate: null }] },
    crew: [{ id: 'c1', name: 'Ida', dayRate: null }],
  }
  const { server, owner } = await share(unpriced as object, ['editor'])
  let isMoving = false
  const tablet = new SimulatedMember('owner', server.as('owner'), () => {
    if (isMoving) edit(tablet, { deletedAt: '2026-12-24T12:07:24Z' })
    isMoving = false
  })
  tablet.ownVersion = { data: project(unpriced as object), schemaVersion: STORAGE_VERSION, rev: 1 }
  tablet.commit([{ key: 'projects', id: 'p', after: project(unpriced as object) }])
  await tablet.driver.refresh()
  await owner.driver.stopSharing('p')
  isMoving = true
  await tablet.driver.refresh()
  expect(tablet.common).toEqual(tablet.read('p'))
})

it('gives a server that was put back to an older copy what it lacks', async () => {
  const { server, owner, people } = await share({ notes: 'a' }, ['editor'], ['editor'])
  const [editor, third] = people as [SimulatedMember, SimulatedMember]
  const goBack = server.copy()
  edit(owner, { notes: 'b' })
  for (const member of [owner, editor]) await member.driver.synchronize('p')
  goBack()
  edit(third, { client: 'Fjordlys' }) // gets the number that the notes had
  for (const member of [third, owner, editor, third]) await member.driver.synchronize('p')
  for (const member of [owner, editor, third])
    expect(member.read('p')).toMatchObject({ notes: 'b', client: 'Fjordlys' })
})

it.each(['the project', 'who plans it'])(
  'keeps the work of a member whose server was put back to a copy without %s, until they are invited anew',
  async (lost) => {
    const server = new InMemoryCollabServer()
    let goBack = server.copy()
    const owner = new SimulatedMember('owner', server.as('owner'))
    owner.commit([{ key: 'projects', id: 'p', after: project({ notes: 'a' }) }])
    await owner.driver.share('p')
    if (lost === 'who plans it') goBack = server.copy()
    const editor = new SimulatedMember('editor', server.as('editor'))
    server.join('p', 'editor', 'editor')
    await editor.driver.refresh()
    edit(editor, { notes: 'b' })
    await editor.driver.synchronize('p')

    goBack()
    await editor.driver.refresh()
    edit(editor, { client: 'Fjordlys' })
    await editor.driver.synchronize('p')
    expect(editor.unsent).toBe(1)
    editor.save()
    editor.restart()
    for (const { driver } of [editor, owner]) await driver.refresh()
    expect(editor.read('p')).toMatchObject({ notes: 'b', client: 'Fjordlys' })

    if (lost === 'the project') await owner.driver.share('p')
    server.join('p', 'editor', 'editor')
    for (const { driver } of [editor, owner]) await driver.refresh()
    for (const { read } of [editor, owner])
      expect(read('p')).toMatchObject({ notes: 'b', client: 'Fjordlys' })
    expect(editor.unsent).toBe(0)

    server.projects.get('p')?.members.delete('editor')
    await editor.driver.refresh()
    expect(editor.read('p')).toBeUndefined()
  },
)

it('lets go of a project that a restored server has lost once its owner deletes it there', async () => {
  const server = new InMemoryCollabServer()
  const goBack = server.copy()
  const owner = new SimulatedMember('owner', server.as('owner'))
  owner.commit([{ key: 'projects', id: 'p', after: project({ notes: 'a' }) }])
  await owner.driver.share('p')
  const editor = new SimulatedMember('editor', server.as('editor'))
  server.join('p', 'editor', 'editor')
  await editor.driver.refresh()
  goBack()
  for (const { driver } of [editor, owner]) await driver.refresh()
  await owner.driver.share('p')
  await editor.driver.refresh()
  expect(editor.read('p')).toMatchObject({ notes: 'a' })

  server.projects.delete('p')
  await editor.driver.refresh()
  expect(editor.read('p')).toBeUndefined()
})

it('asks only for projects that have changed, also under the same number', async () => {
  const { server, owner, people } = await share(
    { notes: 'a', budget: { crew: 1 } },
    ['editor'],
    ['editor', true],
  )
  const [editor, third] = people as [SimulatedMember, SimulatedMember]
  const goBack = server.copy()
  edit(owner, { notes: 'b' })
  for (const member of [owner, editor, third]) await member.driver.refresh()
  const asked = vi.spyOn(third.server, 'getProjectSnapshot')
  third.restart()
  await third.driver.refresh()
  expect(asked).not.toHaveBeenCalled()

  goBack()
  edit(editor, { client: 'Fjordlys' })
  for (const member of [editor, third]) await member.driver.refresh()
  expect(asked).toHaveBeenCalled()
  expect(third.read('p')).toMatchObject({ client: 'Fjordlys' })
})

it('brings a project back whose removal the page did not live to finish', async () => {
  const { people } = await share({ notes: 'a', budget: { crew: 1 } }, ['editor', true])
  const [editor] = people as [SimulatedMember]
  const before = editor.read('p')
  editor.remove('p')
  editor.save()
  editor.restart()
  await editor.driver.refresh()
  expect(editor.read('p')).toEqual(before)
})

it.each([0, 1])(
  'takes nothing back that others did when a device starts from an older backup: %i',
  async (index) => {
    const { owner, people } = await share({ notes: 'a' }, ['editor'], ['editor'])
    const [editor, third] = people as [SimulatedMember, SimulatedMember]
    const late = [owner, third][index] as SimulatedMember
    const backup = late.read('p')
    edit(editor, { notes: 'b' })
    for (const { driver } of [editor, late]) await driver.synchronize('p')
    late.remove('p')
    late.commit([{ key: 'projects', id: 'p', after: backup }])
    late.save()
    late.restart()
    for (const { driver } of [late, editor]) await driver.refresh()
    expect([late, editor].map(({ read }) => read('p')?.notes)).toEqual(['b', 'b'])
    // What the backup had is kept as a version of the project, and not as one more project.
    expect(late.kept).toMatchObject([{ entityId: 'p' }])
  },
)

it('says that the server is full while it refuses a project, and hears of the budget of others all the same', async () => {
  const server = new InMemoryCollabServer()
  const answers = server.as('owner')
  let isFull = false
  const updateSnapshot: CollabServer['updateSnapshot'] = async (...input) => {
    if (isFull) throw Object.assign(new Error('server_full'), { code: 'server_full' })
    return answers.updateSnapshot(...input)
  }
  const owner = new SimulatedMember('owner', { ...answers, updateSnapshot })
  for (const id of ['p', 'q']) {
    owner.commit([{ key: 'projects', id, after: project({ id }) }])
    await owner.driver.share(id)
  }
  server.join('p', 'producer', 'editor', true)
  const producer = new SimulatedMember('producer', server.as('producer'))
  await producer.driver.refresh()
  edit(producer, { budget: { crew: 900 } })
  await producer.driver.synchronize('p')
  edit(owner, { notes: 'a' })
  isFull = true
  await expect(owner.driver.synchronize('p')).rejects.toThrow('server_full')
  expect(owner.read('p')).toMatchObject({ notes: 'a', budget: { crew: 900 } })
  await owner.driver.synchronize('q') // has nothing to send, so it proves nothing
  expect(serverRoom.getState().isFull).toBe(true)
  isFull = false
  await owner.driver.synchronize('p')
  expect(serverRoom.getState().isFull).toBe(false)
})

it('deletes a project for good also while its news are on their way', async () => {
  const server = new InMemoryCollabServer()
  const answers = server.as('owner')
  let isLooking = false
  const getProjectSnapshot: CollabServer['getProjectSnapshot'] = async (...question) => {
    if (isLooking && owner.read('p')) {
      owner.commit([{ key: 'projects', id: 'p', before: owner.read('p') }])
      owner.driver.onEdit('p')
    }
    return answers.getProjectSnapshot(...question)
  }
  const owner = new SimulatedMember('owner', { ...answers, getProjectSnapshot })
  owner.commit([{ key: 'projects', id: 'p', after: project({ budget: { crew: 1 } }) }])
  await owner.driver.share('p')
  isLooking = true
  await owner.driver.synchronize('p')
  await owner.driver.synchronize('p')
  expect(server.projects.has('p')).toBe(false)
})

it('leaves whoever is removed what they edited offline, and nothing where nothing waits', async () => {
  const { server, owner, people } = await share({ notes: 'a' }, ['editor'], ['editor'])
  const [editor, third] = people as [SimulatedMember, SimulatedMember]
  edit(editor, { notes: 'two cables' })
  for (const { uid } of people) server.projects.get('p')?.members.delete(uid)
  for (const { driver } of [...people, owner]) await driver.refresh()
  expect([editor, third].map(({ read }) => read('p'))).toEqual([undefined, undefined])
  expect(editor.kept).toMatchObject([{ notes: 'two cables' }])
  expect(third.kept).toEqual([])
})

it('sends what somebody edited offline after an update, where others went on with a newer version meanwhile', async () => {
  const { server, owner } = await share({ notes: 'a' })
  server.join('p', 'late', 'editor')
  const answers = server.as('late')
  let isNewer = false
  const getProjectSnapshot: CollabServer['getProjectSnapshot'] = async (...question) => {
    const snapshot = await answers.getProjectSnapshot(...question)
    return snapshot && isNewer ? { ...snapshot, schemaVersion: STORAGE_VERSION + 1 } : snapshot
  }
  const late = new SimulatedMember('late', { ...answers, getProjectSnapshot })
  await late.driver.refresh()
  edit(late, { notes: 'two cables' })
  isNewer = true
  for (const client of ['Fjordlys', 'Hallig Film']) {
    edit(owner, { client })
    for (const { driver } of [owner, late]) await driver.synchronize('p')
    expect(late.read('p')).toMatchObject({ notes: 'two cables', client })
  }
  expect([owner.read('p')?.notes, late.unsent]).toEqual(['a', 1])

  isNewer = false
  const before = recordIn(late.memory, 'sharedProjects', 'p') as SharedProject
  late.commit([
    { key: 'sharedProjects', id: 'p', before, after: { ...before, schemaVersion: STORAGE_VERSION } },
  ])
  for (const { driver } of [late, owner]) await driver.refresh()
  expect([owner.read('p')?.notes, late.unsent]).toEqual(['two cables', 0])
})

it('keeps what somebody edited offline who may only read by now in one copy of their own, and says so', async () => {
  const crew = [{ id: 'c1', name: 'Ida' }]
  const { server, owner, people } = await share({ notes: 'a', crew }, ['editor', true], ['editor', true])
  const [editor, third] = people as [SimulatedMember, SimulatedMember]
  edit(editor, { notes: 'two cables', budget: { crew: 9 } })
  edit(owner, { notes: 'b' })
  await owner.driver.synchronize('p')
  for (const { uid } of people) server.join('p', uid, 'viewer', true)
  // What the others did comes in before the server has said who may edit.
  const { listProjects } = editor.server
  editor.server.listProjects = () => new Promise((resolve) => setTimeout(() => resolve(listProjects())))
  const turns = [editor.driver.refresh(), editor.driver.refresh()]
  editor.driver.onNews('p')
  await Promise.all(turns)
  for (const { driver } of [...people, owner]) await driver.refresh()
  for (const { read } of [editor, third, owner]) {
    expect(read('p')).toMatchObject({ notes: 'b' })
    expect(read('p')?.budget).toBeUndefined()
  }
  expect(editor.kept).toMatchObject([{ notes: 'two cables', budget: { crew: 9 } }])
  expect(editor.told).toEqual(['copy of p'])
  expect([third.kept, third.told]).toEqual([[], []])
})

it('keeps amounts that somebody planned offline who no longer sees the budget, and says so', async () => {
  const { server, people } = await share({ budget: { crew: 1 } }, ['editor', true], ['editor', true])
  const [editor, third] = people as [SimulatedMember, SimulatedMember]
  edit(editor, { notes: 'two cables', budget: { crew: 9 } })
  edit(third, { location: 'Oslo' })
  for (const { uid } of people) server.join('p', uid, 'editor', false)
  await Promise.all([editor.driver.refresh(), editor.driver.refresh()])
  for (const { driver } of [third, editor]) await driver.refresh()
  expect(editor.kept).toMatchObject([{ budget: { crew: 9 } }])
  expect(editor.told).toEqual(['copy of p'])
  expect([third.kept, third.told]).toEqual([[], []])
  for (const { read } of people) {
    expect(read('p')).toMatchObject({ notes: 'two cables', location: 'Oslo' })
    expect(read('p')?.budget).toBeUndefined()
  }
})

it('counts what was edited offline as unsent until the server has it, also after a new start', async () => {
  let isOffline = false
  const server = new InMemoryCollabServer()
  const owner = new SimulatedMember(
    'owner',
    new Proxy(server.as('owner'), {
      get:
        (target, name: keyof CollabServer) =>
        async (...input: never[]) => {
          if (isOffline) throw new TypeError('offline')
          return (target[name] as (...given: never[]) => unknown)(...input)
        },
    }),
  )
  owner.commit([{ key: 'projects', id: 'p', after: project() }])
  await owner.driver.share('p')
  isOffline = true
  edit(owner, { notes: 'two cables' })
  owner.driver.onEdit('p')
  await owner.driver.synchronize('p', false).catch(() => {})
  expect(owner.unsent).toBe(1)

  owner.restart()
  await owner.driver.refresh()
  expect(owner.unsent).toBe(1)
  isOffline = false
  await owner.driver.refresh()
  expect(owner.unsent).toBe(0)
})

it.each(Array.from({ length: Number(import.meta.env.VITE_SEEDS ?? 12) }, (_, index) => index + 1))(
  'has all copies equal in the end, and loses no row: seed %i',
  async (seed) => {
    const roll = createDice(seed)
    const server = new InMemoryCollabServer()
    let isCalm = false
    const happens = (oneIn: number) => !isCalm && roll(oneIn) === 0
    const unreliable = (uid: string) =>
      new Proxy(server.as(uid), {
        get:
          (target, name: keyof CollabServer) =>
          async (...input: never[]) => {
            if (happens(8)) throw new TypeError('offline')
            const answer = await (target[name] as (...given: never[]) => unknown)(...input)
            if (happens(8)) throw new TypeError('the answer is lost')
            return answer
          },
      })
    const people = ['owner', 'owner', 'm1', 'm1', 'm2'].map(
      (uid) =>
        new SimulatedMember(uid, unreliable(uid), () => {
          if (happens(30)) throw new Error('the page is gone')
        }),
    )
    const [owner, tablet] = people as [SimulatedMember, SimulatedMember]
    const removed = new Set<string>()
    const written = new Map<string, SimulatedMember>()
    let texts = 0
    const textsIn = (value: unknown) => new Set(JSON.stringify(value ?? null).match(/\bx\d+\b/g))

    // Both devices of the owner have the project from before, and edit it also until they hear that it is shared.
    server.ownRevs.set('p', 1)
    for (const device of [owner, tablet])
      device.ownVersion = { data: project(), schemaVersion: STORAGE_VERSION, rev: 1 }
    tablet.commit([{ key: 'projects', id: 'p', after: project() }])
    while (!server.projects.has('p')) {
      if (!owner.read('p')) owner.commit([{ key: 'projects', id: 'p', after: project() }])
      await owner.driver.share('p').catch(() => {})
    }
    server.join('p', 'm1', 'editor')
    server.join('p', 'm2', 'editor')

    let goBack = server.copy()

    for (let step = 0; step < 80; step++) {
      if (roll(30) === 0) goBack = server.copy()
      else if (roll(80) === 0) goBack()
      const person = people[roll(people.length)] as SimulatedMember
      const mine = person.read('p')
      const what = roll(12)
      const role = server.projects.get('p')?.members.get(person.uid)?.role
      if (what < 6 && mine && role && role !== 'viewer') {
        const memory = { ...person.memory, state: { ...person.memory.state, contacts: [] } }
        const changes = randomEdit({ memory, roll, token: () => `x${++texts}`, editedAt: '' }).filter(
          ({ key, before, after }) => key === 'projects' && before && after,
        )
        for (const { before, after } of changes) {
          const old = textsIn(before)
          const next = textsIn(after)
          for (const text of old) {
            if (!next.has(text)) removed.add(text)
          }
          for (const text of next) {
            if (!old.has(text)) written.set(text, person)
          }
        }
        person.commit(changes)
      } else if (what < 10) await person.driver.synchronize('p').catch(() => {})
      else if (what === 10) await person.driver.refresh()
      else if (person.uid !== 'owner' && roll(3) === 0) {
        const roles = ['editor', 'viewer', null] as const
        const next = roles[roll(3)]
        if (next) server.join('p', person.uid, next)
        else server.projects.get('p')?.members.delete(person.uid)
      } else if (roll(4) === 0) {
        // What was not saved is gone with the page.
        const before = textsIn([person.memory, person.kept])
        person.restart()
        const after = textsIn([person.memory, person.kept])
        for (const text of before) {
          if (!after.has(text) && written.get(text) === person) removed.add(text)
        }
      }
    }

    isCalm = true
    for (let round = 0; round < 3; round++) {
      for (const person of people) await person.driver.refresh()
    }
    const stored = server.projects.get('p')?.parts.get('project')
    const members = people.filter(({ uid }) => server.projects.get('p')?.members.has(uid))
    for (const person of people) {
      if (!members.includes(person)) expect(person.read('p')).toBeUndefined()
    }
    for (const member of members) {
      const form = projectParts.project.take(member.read('p') as Project, undefined)
      expect(isEqual(form, stored?.data), `${member.uid} has what the server has`).toBe(true)
    }
    expect(await computeHash(stored?.data)).toBe(stored?.hash)
    const standing = textsIn([stored?.data, ...people.flatMap(({ kept, memory }) => [kept, memory])])
    const gone = [...written.keys()].filter((text) => !standing.has(text) && !removed.has(text))
    // Whoever was removed took what they had not sent.
    expect(gone.filter((text) => members.some((member) => member === written.get(text)))).toEqual([])
  },
)
