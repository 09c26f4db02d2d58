import { expect, it, vi } from 'vitest'
import { createProject, duplicateProject, findProject } from '@/core/projects'
import { addRecord, getRecords, receivedRecords } from '@/core/records'
// Compiled here already: on a busy computer that alone takes longer than the test waits.
import '@/core/rental'
import { getAppState, installAppState } from '@/core/state'
import { ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import followProjects from './onStart'

it('gives a copied project its own sub-rental at once, for its own days, and a restored one none', async () => {
  const { id: ownedGearItemId } = addRecord(ownedGear, { label: 'Velden 35' })
  const providerAssignments = [{ id: 'o', type: 'owned_user', ownedGearItemId, quantity: 1 }]
  const source = createProject({
    name: 'Kaltes Ufer',
    shootSchedule: { prepPeriods: [], shootingPeriods: [{ start: '2026-05-01', end: '' }], returnDays: [] },
    categories: [
      { id: 'c', name: 'Lenses', items: [{ id: 'i', name: 'Velden', quantity: 1, providerAssignments }] },
    ],
  })
  followProjects()
  const state = getAppState()
  installAppState({ ...state, projects: [...state.projects, { ...source, id: 'restored' }] })
  const copy = duplicateProject(source.id, 'Kaltes Ufer (Copy)') as Project
  await vi.waitFor(() => expect(getRecords(rentalTransactions)).not.toEqual([]), 5000)
  expect(getRecords(rentalTransactions)).toMatchObject([
    { linked_project_id: copy.id, start_date: '2026-05-01', items: [{ gear_id: ownedGearItemId }] },
  ])
})

it('follows a colleague who moves the shoot, and leaves what another device of this person sends to that one', async () => {
  const { id: ownedGearItemId } = addRecord(ownedGear, { label: 'Velden 50' })
  const providerAssignments = [{ id: 'p', type: 'owned_user', ownedGearItemId, quantity: 1 }]
  const items = [{ id: 'j', name: 'Velden', quantity: 1, providerAssignments }]
  const days = (start: string) => ({
    shootSchedule: { prepPeriods: [], shootingPeriods: [{ start, end: start }], returnDays: [] },
  })
  const { id } = createProject({ ...days('2026-06-01'), categories: [{ id: 'd', name: 'Lenses', items }] })
  const start = () =>
    getRecords(rentalTransactions).find(({ linked_project_id }) => linked_project_id === id)?.start_date
  await vi.waitFor(() => expect(start()).toBe('2026-06-01'), 5000)
  const receive = (day: string, byColleague: boolean) => {
    const before = findProject(id) as Project
    receivedRecords.commit([{ key: 'projects', id, before, after: { ...before, ...days(day) } }], {
      byColleague,
    })
  }
  receive('2026-06-02', false)
  receive('2026-06-03', true)
  await vi.waitFor(() => expect(start()).toBe('2026-06-03'), 5000)
})
