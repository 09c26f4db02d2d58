import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { loadRecords } from '@/core/records'
import { actAs } from '@/data/auth/authState'
import { expenses } from '@/data/records/expenses'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { readApprovedTables, useApprovedPay } from '.'

vi.mock('@/data/time-tracking/services/loadTimeCosts')

it('keeps what the crew has earned in budget and backup once a project is no longer shared', async () => {
  await loadRecords(expenses)
  actAs({ uid: 'helene', email: '', displayName: '', fullName: '', photoURL: null })
  const week = {
    id: 'w',
    project_id: 'p',
    project_name: 'Nordkap',
    week_start: '2026-12-28',
    status: 'approved',
    summary: { crewName: 'Ivo Brandt', currency: 'EUR', earnings: 960 },
    entries: [{ date: '2026-12-30', earnings: 960 }],
  } as ProjectTimesheet
  const service = { getTimesheetsForProject: async () => [week], getTimeCostsForOwner: async () => [week] }
  vi.mocked(loadTimeCosts).mockResolvedValue(service as never)
  const { result } = renderHook(() => useApprovedPay('p'))
  await waitFor(() => expect(result.current.total).toBe(960))
  expect(Object.keys(await readApprovedTables())).toEqual([expect.stringContaining('Ivo Brandt')])
})
