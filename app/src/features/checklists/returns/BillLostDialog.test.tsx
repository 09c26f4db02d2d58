import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { ReturnRow } from '@/data/checklists'
import { loadDeviceCatalog } from '@/data/devices'
import { BillLostDialog } from './BillLostDialog'

it('says that a price is the estimate of the device library until somebody names another one', async () => {
  const catalog = { monitors: { Skerra: { id: 'skerra', name: 'Skerra', stockValue: 2900 } } }
  vi.stubGlobal('fetch', async () => Response.json(catalog))
  await loadDeviceCatalog()
  const ownedGear = [{ id: 'm', label: 'Monitor', device_library_item_id: 'skerra' }]
  replaceAppState({ ...getAppState(), ownedGear })
  const rows = [{ list: 'owned', id: 'm', name: 'Monitor', quantity: 1 }] as ReturnRow[]
  render(
    <MemoryRouter>
      <BillLostDialog projectId="" rows={rows} onBilled={() => {}} onClose={() => {}} />
    </MemoryRouter>,
  )
  const price = screen.getByRole('textbox', { name: /^Monitor/ })
  expect(price).toHaveAccessibleDescription(/Estimated/)
  fireEvent.change(price, { target: { value: '1500' } })
  expect(price).not.toHaveAccessibleDescription(/Estimated/)
})
