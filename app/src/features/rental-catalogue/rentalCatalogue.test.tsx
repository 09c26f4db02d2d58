import { render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter, Route, Routes } from 'react-router'
import { expect, it, vi } from 'vitest'
import type { CataloguePayload } from '@/data/rental-houses'
import { GearRequestContext, type GearRequestPort } from '@/shared/contexts/registries'
import { ThemeContext } from '@/shared/contexts/ThemeContext'
import PublicRentalCatalogRoute from './PublicRentalCatalogRoute'

const item = { category: 'lenses', note: '', components: [] }
const catalogue: CataloguePayload = {
  houseName: 'Kranich',
  company: { website: 'javascript:alert(1)' },
  items: [
    { ...item, id: 'lens', name: 'Velden 50', quantity: 2 },
    { ...item, id: 'dolly', name: 'Dolly', quantity: 1 },
    {
      id: 'set:kit',
      type: 'set',
      name: 'Kit',
      category: 'lenses',
      quantity: 1,
      deviceLibraryItemId: null,
      subItems: [
        { id: 'lens', name: 'Velden 50', quantity: 1, deviceLibraryItemId: null },
        { id: 'dolly', name: 'Dolly', quantity: 1, deviceLibraryItemId: null },
      ],
    },
  ],
  categoryOrder: ['lenses'],
}
vi.mock('@/core/collab/askCollab', () => ({ askCollab: async () => catalogue }))

const show = (port?: GearRequestPort) =>
  render(
    <ThemeContext value={{ theme: 'light', setTheme: () => {}, darken: () => () => {} }}>
      <GearRequestContext value={port && (async () => port)}>
        <MemoryRouter initialEntries={['/rh/kranich']}>
          <Routes>
            <Route path="/rh/*" element={<PublicRentalCatalogRoute />} />
          </Routes>
        </MemoryRouter>
      </GearRequestContext>
    </ThemeContext>,
  )

it('offers no request as long as nobody takes one, and follows no address that would run code', async () => {
  show()
  expect(await screen.findByText('Velden 50')).toBeInTheDocument()
  expect(screen.queryByRole('button', { name: 'Add Velden 50' })).toBeNull()
  expect(screen.getByText('javascript:alert(1)').closest('a')).toBeNull()
})

it('sends what a visitor has chosen, with who asks and for when', async () => {
  const user = userEvent.setup()
  const sendGearRequest = vi.fn(async () => {})
  show({ sendGearRequest })
  await user.click(await screen.findByRole('button', { name: 'Add Velden 50' }))
  await user.click(screen.getByRole('button', { name: 'Request gear' }))
  const form = within(await screen.findByRole('dialog'))
  await user.type(form.getByLabelText('Name'), 'Ivo')
  await user.click(form.getByRole('button', { name: 'Send request' }))
  expect(sendGearRequest).not.toHaveBeenCalled()
  await user.type(form.getByLabelText('Email'), 'ivo@a.example')
  await user.type(form.getByLabelText('First shoot day'), '2026-03-02')
  await user.type(form.getByLabelText('Last shoot day'), '2026-03-04')
  await user.click(form.getByRole('button', { name: 'Send request' }))
  expect(sendGearRequest).toHaveBeenCalledWith(
    'kranich',
    expect.objectContaining({
      requester_name: 'Ivo',
      shoot_end: '2026-03-04',
      requested_items: [{ name: 'Velden 50', quantity: 1, owned_gear_id: 'lens' }],
    }),
  )
})

it('offers no unit twice, by itself and in a set', async () => {
  const user = userEvent.setup()
  show({ sendGearRequest: async () => {} })
  await user.click(await screen.findByRole('button', { name: 'Add Kit' }))
  expect(screen.queryByRole('button', { name: 'Add Dolly' })).toBeNull()
  await user.click(screen.getByRole('button', { name: 'Add Velden 50' }))
  for (const more of screen.getAllByRole('button', { name: 'One more' })) expect(more).toBeDisabled()
  await user.click(screen.getByRole('button', { name: 'Remove Kit' }))
  await user.click(screen.getByRole('button', { name: 'Add Dolly' }))
  expect(screen.queryByRole('button', { name: 'Add Kit' })).toBeNull()
})
