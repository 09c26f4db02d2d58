import { expect, it } from 'vitest'
import { expenses } from '@/data/records/expenses'
import { projects } from '@/data/records/projects'
import { addRecord, getLoaded, loadRecords } from '../records'
import { takeImportedReceipts } from '.'

it('books a receipt to the project that the assistant has named', async () => {
  await loadRecords(expenses)
  addRecord(projects, { id: 'nordlicht', name: 'Nordlicht', categories: [], temporaryGear: [] })
  const taxi = {
    kind: 'receipt',
    payload: { fields: { vendor: 'Taxi Holm', amount: 18.5 } },
    sourceName: '',
    submittedAt: '2027-01-02T10:00:00Z',
  } as const
  await takeImportedReceipts([
    { ...taxi, id: 'there', projectId: 'nordlicht' },
    { ...taxi, id: 'left', projectId: 'deleted since' },
  ])
  expect(getLoaded(expenses).map(({ linkedProjectId }) => linkedProjectId)).toEqual(['nordlicht', undefined])
})
