import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { useReceiptsOfWeek } from '.'

const week = { id: 'w2', project_id: 'p', crew_uid: 'ivo', summary: { crewName: 'Ivo Brandt' } }

it('finds the receipts that may be the fee of a week, also one that stands for the week before', async () => {
  await loadRecords(expenses)
  const receipt = { linkedProjectId: 'p', vendor: 'ivo brandt' }
  const open = addRecord(expenses, receipt)
  const earlier = addRecord(expenses, { ...receipt, coveredWeeks: ['w1'] })
  addRecord(expenses, { ...receipt, coveredWeeks: [] })
  addRecord(expenses, { ...receipt, vendor: 'Kranich' })
  addRecord(expenses, { ...receipt, linkedProjectId: 'other' })
  const find = () =>
    renderHook(() => useReceiptsOfWeek(week as unknown as ProjectTimesheet)).result.current.map(
      ({ id }) => id,
    )
  expect(find().toSorted()).toEqual([open.id, earlier.id].toSorted())
  addRecord(expenses, { ...receipt, coveredWeeks: ['w2'] })
  expect(find()).toEqual([])
})
