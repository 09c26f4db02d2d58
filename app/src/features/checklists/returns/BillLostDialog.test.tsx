import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { ReturnRow } from '@/data/checklists'
import { loadDeviceCatalog } from '@/data/devices'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { BillLostDialog } from './BillLostDialog'

it('says that a price is the estimate of the device library until somebody names another one', async () => {
  const skerra = { id: 'skerra', name: 'Skerra', stockValue: 2900 }
  vi.stubGlobal('fetch', async () => Response.json({ monitors: { Skerra: skerra } }))
  await loadDeviceCatalog()
  const library = { stockDeviceLibrary: [skerra], catalogLoading: false } as unknown as DevicesSlice
  const ownedGear = [{ id: 'm', label: 'Monitor', device_library_item_id: 'skerra' }]
  replaceAppState({ ...getAppState(), ownedGear })
  const rows = [{ list: 'owned', id: 'm', name: 'Monitor', quantity: 1 }] as ReturnRow[]
  render(
    <appContexts.devices value={library}>
      <MemoryRouter>
        <BillLostDialog projectId="" rows={rows} onBilled={() => {}} onClose={() => {}} />
      </MemoryRouter>
    </appContexts.devices>,
  )
  const price = screen.getByRole('textbox', { name: /^Monitor/ })
  expect(price).toHaveAccessibleDescription(/Estimated/)
  fireEvent.change(price, { target: { value: '1500' } })
  expect(price).not.toHaveAccessibleDescription(/Estimated/)
})
