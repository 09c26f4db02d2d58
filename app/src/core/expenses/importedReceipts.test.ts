import { expect, it } from 'vitest'
import { expenses } from '@/data/records/expenses'
import { projects } from '@/data/records/projects'
import { addCompany, beginCompanies, chooseCompany, getCompanies } from '../companies'
import { addRecord, getLoaded, getRecord, loadRecords } from '../records'
import { takeImportedReceipts } from '.'

const taxi = {
  kind: 'receipt',
  payload: { fields: { vendor: 'Taxi Holm', amount: 18.5 } },
  projectId: null,
  sourceName: '',
  submittedAt: '2027-01-02T10:00:00Z',
} as const

it('books a receipt to the project that the assistant has named', async () => {
  await loadRecords(expenses)
  addRecord(projects, { id: 'nordlicht', name: 'Nordlicht', categories: [], temporaryGear: [] })
  await takeImportedReceipts([
    { ...taxi, id: 'there', projectId: 'nordlicht' },
    { ...taxi, id: 'left', projectId: 'deleted since' },
  ])
  expect(getLoaded(expenses).map(({ linkedProjectId }) => linkedProjectId)).toEqual(['nordlicht', undefined])
})

it('books a receipt to the company that the assistant has named, else to the one whose books are open', async () => {
  await loadRecords(expenses)
  await beginCompanies()
  const { id: nord } = addCompany({ name: 'Nord Verleih', numbering: {} })
  const { defaultCompanyId: open } = getCompanies()
  chooseCompany(open)
  const ids = await takeImportedReceipts([
    { ...taxi, id: 'of Nord', payload: { ...taxi.payload, companyId: nord } },
    { ...taxi, id: 'of nobody', payload: { ...taxi.payload, companyId: 'deleted since' } },
  ])
  expect(ids.map((id) => getRecord(expenses, id)?.companyId)).toEqual([nord, open])
})
