import { act, fireEvent, render, screen } from '@testing-library/react'
import { useMemo, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { createProject, findProject, openHistory, undo, useGearItem } from '@/core/projects'
import { appStore, getAppState } from '@/core/state'
import { type AuthSlice, appContexts, type UiSlice } from '@/shared/contexts/appContexts'
import { useGearListActions } from '../actions/useGearListActions'
import { createGearListStore, GearListContext } from '../gearListView'
import { RowFields } from './RowFields'

function EditedRow({ projectId }: { projectId: string }) {
  const [view] = useState(createGearListStore)
  const actions = useGearListActions(projectId, view)
  const context = useMemo(() => ({ projectId, view, actions }), [projectId, view, actions])
  const item = useGearItem(projectId, 'tape')
  return (
    <GearListContext value={context}>
      {item && <RowFields item={item} categoryId="c" field="details" />}
    </GearListContext>
  )
}

it('writes the state once for each letter of the details, and takes them back in one step', () => {
  const tape = { id: 'tape', name: 'Tape', quantity: 1, details: '', deviceLibraryItemId: 'device' }
  const { id } = createProject({ categories: [{ id: 'c', name: 'Consumables', items: [tape] }] })
  openHistory(id)
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <appContexts.ui value={{ setStatus: (_: string) => {} } as UiSlice}>
        <EditedRow projectId={id} />
      </appContexts.ui>
    </appContexts.auth>,
  )
  const onWrite = vi.fn()
  const stop = appStore.subscribe(onWrite)
  for (const value of ['b', 'bl']) fireEvent.change(screen.getByLabelText('Details'), { target: { value } })
  stop()

  expect(onWrite).toHaveBeenCalledTimes(2)
  expect(getAppState().history.items).toMatchObject([{ name: 'Tape', details: 'bl' }])
  let undone = null as ReturnType<typeof undo>
  act(() => {
    undone = undo()
  })
  expect(undone).toMatchObject({ description: 'Edit Tape' })
  expect(findProject(id)?.categories[0]?.items[0]?.details).toBe('')
})
