import { expect, test } from 'vitest'
import { createEmptyState } from '../createEmptyState'
import { linkOlderSubrentals } from './linkOlderSubrentals'

test('older sub-rentals get the project that used their gear on the same days, and only that', () => {
  const items = [{ id: 'i', providerAssignments: [{ id: 'a', type: 'owned_user', ownedGearItemId: 'cam' }] }]
  const project = { id: 'p', categories: [{ id: 'c', items }], rental_start_date: '2026-03-02' }
  const rental = (id: string, start_date: string, fields = {}) => ({
    id,
    start_date,
    end_date: start_date,
    items: [{ id: 'l', gear_id: 'cam' }],
    ...fields,
  })
  const state = {
    ...createEmptyState(),
    projects: [{ ...project, rental_end_date: '2026-03-27' }],
    rentalTransactions: [
      rental('same days', '2026-03-27'),
      rental('to strangers', '2026-04-02'),
      rental('without days', ''),
      rental('said none', '2026-03-05', { linked_project_id: null }),
      rental('other gear', '2026-03-05', { items: [{ id: 'l', gear_id: 'lens' }] }),
    ],
  }
  const { rentalTransactions = [] } = linkOlderSubrentals(state as never)
  expect(rentalTransactions.map(({ linked_project_id }) => linked_project_id)).toEqual([
    'p',
    null,
    null,
    null,
    null,
  ])
})
