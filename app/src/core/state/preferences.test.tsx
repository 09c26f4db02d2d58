import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { defaultCompanyIdOf } from '@/data/companies'
import { companies } from '@/data/records/companies'
import { formatCurrency } from '@/shared/utils/currency'
import { addRecord } from '../records'
import { getAppState, setPlannerPreference, setPreferences, usePlannerPreferences, useUserCurrency } from '.'

it('paints tapes and formats amounts as the user prefers', () => {
  const tapeOfA = () => document.documentElement.style.getPropertyValue('--v2-camera-a')
  setPreferences({ cameraColors: { A: 'teal' }, currency: 'CHF' })
  expect([tapeOfA(), formatCurrency(5, null, { locale: 'en-US' })]).toEqual(['9 126 126', '5.00\u00a0CHF'])
  setPreferences({ cameraColors: { A: 'red' }, currency: null })
  expect([tapeOfA(), formatCurrency(5, null, { locale: 'en-US' })]).toEqual(['', '5.00\u00a0€'])
})

it('plans in the money of the papers until somebody chooses another', () => {
  const planned = () => formatCurrency(5, null, { locale: 'en-US' })
  setPreferences({ currency: null, financials: { currency: 'CHF' } })
  expect([planned(), renderHook(useUserCurrency).result.current]).toEqual(['5.00\u00a0CHF', 'CHF'])
  setPreferences({ currency: 'EUR' })
  expect(planned()).toBe('5.00\u00a0€')
  // Of several businesses the first one counts, whichever books are open.
  setPreferences({ currency: null })
  const first = { id: defaultCompanyIdOf('mira'), ownerUid: 'mira', currency: 'GBP' }
  for (const company of [{ id: 'other', currency: 'USD' }, first]) addRecord(companies, company)
  expect(planned()).toBe('5.00\u00a0£')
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
