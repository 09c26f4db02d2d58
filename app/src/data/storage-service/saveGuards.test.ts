import { afterEach, expect, test, vi } from 'vitest'
import { createStorageService, type StorageEvent } from '@/data/storageService'
import type { AppState, EntityRecord, Project } from '@/types'
import { permitInvoiceRemoval, permitPickupRemoval } from '.'
import { permitReceived } from './permitReceived'
import { pruneTombstones } from './pruneTombstones'

const services: ReturnType<typeof createStorageService>[] = []
afterEach(() => Promise.all(services.splice(0).map((service) => service.dispose())))

/**
 * Saves one state after the other, as a writer would that knows nothing of the first, and reads what stands. The second
 * save also drops the rows of long lists, which stand beside the state.
 */
async function saveInTurn(
  first: Partial<AppState>,
  second: Partial<AppState>,
  rows: readonly { key: string; record: EntityRecord }[] = [],
) {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  const service = createStorageService()
  services.push(service)
  const { state } = await service.loadState()
  const events: StorageEvent[] = []
  service.subscribe((event) => events.push(event))
  service.scheduleAutosave(
    state,
    rows.map(({ key, record }) => ({ key, id: record.id, after: record })),
  )
  await service.saveNow({ ...state, ...first })
  const stale = { ...state, ...first, ...second }
  // The first try fails, and must not use up the permits.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new DOMException('No room', 'QuotaExceededError')
  })
  service.scheduleAutosave(
    stale,
    rows.map(({ key, record }) => ({ key, id: record.id, before: record })),
  )
  await service.saveNow(stale)
  const inMemory = events.reduce(
    (current, event) => (event.type === 'received' ? event.update(current) : current),
    stale,
  )
  const other = createStorageService()
  services.push(other)
  const stored = (await other.loadState()).state
  const readBoth = async (key: string) => ({
    stored: await other.readLongList(key),
    broughtBack: events.flatMap((event) =>
      event.type === 'received'
        ? event.changes.flatMap((change) => (change.key === key && 'value' in change ? change.value : []))
        : [],
    ),
  })
  return { stored, inMemory, report, readBoth }
}
const ids = (records: unknown) => (records as EntityRecord[]).map(({ id }) => id)

test('a save without finalized invoices or posted cash entries puts them back, in memory too; drafts go', async () => {
  permitInvoiceRemoval(['undone'])
  const { report, readBoth } = await saveInTurn({}, {}, [
    { key: 'invoices', record: { id: 'draft', status: 'draft' } },
    { key: 'invoices', record: { id: 'sent', status: 'sent', invoiceNumber: 'RE-1' } },
    { key: 'invoices', record: { id: 'undone', status: 'finalized' } },
    { key: 'cashBookEntries', record: { id: 'posted', immutableSince: '2026-01-01T00:00:00Z' } },
    { key: 'cashBookEntries', record: { id: 'older', festgeschrieben: true } },
    { key: 'cashBookEntries', record: { id: 'open', immutableSince: null } },
  ])
  for (const [key, kept] of [
    ['invoices', ['sent']],
    ['cashBookEntries', ['older', 'posted']],
  ] as const) {
    const { stored, broughtBack } = await readBoth(key)
    expect([ids(stored).sort(), ids(broughtBack).sort()]).toEqual([kept, kept])
  }
  expect(report.mock.calls.join()).toMatch(
    /missing 1 finalized invoice.*RE-1.*missing 2 festgeschrieb.*posted/,
  )
})

test('pickup appointments that a stale copy lacks come back, except moved, replaced and permitted ones', async () => {
  const appointment = (pickupAt: string) => ({ pickupAt })
  const project = (
    providerPickupAppointments: NonNullable<Project['providerPickupAppointments']>,
  ): Project[] => [{ id: 'p', name: 'p', categories: [], temporaryGear: [], providerPickupAppointments }]
  permitPickupRemoval('p', 'removed')
  const { stored } = await saveInTurn(
    {
      projects: project({
        lost: appointment('1'),
        changed: appointment('2'),
        moved: appointment('3'),
        removed: appointment('4'),
        empty: {},
      }),
    },
    { projects: project({ changed: appointment('9'), elsewhere: appointment('3') }) },
  )
  expect(stored.projects[0]?.providerPickupAppointments).toEqual({
    lost: appointment('1'),
    changed: appointment('9'),
    elsewhere: appointment('3'),
  })
})

test('tombstones go after their retention; without a valid time, or a time to compare with, they stay', () => {
  const nowMs = Date.parse('2024-06-30T00:00:00Z')
  const rows = [
    { id: 'old', deleted: true, updated_at: '2024-05-30T00:00:00Z' },
    { id: 'young', deleted: true, updated_at: '2024-06-01T00:00:00Z' },
    { id: 'timeless', deleted: true, updated_at: 'soon' },
    { id: 'text', deleted: 'true', updated_at: '2020-01-01T00:00:00Z' },
  ]
  expect(pruneTombstones(rows, { nowMs })).toEqual({ kept: rows.slice(1), prunedIds: ['old'] })
  expect(pruneTombstones(rows)).toEqual({ kept: rows, prunedIds: [] })
})

test('what another device was allowed to remove stays away', async () => {
  const pickup = { pickupAt: '2026-07-01T08:00' }
  const project = {
    id: 'permitted',
    name: 'P',
    providerPickupAppointments: { kranich: pickup },
  } as unknown as Project
  const invoice = { id: 'undone', status: 'finalized' }
  const without = { ...project, providerPickupAppointments: {} }
  permitReceived([
    { key: 'invoices', id: 'undone', before: invoice },
    { key: 'projects', id: 'permitted', before: project, after: without },
  ])
  const { stored, readBoth } = await saveInTurn({ projects: [project] }, { projects: [without] }, [
    { key: 'invoices', record: invoice },
  ])
  expect(ids((await readBoth('invoices')).stored)).not.toContain('undone')
  const kept = stored.projects.find(({ id }) => id === 'permitted')
  expect(kept?.providerPickupAppointments).toEqual({})
})
