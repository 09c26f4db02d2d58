import { freeze } from 'immer'
import { expect, it } from 'vitest'
import type { AppState } from '@/types'
import { createEmptyState } from './createEmptyState'
import { mergePayloads } from './mergePayloads'

const stateWith = (parts: Record<string, unknown>): AppState =>
  freeze({ ...createEmptyState(), ...parts } as AppState, true)

it('keeps the records of both sides, and of one record the version changed last', () => {
  const current = stateWith({
    contacts: [
      { id: 'a', name: 'own', updatedAt: '2026-02-01' },
      { id: 'b', name: 'own' },
      { name: 'no id' },
    ],
    bankTransactionLinks: [{ id: 'l', allocatedAmount: 80, linkedAt: '2026-02-01' }],
    preferences: { theme: 'dark', budgetTemplates: [{ id: 'b', name: 'own' }] },
    checklistTemplates: { templates: [] },
    dofPresets: { presets: [{ id: 'p', name: 'own' }] },
    deviceLibrary: {
      items: [],
      favoriteIds: ['x'],
      stockOverrides: [{ stockDeviceId: 's', category: 'own' }],
    },
    invoiceCounter: 7,
  })
  const imported = stateWith({
    contacts: [{ id: 'c' }, { id: 'b', name: 'imported' }, { id: 'a', name: 'old', updatedAt: '2026-01-01' }],
    bankTransactionLinks: [{ id: 'l', allocatedAmount: 50, linkedAt: '2026-01-01' }],
    preferences: {
      theme: 'light',
      locale: 'de',
      budgetTemplates: [{ id: 'b', name: 'old' }, { id: 'c' }],
    },
    checklistTemplates: { templates: [{ id: 't' }] },
    dofPresets: {
      presets: [
        { id: 'p', name: 'old' },
        { id: 'q', name: 'imported' },
      ],
    },
    deviceLibrary: {
      items: [{ id: 'd' }],
      favoriteIds: ['x', 'y'],
      stockOverrides: [{ stockDeviceId: 's', category: 'imported' }],
    },
    invoiceCounter: 3,
  })
  const merged = mergePayloads(current, imported)
  expect(merged).toMatchObject({
    contacts: [{ name: 'own' }, { id: 'b', name: 'imported' }, { name: 'no id' }, { id: 'c' }],
    bankTransactionLinks: [{ allocatedAmount: 80 }],
    preferences: { theme: 'dark', locale: 'de', budgetTemplates: [{ name: 'own' }, { id: 'c' }] },
    checklistTemplates: { templates: [{ id: 't' }] },
    dofPresets: { presets: [{ name: 'own' }, { name: 'imported' }] },
    deviceLibrary: {
      items: [{ id: 'd' }],
      favoriteIds: ['x', 'y'],
      stockOverrides: [{ category: 'imported' }],
    },
    invoiceCounter: 7,
  })
  expect(merged.contacts[2]?.id).toBeTruthy()
})
