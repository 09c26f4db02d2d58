import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { formatCurrency } from '@/shared/utils/currency'
import { getAppState, setPlannerPreference, setPreferences, usePlannerPreferences } from '.'

it('paints tapes and formats amounts as the user prefers', () => {
  const tapeOfA = () => document.documentElement.style.getPropertyValue('--v2-camera-a')
  setPreferences({ cameraColors: { A: 'teal' }, currency: 'CHF' })
  expect([tapeOfA(), formatCurrency(5, null, { locale: 'en-US' })]).toEqual(['9 126 126', '5.00\u00a0CHF'])
  setPreferences({ cameraColors: { A: 'red' }, currency: null })
  expect([tapeOfA(), formatCurrency(5, null, { locale: 'en-US' })]).toEqual(['', '5.00\u00a0€'])
})

it('keeps what exports need in one field, and offers it beside the other preferences', () => {
  const exportPreferences: object = { ofNewerVersion: 1 }
  setPreferences({ showItemCounts: false, exportPreferences })
  setPlannerPreference('includeProjectNotes', false)
  expect(getAppState().preferences.exportPreferences).toEqual({
    ofNewerVersion: 1,
    includeProjectNotes: false,
  })
  expect(renderHook(usePlannerPreferences).result.current).toMatchObject({
    showItemCounts: false,
    includeProjectNotes: false,
    defaultFilenameFormat: '{projectName}_{date}',
  })
})
