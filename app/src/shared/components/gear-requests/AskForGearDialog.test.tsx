/*
 * Checks which boxes are ticked when the dialog opens, once for the owner of a shared project and
 * once for an editor. Both get the same project, connection and `shareId`; only the role in the
 * shared project record differs.
 */
import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { sharedProjects } from '@/data/records/sharedProjects'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import AskForGearDialog from './AskForGearDialog'

it.each([
  ['owner', [true, true]],
  ['editor', [false, true]],
])(
  'asks for what the %s of a shared project means, and not again for what a colleague has ordered',
  (role, ticked) => {
    // One id serves as row, assignment and owned gear, so `shareId="Stand"` points at the
    // assignment of the second row.
    const row = (id: string) => ({
      id,
      name: id,
      quantity: 1,
      providerAssignments: [
        { id, type: 'shared_connected_crew', _sharedFromUserId: 'ruth', ownedGearItemId: id },
      ],
    })
    const categories = [{ id: 'c', name: 'Light', items: [row('Lamp'), row('Stand')] }]
    const project = { id: 'p', name: 'Kaltes Ufer', categories, temporaryGear: [] }
    replaceAppState({ ...createEmptyState(), projects: [project] })
    addRecord(sharedProjects, { id: 'p', ownerUid: 'nele', role } as never)
    render(
      <appContexts.auth value={{ auth: { user: null } } as unknown as AuthSlice}>
        <AskForGearDialog projectId="p" ownerId="ruth" ownerName="Ruth" shareId="Stand" onClose={vi.fn()} />
      </appContexts.auth>,
    )
    // The boxes stand in the order Lamp, Stand. The owner starts with both, the editor with the
    // one that `shareId` names.
    const boxes = screen.getAllByRole<HTMLInputElement>('checkbox')
    expect(boxes.map(({ checked }) => checked)).toEqual(ticked)
  },
)
