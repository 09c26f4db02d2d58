import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { loadRecords } from '@/core/records'
import { actAs } from '@/data/auth/authState'
import { expenses } from '@/data/records/expenses'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { queryClient } from '../query'
import { readApprovedTables, useApprovedPay, useLabourByProject } from '.'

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

it.each([
  ['failed', 'weeks', [{ project_id: 'p', summary: {}, entries: [] }]],
  ['ok', 'none', []],
])('says %s without the server where somebody had %s of their crew', async (status, uid, weeks) => {
  await loadRecords(expenses)
  actAs({ uid, email: '', displayName: '', fullName: '', photoURL: null })
  const getTimeCostsForOwner = vi.fn(async () => weeks)
  vi.mocked(loadTimeCosts).mockResolvedValue({ getTimeCostsForOwner } as never)
  const { result } = renderHook(() => useLabourByProject([], []))
  await waitFor(() => expect(queryClient.getQueryData(['time-costs', 'owner', uid])).toBe(weeks))
  getTimeCostsForOwner.mockRejectedValue(new Error('offline'))
  queryClient.invalidateQueries(['time-costs', 'owner', uid])
  await waitFor(() => expect(getTimeCostsForOwner).toHaveBeenCalledTimes(2))
  await waitFor(() => expect(result.current.labourStatus).toBe(status))
})
