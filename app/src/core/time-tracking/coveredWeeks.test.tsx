import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addContact } from '@/core/contacts'
import { addRecord, loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { useReceiptsFor, useReceiptsOfWeek } from '.'

const week = { id: 'w2', project_id: 'p', crew_uid: 'ivo', summary: { crewName: 'Ivo Brandt' } }

it('finds the receipts that may be the fee of a week, also one that stands for the week before', async () => {
  await loadRecords(expenses)
  const receipt = { linkedProjectId: 'p', vendor: 'ivo brandt' }
  const open = addRecord(expenses, receipt)
  const earlier = addRecord(expenses, { ...receipt, coveredWeeks: ['w1'] })
  const ofTrade = addRecord(expenses, { ...receipt, vendor: 'Ivo Brandt Filmservice' })
  const { id: vendorContactId } = addContact({ name: 'Ivo Brandt' })
  const ofCompany = addRecord(expenses, { ...receipt, vendor: 'Lichtwerft GbR', vendorContactId })
  addRecord(expenses, { ...receipt, coveredWeeks: [] })
  addRecord(expenses, { ...receipt, vendor: '' })
  addRecord(expenses, { ...receipt, vendor: 'Kranich' })
  addRecord(expenses, { ...receipt, linkedProjectId: 'other' })
  const find = () =>
    renderHook(() => useReceiptsOfWeek(week as unknown as ProjectTimesheet)).result.current.map(
      ({ id }) => id,
    )
  expect(find().toSorted()).toEqual([open, earlier, ofTrade, ofCompany].map(({ id }) => id).toSorted())
  const standing = addRecord(expenses, { ...receipt, coveredWeeks: ['w2'] })
  expect(find()).toEqual([])
  const { result } = renderHook(() => useReceiptsFor(week as unknown as ProjectTimesheet))
  expect(result.current).toEqual([standing])
})
