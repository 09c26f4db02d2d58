/*
 * Checks when the button from `undoLast` takes a step back and when it refuses. The tests begin
 * with `rename`, which makes the button directly after the renaming, because `undoLast` remembers
 * the last step at the moment it is called.
 */
import { expect, it } from 'vitest'
import { createProject, findProject, openHistory, updateProject } from '@/core/projects'
import { addRecord, getRecords } from '@/core/records'
import { shots } from '@/data/records/shots'
import { toastStore } from '@/shared/services/showToast'
import { undoLast } from './undoLast'

const t = (_key: string, text: string) => text

/** Pia has renamed a project, and the toast about it offers the way back. */
function rename() {
  const { id } = createProject({ name: 'Ufer', client: 'Kranich' })
  openHistory(id)
  updateProject(id, (project) => ({ ...project, name: 'Ufre' }))
  return { id, button: undoLast(t) }
}

it('takes a step back although a colleague has changed something else since', () => {
  const { id, button } = rename()
  // Passed as received, this doesn't count as a later step of one's own, and undo leaves 'Reiher'
  // in place.
  updateProject(id, (project) => ({ ...project, client: 'Reiher' }), { received: true })
  button.onClick()
  expect(findProject(id)).toMatchObject({ name: 'Ufer', client: 'Reiher' })
})

it('takes a step back from another page, once its project is closed', () => {
  const { id, button } = rename()
  openHistory(null)
  button.onClick()
  expect(findProject(id)?.name).toBe('Ufer')
})

it('asks for later steps first, also where they changed no field of the project', () => {
  const { id, button } = rename()
  // The shot refers to the project only by `project_id`, yet it is a later step, so the press
  // changes neither name nor shot.
  addRecord(shots, { project_id: id, scene_number: '1', shot_number: '1', sort_index: 'a' })
  button.onClick()
  expect(findProject(id)?.name).toBe('Ufre')
  expect(getRecords(shots)).toHaveLength(1)
  expect(toastStore.getState().at(-1)?.message).toBe('Undo your later changes first.')
})
