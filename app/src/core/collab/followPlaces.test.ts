import { expect, it } from 'vitest'
import { addRecord, getRecord, updateRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjectPlaces, sharedProjects } from '@/data/records/sharedProjects'
import { followPlaces } from './followPlaces'

const received = { received: true }

it('takes the place from another device only once this one knows that the project is shared', () => {
  const stop = followPlaces()
  const { id } = addRecord(projects, { name: 'Kaltes Ufer', categories: [], temporaryGear: [] }, received)
  const before = getRecord(projects, id)
  addRecord(sharedProjectPlaces, { id, archived: true }, received)
  expect(getRecord(projects, id)).toBe(before)

  const access = { ownerUid: 'me', role: 'owner', canViewBudget: true, canViewAllContracts: true } as const
  addRecord(sharedProjects, { id, ...access }, received)
  expect(getRecord(projects, id)?.archived).toBe(true)
  updateRecord(projects, id, { archived: false })
  expect(getRecord(sharedProjectPlaces, id)?.archived).toBe(false)
  stop()
})
