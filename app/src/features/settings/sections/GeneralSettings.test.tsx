/*
 * Checks that the currency of the issuer's papers is preselected for planning, and gives way once
 * a preference of its own is set.
 */
import { act, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { setPreferences } from '@/core/state'
import { appContexts, type SyncSlice, type UiSlice } from '@/shared/contexts/appContexts'
import GeneralSettings from './GeneralSettings'

it('plans gear and budgets in the currency of new papers until somebody chooses another', () => {
  setPreferences({ financials: { currency: 'CHF' } })
  render(
    <appContexts.ui value={{} as UiSlice}>
      <appContexts.sync value={{} as SyncSlice}>
        <GeneralSettings />
      </appContexts.sync>
    </appContexts.ui>,
  )
  expect(screen.getByRole('radio', { name: 'CHF' })).toBeChecked()
  // `act` lets the re-render finish before the next check. CHF must still be among the segments
  // then, or `getByRole` would throw.
  act(() => setPreferences({ currency: 'EUR' }))
  expect(screen.getByRole('radio', { name: 'CHF' })).not.toBeChecked()
})
