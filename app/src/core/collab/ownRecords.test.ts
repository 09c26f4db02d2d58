import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Changes } from '@/data/changes'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { InMemorySyncServer } from '@/data/sync/testing/InMemorySyncServer'
import { SimulatedDevice } from '@/data/sync/testing/SimulatedDevice'
import type { Project } from '@/types'
import { createOwnRecords } from './ownRecords'

let server: InMemorySyncServer
beforeEach(() => {
  vi.stubGlobal('BroadcastChannel', undefined)
  vi.stubGlobal('indexedDB', new IDBFactory())
  server = new InMemorySyncServer()
})

const project = (fields: Partial<Project>) =>
  projects.read?.({ id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [], ...fields }) as Project
const shared = {
  id: 'p',
  ownerUid: 'me',
  role: 'owner',
  canViewBudget: true,
  canViewAllContracts: true,
} as const

async function open(name: string, brought: Changes) {
  const device = new SimulatedDevice(name, { server, now: Date.now, beforeStep: () => false })
  await device.start(brought)
  await device.synchronize()
  return device
}

const projectOf = ({ memory }: SimulatedDevice) => memory.state.projects.find(({ id }) => id === 'p')

/**
 * The phone has shared its project; the laptop was away when sharing ended. It met the project as a shared one, or knows
 * an older version of the owner's record.
 */
async function meet(common: Project | null, knowsRecord = false) {
  const phone = await open('phone', [{ key: 'projects', id: 'p', after: project({ notes: 'before' }) }])
  const laptop = await open(
    'laptop',
    knowsRecord ? [] : [{ key: sharedProjects.key, id: 'p', after: shared }],
  )
  if (knowsRecord) {
    edit(phone, { notes: 'since' })
    await phone.synchronize()
  }
  for (const row of server.rows.values()) row.updated_at = '2001-01-01T00:00:00Z'
  const { state } = laptop.ports
  state.commit([
    ...(knowsRecord ? [{ key: sharedProjects.key, id: 'p', after: shared }] : []),
    ...(common ? [{ key: 'projects', id: 'p', before: state.read('projects', 'p'), after: common }] : []),
  ])
  const end = async (device: SimulatedDevice) => {
    const { state, baselines, enqueueChange } = device.ports
    const { buildOn } = createOwnRecords({
      state,
      baselines,
      server: {
        async findOwnRecord() {
          const row = [...server.rows.values()].find(({ entity_id }) => entity_id === 'p')
          return row ? { ...row, updatedAt: row.updated_at } : null
        },
        getLastSnapshot: async () => ({ updatedAt: '2001-01-02T00:00:00Z' }) as never,
      },
    })
    await buildOn('p', common)
    const before = state.read(sharedProjects.key, 'p')
    if (before) state.commit([{ key: sharedProjects.key, id: 'p', before }])
    await enqueueChange('projects', 'p', false, true)
    await device.synchronize()
  }
  return { phone, laptop, end }
}

const edit = (device: SimulatedDevice, fields: Partial<Project>) => {
  const before = projectOf(device) as Project
  device.edit([{ key: 'projects', id: 'p', before, after: { ...before, ...fields } }])
}

it.each(['phone', 'laptop'])(
  'brings edits together that were made since sharing ended: the %s first',
  async (first) => {
    const common = project({ notes: 'together' })
    const { phone, laptop, end } = await meet(common)
    edit(laptop, { client: 'Fjordlys' })
    edit(phone, { notes: 'together', location: 'Oslo' })
    const devices = first === 'phone' ? [phone, laptop] : [laptop, phone]
    for (const device of devices) await end(device)
    for (const device of devices) await device.synchronize()
    for (const device of devices)
      expect(projectOf(device)).toMatchObject({ notes: 'together', location: 'Oslo', client: 'Fjordlys' })
  },
)

it('sends what was edited offline before the device that ended the sharing has written its own record', async () => {
  const common = project({ notes: 'together' })
  const { phone, laptop, end } = await meet(common, true)
  edit(laptop, { notes: 'offline' })
  edit(phone, { notes: 'together' })
  for (const device of [laptop, phone]) await end(device)
  for (const device of [laptop, phone]) await device.synchronize()
  for (const device of [laptop, phone]) expect(projectOf(device)).toMatchObject({ notes: 'offline' })
})

it('fetches a project that had not arrived yet when its sharing ended, and deletes it nowhere', async () => {
  const { phone, laptop, end } = await meet(null)
  await end(laptop)
  for (const device of [phone, laptop]) {
    await device.synchronize()
    expect(projectOf(device)).toMatchObject({ notes: 'before' })
  }
})
