import { act, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { fetchHandedIn, moveHandedIn } from '@/core/expenses'
import { addRecord, getRecord, loadRecords, updateRecord } from '@/core/records'
import { actingUid } from '@/data/auth'
import { detailsOf } from '@/data/billing'
import { loadSubmittedExpenses } from '@/data/billing/services/submittedExpenses'
import { type Expense, expenses } from '@/data/records/expenses'
import { type SharedProject, sharedProjects } from '@/data/records/sharedProjects'
import { syncEngine } from '@/data/sync'
import type { SyncSession } from '@/data/sync/startSync'
import { InMemorySyncServer } from '@/data/sync/testing/InMemorySyncServer'
import { plainVault } from '@/data/sync/testing/SharedVault'
import { SimulatedDevice } from '@/data/sync/testing/SimulatedDevice'
import { followHandedIn } from '@/features/expenses/crew/followHandedIn'
import { ExpensePage } from '@/features/expenses/page/ExpensePage'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { loadAppState } from './boot/loadAppState'
import { connectSync } from './connectSync'

vi.mock('@/data/billing/services/submittedExpenses')
vi.mock(import('@/data/backendClient'), async (original) => {
  const channel = { on: () => channel, subscribe: (hear: (status: string) => void) => hear('SUBSCRIBED') }
  const client = { realtime: { setAuth: () => {} }, channel: () => channel, removeChannel: () => {} }
  return { ...(await original()), loadBackendClient: async () => client as never }
})
vi.mock(import('@/data/auth'), async (original) => ({ ...(await original()), getCurrentUid: () => 'me' }))

const server = new InMemorySyncServer()
let session: SyncSession | undefined
const connect = () => {
  session = connectSync({
    uid: 'me',
    name: 'me@example.org',
    deviceId: 'page',
    server,
    vault: plainVault,
    signOut: () => {},
    upload: async () => '',
    mayLeaveDevice: () => true,
    watch: () => () => {},
  })
}
beforeAll(async () => {
  await loadAppState(Promise.resolve())
  await loadRecords(expenses)
  connect()
})
// Each test ends with the real one. The phone is no tab of this browser: the page would hear of its saves.
beforeEach(() => {
  vi.stubGlobal('BroadcastChannel', undefined)
})
afterAll(() => session?.stop())

const trip = (id: string): Expense => ({
  id,
  kind: 'travel',
  status: 'draft',
  linkedProjectId: 'p',
  attachmentUrl: `{OPFS}:receipts/${id}.jpg`,
  travel: { startAt: '2026-03-01T08:00' },
})
const corrected = {
  attachmentUrl: undefined,
  travel: { startAt: '2026-03-01T10:00', mealsProvided: [{ date: '2026-03-01', lunch: true }] },
}
const rowOf = (expense: Expense) => ({
  expense_id: expense.id,
  status: 'submitted',
  details: detailsOf(expense),
  events: [{ id: 'e', status: 'submitted', at: '2026-03-01T20:00:00.000Z' }],
})

/** Another device corrects a trip of this one, and hands it in. */
async function handInElsewhere(id: string) {
  addRecord(expenses, trip(id))
  await vi.waitFor(async () => {
    await syncEngine.flushNow() // does nothing until the engine has started
    expect(server.rows.has(`expenses::${id}`)).toBe(true)
  })
  const phone = new SimulatedDevice(`phone-${id}`, { server, now: Date.now, beforeStep: () => false })
  await phone.start()
  await phone.synchronize()
  const before = phone.ports.state.read('expenses', id) as Expense
  const after = { ...before, ...corrected }
  phone.edit([{ key: 'expenses', id, before, after }])
  await phone.synchronize()
  const service = { listOwn: async () => [rowOf(after)], listSince: async () => [] }
  vi.mocked(loadSubmittedExpenses).mockResolvedValue(service as never)
}

function shown(id: string) {
  const { status, travel, attachmentUrl } = getRecord(expenses, id) ?? {}
  return { status, travel, attachmentUrl }
}

it('shows a cost as another device has corrected it before it was handed in there', async () => {
  await handInElsewhere('there')
  await fetchHandedIn('me')
  await syncEngine.flushNow()
  expect(shown('there')).toEqual({ status: 'submitted', ...corrected })
})

it.each([
  ['before it has begun to sync', ['stop', 'follow']],
  ['just as another window takes over its syncing', ['follow', 'stop']],
])('does so also where it hears of that %s', async (id, steps) => {
  await handInElsewhere(id)
  let stop = () => {}
  for (const step of steps) {
    if (step === 'stop') await session?.stop()
    else stop = await followHandedIn('me')
  }
  await new Promise((resolve) => setTimeout(resolve, 50))
  connect()
  await vi.waitFor(async () => {
    await syncEngine.flushNow() // does nothing until the engine has started
    expect(shown(id)).toEqual({ status: 'submitted', ...corrected })
  }, 20_000)
  stop()
})

it.each([
  ['has stopped', () => session?.stop(), connect],
  ['fails', () => vi.spyOn(server, 'fetchRows').mockRejectedValue(new Error('offline')), vi.restoreAllMocks],
])('waits for the correction while sync %s', async (id, interrupt, resume) => {
  await handInElsewhere(id)
  await interrupt()
  const stop = await followHandedIn('me')
  await expect(fetchHandedIn('me')).rejects.toThrow()
  expect(shown(id).status).toBe('draft')
  resume()
  await vi.waitFor(async () => {
    await syncEngine.flushNow()
    expect(shown(id)).toEqual({ status: 'submitted', ...corrected })
  }, 20_000)
  stop()
})

it('has corrections in the cloud before other devices hear that their cost was handed in', async () => {
  addRecord(expenses, trip('here'))
  await syncEngine.flushNow()
  const expense = updateRecord(expenses, 'here', corrected)
  if (!expense) throw new Error('The trip is missing')
  let known: unknown
  const submit = async () => {
    known = server.rows.get('expenses::here')?.data
    return rowOf(expense)
  }
  vi.mocked(loadSubmittedExpenses).mockResolvedValue({ submit } as never)
  await moveHandedIn(expense, 'submitted')
  expect(known).toMatchObject({ travel: corrected.travel })
})

it.each([
  ['leads back to the list', '/accounting/expenses'],
  ['leaves those alone who have gone elsewhere', '/elsewhere'],
])('hands in once, however often it is asked to, and %s', async (_, address) => {
  const id = address
  addRecord(sharedProjects, { id: 'p', ownerUid: 'owner', role: 'editor' } as SharedProject)
  const sum = { amountOriginal: 5, currencyOriginal: 'EUR', amountEur: 5, occurredAt: '2026-03-01' }
  addRecord(expenses, { ...trip(id), ...sum, uid: actingUid(), attachmentUrl: undefined })
  let answer = (_row: unknown) => {}
  const submit = vi.fn(() => new Promise((resolve) => (answer = resolve)))
  vi.mocked(loadSubmittedExpenses).mockResolvedValue({ submit } as never)
  const router = createMemoryRouter([
    { path: '/', element: <ExpensePage id={id} title="Trip" /> },
    { path: '*', element: null },
  ])
  render(
    <appContexts.devices value={{} as DevicesSlice}>
      <RouterProvider router={router} />
    </appContexts.devices>,
  )
  const button = await screen.findByRole('button', { name: 'Hand in' })
  const press = () => fireEvent.keyDown(window, { key: 'Enter', ctrlKey: true })
  press()
  await vi.waitFor(() => expect(submit).toHaveBeenCalled())
  expect(button).toHaveAttribute('aria-busy', 'true')
  press()
  fireEvent.click(button)
  if (address === '/elsewhere') await act(() => router.navigate(address))
  await act(async () => answer(rowOf(getRecord(expenses, id) as Expense)))
  await vi.waitFor(() => expect(getRecord(expenses, id)?.status).toBe('submitted'))
  expect(submit).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(router.state.location.pathname).toBe(address))
})
