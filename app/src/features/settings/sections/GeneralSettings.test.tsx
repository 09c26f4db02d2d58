import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { setPreferences } from '@/core/state'
import { appContexts, type SyncSlice, type UiSlice } from '@/shared/contexts/appContexts'
import GeneralSettings from './GeneralSettings'

it('offers the currency of new papers for gear and budgets, too', () => {
  setPreferences({ financials: { currency: 'CHF' } })
  render(
    <appContexts.ui value={{} as UiSlice}>
      <appContexts.sync value={{} as SyncSlice}>
        <GeneralSettings />
      </appContexts.sync>
    </appContexts.ui>,
  )
  expect(screen.getByRole('radio', { name: 'CHF' })).not.toBeChecked()
})
