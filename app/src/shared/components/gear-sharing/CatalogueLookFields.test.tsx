import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { buildSelfHouse } from '@/data/rental-houses'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { CatalogueLookFields } from './CatalogueLookFields'

it('offers all own gear for hiding, also where the page shows only sets, and calls it as its owner does', async () => {
  const devices = { stockDeviceLibrary: [{ id: 'velden', name: 'Velden 50' }], catalogLoading: false }
  replaceAppState({
    ...getAppState(),
    ownedGear: [
      { id: 'in-set', label: 'Tripod' },
      { id: 'hidden', device_library_item_id: 'velden' },
    ],
  })
  render(
    <appContexts.devices value={devices as unknown as DevicesSlice}>
      <CatalogueLookFields
        house={buildSelfHouse({ uid: 'u', hiddenItemIds: ['hidden'] }) as UserRentalHouse}
        payload={{ houseName: '', company: {}, items: [], categoryOrder: [] }}
        hasSets
      />
    </appContexts.devices>,
  )
  expect(screen.getByRole('button', { name: 'Show Velden 50 again' })).toBeVisible()
  await userEvent.click(screen.getByRole('combobox', { name: 'Hide an item' }))
  expect((await screen.findAllByRole('option')).map(({ textContent }) => textContent)).toEqual(['Tripod'])
})
