/*
 * Runs the edited row against the real project store and its history, with only the sign-in and
 * status contexts faked. Each test creates a project, opens its history, renders the row, fires
 * change events as typing would and then reads the store. The order matters: the history is opened
 * before anything is typed, and undo runs inside `act` because the row on screen follows the
 * store.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useMemo, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { createProject, findProject, openHistory, undo, useGearItem } from '@/core/projects'
import { projectHolder } from '@/core/projects/gearHolders'
import { appStore, getAppState } from '@/core/state'
import { type AuthSlice, appContexts, type UiSlice } from '@/shared/contexts/appContexts'
import { useGearListActions } from '../actions/useGearListActions'
import { createGearListStore, GearListContext } from '../gearListView'
import { RowFields } from './RowFields'

/**
 * Nobody is signed in, and status messages go nowhere; the fields need both contexts to be there.
 */
const show = (projectId: string) =>
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <appContexts.ui value={{ setStatus: (_: string) => {} } as UiSlice}>
        <EditedRow projectId={projectId} />
      </appContexts.ui>
    </appContexts.auth>,
  )

/**
 * Reads the item from the store again after each write, as the real list does, so the fields get
 * their new value back as a prop. The id 'tape' is fixed here, which is why each test gives its
 * item that id.
 */
function EditedRow({ projectId }: { projectId: string }) {
  const [view] = useState(createGearListStore)
  const holder = useMemo(() => projectHolder(projectId), [projectId])
  const actions = useGearListActions(holder, view)
  const context = useMemo(() => ({ holder, view, actions }), [holder, view, actions])
  const item = useGearItem(projectId, 'tape')
  return (
    <GearListContext value={context}>{item && <RowFields item={item} field="details" />}</GearListContext>
  )
}

it('writes the state once for each letter of the details, and takes them back in one step', () => {
  const tape = { id: 'tape', name: 'Tape', quantity: 1, details: '', deviceLibraryItemId: 'device' }
  const { id } = createProject({ categories: [{ id: 'c', name: 'Consumables', items: [tape] }] })
  openHistory(id)
  show(id)
  // Subscribed after rendering and stopped before the undo, so that only the writes caused by
  // typing are counted.
  const onWrite = vi.fn()
  const stop = appStore.subscribe(onWrite)
  for (const value of ['b', 'bl']) fireEvent.change(screen.getByLabelText('Details'), { target: { value } })
  stop()

  expect(onWrite).toHaveBeenCalledTimes(2)
  // The array has to match in length too: two letters, but a single history entry with the final
  // text.
  expect(getAppState().history.items).toMatchObject([{ name: 'Tape', details: 'bl' }])
  let undone = null as ReturnType<typeof undo>
  act(() => {
    undone = undo()
  })
  expect(undone).toMatchObject({ description: 'Edit Tape' })
  expect(findProject(id)?.categories[0]?.items[0]?.details).toBe('')
})

it('keeps its quantity when somebody scans a bar code into it, also after undo', () => {
  // The shares add up to the quantity, 2 + 1 = 3, so a changed quantity that left them behind, or
  // the reverse, would show.
  const providerAssignments = [
    { id: 'a', type: 'rental', quantity: 2 },
    { id: 'b', type: 'client', quantity: 1 },
  ]
  const hood = { id: 'tape', name: 'Sun hood', quantity: 3, details: '', providerAssignments }
  const { id } = createProject({ categories: [{ id: 'c', name: 'Monitors', items: [hood] }] })
  openHistory(id)
  show(id)
  const field = screen.getByLabelText('Quantity')
  const code = '4012345678901'
  // Grows the value as a scanner does: '4', '40', '401', '4012' and on to all 13 digits. The short
  // ones are possible quantities and reach the row before the number gets too large.
  for (let length = 1; length <= code.length; length++)
    fireEvent.change(field, { target: { value: code.slice(0, length) } })
  const row = () => findProject(id)?.categories[0]?.items[0]
  expect(row()).toMatchObject({ quantity: 3, providerAssignments })
  // The quantities passed through on the way must not come back with undo.
  act(() => void undo())
  expect(row()).toMatchObject({ quantity: 3, providerAssignments })
})
