import { expect, it, vi } from 'vitest'
import { createProject, duplicateProject, findProject, updateProject } from '@/core/projects'
import { addRecord, getRecords, receivedRecords, updateRecord } from '@/core/records'
// Compiled here already: on a busy computer that alone takes longer than the test waits.
import '@/core/rental'
import { followOffers } from '@/core/rental-houses/followOffers'
import { getAppState, installAppState } from '@/core/state'
import { ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { readQuoteText } from '@/data/rental-quotes'
import type { Project, ProviderAssignment } from '@/types'
import startProjectRentals from './onStart'

it('gives a copied project its own sub-rental at once, at rates that may come later, and a restored one none', async () => {
  const { id: ownedGearItemId } = addRecord(ownedGear, { label: 'Velden 35' })
  const providerAssignments = [{ id: 'o', type: 'owned_user', ownedGearItemId, quantity: 1 }]
  const source = createProject({
    name: 'Kaltes Ufer',
    shootSchedule: { prepPeriods: [], shootingPeriods: [{ start: '2026-05-01', end: '' }], returnDays: [] },
    categories: [
      { id: 'c', name: 'Lenses', items: [{ id: 'i', name: 'Velden', quantity: 1, providerAssignments }] },
    ],
  })
  startProjectRentals()
  const state = getAppState()
  installAppState({ ...state, projects: [...state.projects, { ...source, id: 'restored' }] })
  const copy = duplicateProject(source.id, 'Kaltes Ufer (Copy)') as Project
  await vi.waitFor(() => expect(getRecords(rentalTransactions)).not.toEqual([]), 5000)
  expect(getRecords(rentalTransactions)).toMatchObject([
    { linked_project_id: copy.id, start_date: '2026-05-01', items: [{ gear_id: ownedGearItemId, price: 0 }] },
  ])
  updateRecord(ownedGear, ownedGearItemId, { use_custom_pricing: true, custom_rental_rate_day: 70 })
  await vi.waitFor(
    () => expect(getRecords(rentalTransactions)[0]?.items).toMatchObject([{ price: 70 }]),
    5000,
  )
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

it('prices gear by an offer that was read before its house was chosen, in the same step', async () => {
  const item = { id: 'k', name: 'Tripod', quantity: 1 }
  const { id } = createProject({
    categories: [{ id: 'e', name: 'Grip', items: [item] }],
    parsedRentalQuote: readQuoteText('1x Tripod 38,00 €/Tag'),
  })
  followOffers()
  const supply = (providerAssignments: ProviderAssignment[]) =>
    updateProject(id, (project) => ({
      ...project,
      categories: [{ id: 'e', name: 'Grip', items: [{ ...item, providerAssignments }] }],
    }))
  const rate = () => findProject(id)?.categories[0]?.items[0]?.providerAssignments?.[0]?.customRate
  const house: ProviderAssignment = { id: 'h', type: 'rental', rentalHouseIds: ['halde'] }
  supply([house])
  expect(rate()).toBe(38)
  supply([house])
  expect(rate(), 'taken off by hand').toBeUndefined()

  const before = findProject(id) as Project
  const categories = [
    { id: 'e', name: 'Grip', items: [{ ...item, providerAssignments: [{ ...house, id: 'n' }] }] },
  ]
  receivedRecords.commit([{ key: 'projects', id, before, after: { ...before, categories } }], {
    byColleague: true,
  })
  await vi.waitFor(() => expect(rate(), 'chosen by a colleague').toBe(38))
})
