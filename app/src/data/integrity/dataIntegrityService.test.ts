import { freeze } from 'immer'
import { expect, it } from 'vitest'
import type { AppState, Project } from '@/types'
import { createEmptyState } from '../createEmptyState'
import { buildDiagnosticExport, repairDataIntegrity, verifyDataIntegrity } from './index'

const stateWith = (parts: Record<string, unknown>): AppState =>
  freeze({ ...createEmptyState(), ...parts } as AppState, true)

it('finds nothing in a clean state and leaves it as it is', () => {
  const state = stateWith({ contacts: [{ id: 'a', name: 'Ida' }] })
  expect(verifyDataIntegrity(state)).toMatchObject({
    valid: true,
    summary: 'All data integrity checks passed',
  })
  const repair = repairDataIntegrity(state)
  expect(repair.message).toBe('No repairs were needed - data is already clean')
  expect(repair.repairedState).toBe(state)
  expect(buildDiagnosticExport(createEmptyState()).stats.totalItems).toBe(0)
})

it('says what is wrong, and mends it without losing a record', () => {
  const state = stateWith({
    projects: {},
    contacts: [{ id: 'a' }, { id: 'a' }, { name: 'Ida' }],
    ownedGear: [
      { id: 'o', label: 'Head', maintenance_schedule: [{ id: 'm', type: 'wash', due_date: 'soon' }] },
    ],
  })
  const report = verifyDataIntegrity(state)
  expect(report.summary).toBe('Found 5 issues across 3 categories')
  expect(report.issues.slice(0, 2)).toEqual([
    '[STRUCTURE] 1 issues found',
    '  - projects is not an array (found: object)',
  ])

  const { repairedState, repairs } = repairDataIntegrity(state)
  expect(repairs).toContain('Fixed duplicate ID for contact[1] (old: a)')
  expect(repairs).toHaveLength(report.repairCount)
  expect(repairedState).toMatchObject({
    projects: [],
    contacts: [{ id: 'a' }, {}, { name: 'Ida' }],
    ownedGear: [{ maintenance_schedule: [{ type: 'other', due_date: null, _invalid_date: 'soon' }] }],
  })
  expect(verifyDataIntegrity(repairedState).valid).toBe(true)
})

it('renames the rows of a project imported twice together with all that names them', () => {
  const copy = (id: string): Project => {
    const categories = [{ id: `${id}-c`, name: 'Camera', items: [{ id: 'row', name: 'Body', quantity: 1 }] }]
    const setup = {
      id: 's',
      name: 'Car',
      gearItems: [],
      cables: [],
      items: [{ id: 'e', linkedItemId: 'row' }],
    }
    return {
      id,
      name: id,
      temporaryGear: [],
      categories,
      settings: { cameraPackages: [{ id: `${id}-p`, specialSetups: [setup] }] },
      baseline: { createdAt: '', version: 1, snapshot: { categories } },
    }
  }
  const { repairedState } = repairDataIntegrity(stateWith({ projects: [copy('p1'), copy('p2')] }))
  const [first, second] = (repairedState?.projects ?? []) as [Project, Project]
  expect(first).toEqual(copy('p1'))
  const id = second.categories[0]?.items[0]?.id
  expect(id).not.toBe('row')
  expect(second.settings?.cameraPackages?.[0]?.specialSetups?.[0]?.items[0]?.linkedItemId).toBe(id)
  expect(second.baseline?.snapshot.categories?.[0]?.items[0]?.id).toBe(id)
})

it('leads links to a record whose id another kind of record has', () => {
  const row = { id: 'i', name: 'Body', quantity: 1, deviceLibraryItemId: '1' }
  const { repairedState } = repairDataIntegrity(
    stateWith({
      projects: [
        {
          id: '1',
          name: '',
          temporaryGear: [],
          categories: [{ id: 'c', name: '', items: [row] }],
          crew: [{ id: 'm', contactId: '1' }],
        },
      ],
      contacts: [{ id: '1' }, { id: '1' }],
      deviceLibrary: { items: [{ id: '1', name: 'Venice' }], favoriteIds: ['1'] },
    }),
  )
  const [project] = repairedState?.projects ?? []
  const deviceId = repairedState?.deviceLibrary.items[0]?.id
  expect(project?.id).toBe('1')
  expect(deviceId).not.toBe('1')
  expect(project?.crew?.[0]?.contactId).toBe(repairedState?.contacts[0]?.id)
  expect(project?.categories[0]?.items[0]?.deviceLibraryItemId).toBe(deviceId)
  expect(repairedState?.deviceLibrary.favoriteIds).toEqual([deviceId])
})

it('cuts links only on request, and never one to a stock device or into other people’s contacts', () => {
  const crew = [{ id: 'm', contactId: 'gone' }]
  const state = stateWith({
    projects: [
      { id: 'own', name: '', categories: [], temporaryGear: [], crew },
      { id: 'shared', ownerUid: 'ida', name: '', categories: [], temporaryGear: [], crew },
    ],
    ownedGear: [
      { id: 'o1', device_library_item_id: 'stock' },
      { id: 'o2', device_library_item_id: 'gone' },
    ],
  })
  expect(repairDataIntegrity(state).repairedState).toBe(state)
  expect(verifyDataIntegrity(state).details.references.count).toBe(1)
  const options = { repairReferences: true, stockDeviceIds: new Set(['stock']) }
  const { repairedState, repairsMade } = repairDataIntegrity(state, options)
  expect(repairsMade).toBe(2)
  expect(repairedState?.projects.map((project) => project.crew?.[0]?.contactId)).toEqual([undefined, 'gone'])
  expect(repairedState?.ownedGear.map((item) => item.device_library_item_id)).toEqual(['stock', undefined])
})
