import { expect, it } from 'vitest'
import { addRecord, getRecord, receivedRecords, undo, updateRecord } from '@/core/records'
import { withPicked } from '@/data/checklists'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { InMemoryCollabServer } from './testing/InMemoryCollabServer'
import { SimulatedMember } from './testing/SimulatedMember'

const empty: Project = { id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [] }
const pick =
  (house: string, id: string, here: number) =>
  (project: Project): Project => ({
    ...project,
    pickupLists: {
      ...project.pickupLists,
      [house]: withPicked(project.pickupLists?.[house], { id, name: id, quantity: here }, here),
    },
  })
const ticksOf = (project?: Project) =>
  Object.entries(project?.pickupLists ?? {})
    .flatMap(([house, { items }]) => items.map(({ id, here }) => `${house}: ${here} ${id}`))
    .sort()

it('keeps what two people tick at the counter at once, one of them without a network', async () => {
  const server = new InMemoryCollabServer()
  const owner = new SimulatedMember('owner', server.as('owner'))
  owner.commit([{ key: 'projects', id: 'p', after: projects.read?.(empty) ?? empty }])
  await owner.driver.share('p')
  server.join('p', 'loader', 'editor')
  const loader = new SimulatedMember('loader', server.as('loader'))
  await loader.driver.refresh()
  const tick = (member: SimulatedMember, ...line: Parameters<typeof pick>) => {
    const before = member.read('p') as Project
    member.commit([{ key: 'projects', id: 'p', before, after: pick(...line)(before) }])
  }
  const everybody = [owner, loader, owner]

  // Neither has seen the list of the other begin.
  tick(owner, 'k', 'body', 2)
  tick(owner, 'k', 'lens', 1)
  tick(loader, 'k', 'battery', 8)
  tick(loader, 'k', 'lens', 1)
  tick(loader, 'k', 'body', 1)
  tick(loader, 'k', 'body', 0) // ticked by mistake
  tick(loader, 'h', 'dolly', 1)
  for (const { driver } of everybody) await driver.synchronize('p')
  const first = ['h: 1 dolly', 'k: 1 lens', 'k: 2 body', 'k: 8 battery']
  expect([ticksOf(owner.read('p')), ticksOf(loader.read('p'))]).toEqual([first, first])

  // The loader's phone is in the lift, and its page starts anew before it has a network again.
  tick(loader, 'k', 'battery', 7)
  tick(loader, 'k', 'cable', 4)
  loader.save()
  tick(owner, 'k', 'body', 0)
  tick(owner, 'k', 'hood', 1)
  await owner.driver.synchronize('p')
  loader.restart()
  for (const { driver } of [loader, owner]) await driver.synchronize('p')
  const second = ['h: 1 dolly', 'k: 0 body', 'k: 1 hood', 'k: 1 lens', 'k: 4 cable', 'k: 7 battery']
  expect([ticksOf(owner.read('p')), ticksOf(loader.read('p'))]).toEqual([second, second])
  expect([owner, loader].flatMap(({ memory }) => memory.longLists.syncQuestions?.flat())).toEqual([])
})

it('takes back the own first tick alone, once somebody else has ticked, too', () => {
  addRecord(projects, empty)
  updateRecord(projects, 'p', pick('k', 'body', 2))
  const before = getRecord(projects, 'p') as Project
  receivedRecords.commit([{ key: 'projects', id: 'p', before, after: pick('k', 'lens', 1)(before) }])
  undo()
  expect(ticksOf(getRecord(projects, 'p'))).toEqual(['k: 1 lens'])
})
