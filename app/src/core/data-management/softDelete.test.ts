import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { dataProjects } from '@/data/records/dataProjects'
import { type Offload, offloads } from '@/data/records/offloads'
import { shootingDays } from '@/data/records/shootingDays'
import { transferSessions } from '@/data/records/transferSessions'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { getRecords, updateRecord } from '../records'
import { replaceAppState } from '../state'
import {
  deleteDataProject,
  deleteShootingDay,
  deleteTransferSessions,
  restoreDataProject,
  restoreShootingDay,
  restoreTransferSession,
  restoreWithReturnedDays,
} from './softDelete'

const offload = (id: string, transferSessionId: string) =>
  ({
    id,
    transferSessionId,
    deletedAt: null,
    status: 'completed',
    verificationIssues: [],
  }) as unknown as Offload
const session = (id: string) => ({ id, shootingDayId: 'day', label: id, drives: [], deletedAt: null })

const start = () => {
  vi.useFakeTimers({ now: 0, toFake: ['Date'] })
  replaceAppState({
    ...createEmptyState(),
    dataProjects: [{ id: 'project', name: 'Night', drives: [], deletedAt: null }],
    shootingDays: [
      {
        id: 'day',
        dataProjectId: 'project',
        date: '2026-02-18',
        shootDayNumber: 1,
        deletedAt: null,
        cameraPackages: [],
        episodes: [],
        cards: [],
        crew: {},
      },
    ],
    transferSessions: [session('one'), session('two')],
    offloads: [offload('a', 'one'), offload('b', 'one'), offload('c', 'two')],
  })
}
const later = (work: () => void) => {
  vi.advanceTimersByTime(1000)
  work()
}
const names = (records: readonly { id: string; deletedAt?: string | null }[]) =>
  records.flatMap(({ id, deletedAt }) => (deletedAt ? [] : id)).join()
const living = () => [
  names(getRecords(dataProjects)),
  names(getRecords(shootingDays)),
  names(getRecords(transferSessions)),
  names(getRecords(offloads)),
]

it('deletes all below a production, and brings back only what went with it', () => {
  start()
  later(() => updateRecord(offloads, 'a', { deletedAt: new Date().toISOString() }))
  later(() => deleteTransferSessions(['two']))
  later(() => deleteDataProject('project'))
  expect(living()).toEqual(['', '', '', ''])
  restoreDataProject('project')
  expect(living()).toEqual(['project', 'day', 'one', 'b'])
  restoreTransferSession('two')
  expect(living()).toEqual(['project', 'day', 'one,two', 'b,c'])
})

it('brings the day above a session back, so that somebody finds it', () => {
  start()
  later(() => deleteDataProject('project'))
  restoreTransferSession('one')
  expect(living()).toEqual(['project', 'day', 'one', 'a,b'])
})

it('withdraws the link of a report with its day', async () => {
  start()
  updateRecord(shootingDays, 'day', { sentReport: { url: 'x', at: '', state: '' } })
  deleteShootingDay('day')
  await vi.waitFor(async () =>
    expect(await listSideEffects()).toMatchObject([{ payload: { path: 'project/day.pdf' } }]),
  )
  restoreShootingDay('day')
  expect(getRecords(shootingDays)).toMatchObject([{ deletedAt: null, sentReport: null }])
})

it('brings back production and copies of a day on which another device has gone on', () => {
  start()
  later(() => deleteTransferSessions(['two']))
  later(() => deleteDataProject('project'))
  const deleted = getRecords(shootingDays)
  updateRecord(shootingDays, 'day', { deletedAt: null })
  restoreWithReturnedDays(deleted)
  expect(living()).toEqual(['project', 'day', 'one', 'a,b'])
})
