/*
 * Runs the dialog against the real record store and follows one order through three presses of
 * Add: the first makes the row, the second changes nothing, and the third, after the list was
 * emptied, makes an equal row again. The steps build on each other, so their order matters.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addRecord, getRecord, updateRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { OrderToProject } from './OrderToProject'

it('adds an order once, and says to everybody in a shared project whose the bought things are', () => {
  addRecord(projects, { id: 'p', name: 'Ufer', categories: [], temporaryGear: [] })
  const user = { uid: 'mira', displayName: 'Mira Vehling' }
  const order = { id: 'o', number: 1001, items: [{ productId: 'kimtech-box', quantity: 2 }] }
  // A function, so that each `rerender` gets a new element; React may skip rendering when it is
  // handed the very same one.
  const dialog = () => (
    <appContexts.auth value={{ auth: { user } } as AuthSlice}>
      <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
        <OrderToProject order={order as never} onClose={() => {}} />
      </appContexts.devices>
    </appContexts.auth>
  )
  const { rerender } = render(dialog(), { wrapper: MemoryRouter })
  fireEvent.click(screen.getByRole('button', { name: 'Add' }))
  const rows = () => getRecord(projects, 'p')?.categories.flatMap(({ items }) => items)
  expect(rows()).toMatchObject([
    { name: 'Kimtech Box', providerAssignments: [{ type: 'owned_user', quantity: 2, ownerUid: 'mira' }] },
  ])

  // Weeks later nobody knows any more whether it is there.
  rerender(dialog())
  expect(screen.getByText('This order is on the gear list already: Ufer')).toBeVisible()
  fireEvent.click(screen.getByRole('button', { name: 'Add' }))
  expect(rows()).toHaveLength(1)

  // Another device that adds it offline makes the same row and supplier: together they have one of each.
  const added = rows()
  // Emptying the list stands in for a device that has not seen the row yet.
  updateRecord(projects, 'p', (project) => ({ ...project, categories: [] }))
  rerender(dialog())
  fireEvent.click(screen.getByRole('button', { name: 'Add' }))
  // `toEqual` compares the ids too, so a random id on the row or its supplier would fail here.
  expect(rows()).toEqual(added)
})
