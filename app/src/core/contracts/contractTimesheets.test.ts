import { expect, it, vi } from 'vitest'
import { createProject } from '@/core/projects'
import { addRecord, getRecords, updateRecord } from '@/core/records'
import { contracts } from '@/data/records/contracts'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { addContract, addContractTimesheets, updateContract } from '.'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'ivo' }))
vi.mock('@/data/sync/listeners/initialLoads', () => ({ hasFetchedAll: () => true }))

it('pays a signed contract by the timesheet that its person keeps already, and a second one by its own', () => {
  const { id: projectId } = createProject({ name: 'Kaltes Ufer' })
  const own = addRecord(timesheetProjects, {
    name: 'Ufer',
    linkedProjectId: projectId,
    rate: { amount: 400 },
    conditions: { mileageRate: 0.4 },
  })
  const sign = (dayRate: number) => {
    const { id = '', formData } = addContract(projectId, { language: 'de', tariffId: '__none__' }) ?? {}
    if (!formData) throw new Error('No contract')
    updateContract(id, {
      status: 'fully_signed',
      contractorUid: 'ivo',
      formData: { ...formData, compensation: { ...formData.compensation, dayRate } },
    })
    addContractTimesheets()
    addContractTimesheets()
    return id
  }
  const rates = () => getRecords(timesheetProjects).map(({ name, rate }) => [name, rate?.amount])
  const first = sign(480)
  expect(getRecords(timesheetProjects)).toMatchObject([
    { id: own.id, name: 'Ufer', contractId: first, rate: { amount: 480 }, conditions: { mileageRate: 0.4 } },
  ])
  sign(300)
  expect(rates()).toEqual([
    ['Ufer', 480],
    ['Kaltes Ufer', 300],
  ])

  // Whoever deletes it doesn't get another one.
  updateRecord(timesheetProjects, own.id, { deleted: true })
  addContractTimesheets()
  expect([rates().length, getRecords(contracts).length]).toEqual([2, 2])
})
