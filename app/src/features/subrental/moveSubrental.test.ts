import { expect, it } from 'vitest'
import { addRecord, getRecord } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { projects } from '@/data/records/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { sharedProjects } from '@/data/records/sharedProjects'
import { toastStore } from '@/shared/services/showToast'
import { moveSubrental } from './moveSubrental'

it.each([
  ['editor', []],
  ['owner', undefined],
])(
  'offers the %s of a production to strike gear from its list that they no longer rent to it',
  (role, left) => {
    toastStore.setState([], true)
    const own = { id: 'a', type: 'owned_user', ownedGearItemId: 'lens' }
    const items = [{ id: 'r', name: 'Velden 50', quantity: 1, providerAssignments: [own] }]
    const project = {
      id: 'p',
      name: 'Kaltes Ufer',
      categories: [{ id: 'c', name: '', items }],
      temporaryGear: [],
    }
    replaceAppState({ ...createEmptyState(), projects: [project] })
    addRecord(sharedProjects, { id: 'p', ownerUid: 'nele', role } as never)
    const lines = [{ id: 'l', gear_id: 'lens', linked_from_project: true }]
    moveSubrental(
      { id: 's', linked_project_id: 'p', items: lines } as RentalTransaction,
      'cancelled',
      (_, text = '') => text,
    )
    const [offer] = toastStore.getState()
    offer?.action?.onClick()
    const [row] = getRecord(projects, 'p')?.categories[0]?.items ?? []
    expect(offer && row?.providerAssignments).toEqual(left)
  },
)
