/*
 * Renders the delivery note of a rental with two cameras, one available and one in maintenance,
 * and expects the workshop hint to appear for one of them.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord } from '@/core/records'
import { createSubrental } from '@/core/rental'
import { ownedGear } from '@/data/records/ownedGear'
import { type AuthSlice, appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import NoteDialog from './NoteDialog'

it('says of gear that goes out when it is in the workshop', () => {
  const items = ['available', 'maintenance'].map((status) => {
    const { id } = addRecord(ownedGear, { label: `Camera, ${status}`, status })
    // The id of the stored gear goes into gear_id, too: through it the note finds the gear and its
    // status.
    return { id, gear_id: id, name: `Camera, ${status}`, quantity: 1 }
  })
  const rental = createSubrental({ status: 'accepted', items })
  const nothing = () => {}
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <appContexts.devices value={{ stockDeviceLibrary: [] } as unknown as DevicesSlice}>
        <NoteDialog
          rental={rental}
          kind="delivery"
          isCovered={false}
          onEditItems={nothing}
          onClose={nothing}
        />
      </appContexts.devices>
    </appContexts.auth>,
  )
  // Exactly one hit matters: two would mean that the available camera is flagged as well.
  expect(screen.getAllByText('In the workshop')).toHaveLength(1)
})
