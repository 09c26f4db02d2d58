/*
 * Runs the camera logs page on the app state and checks what it stores and shows when colleagues
 * interfere, a form is left, a button is pressed twice or a filter is on. `open` replaces the
 * state with a single project and renders the page, `edit` changes the takes from outside while it
 * is open, and `takes` reads the result back. The last two work on the project `night` only, so
 * tests that use them must open that one.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter, Route, Routes } from 'react-router'
import { expect, it } from 'vitest'
import { findProject, updateProject } from '@/core/projects'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { toIsoDay } from '@/shared/utils/dates'
import CameraLogsTab from './CameraLogsTab'

const take = {
  id: 'two',
  createdAt: '2026-02-18T10:00',
  date: '2026-02-18',
  scene: '12',
  take: '2',
  camera: 'A',
}
const takes = () => findProject('night')?.cameraLogs
/** Opens the takes of a project. */
function open(id: string, cameraLogs: CameraLogRow[]) {
  const project = { id, name: 'Night', categories: [], temporaryGear: [], cameraLogs }
  replaceAppState({ ...createEmptyState(), projects: [project as never] })
  return render(
    <MemoryRouter initialEntries={[`/project/${id}`]}>
      <Routes>
        <Route path="/project/:projectId" element={<CameraLogsTab projectId={id} />} />
      </Routes>
    </MemoryRouter>,
  )
}

/** What a colleague does while the form is open. */
const edit = (change: (rows: CameraLogRow[]) => CameraLogRow[]) =>
  act(async () => {
    updateProject('night', (project) => ({ ...project, cameraLogs: change(project.cameraLogs ?? []) }))
  })

it.each([
  [
    'corrects it',
    (rows: CameraLogRow[]) => rows.map((row) => ({ ...row, lens: '50 mm' })),
    { lens: '50 mm' },
  ],
  ['deletes it', () => [], { lens: '40 mm' }],
])('saves only the note of a take while a colleague %s', async (_case, change, expected) => {
  // Only the note is typed here. A lens that a colleague sets to 50 mm must therefore survive the
  // save, while after a deletion the save has to bring back the whole take with its 40 mm.
  open('night', [{ ...take, lens: '40 mm' }])
  fireEvent.click(screen.getAllByText('40 mm')[0] as HTMLElement)
  fireEvent.change(screen.getByLabelText('Notes'), { target: { value: 'Good one' } })
  await edit(change)
  // The notice is expected just when the colleague's change leaves no rows.
  expect(screen.queryByText(/This was deleted meanwhile/) !== null).toBe(!change([take]).length)
  await act(async () => fireEvent.click(screen.getByText('Save')))
  expect(takes()).toMatchObject([{ id: 'two', take: '2', notes: 'Good one', ...expected }])
})

it('keeps what was typed about a new take for its own project', () => {
  const typeAndLeave = () => {
    fireEvent.change(screen.getByLabelText('Notes'), { target: { value: 'Confidential' } })
    // The page goes away without a save, so the text can only come back from a kept draft.
    fireEvent(window, new Event('pagehide'))
  }
  const notesIn = (id: string) => {
    open(id, [])
    fireEvent.click(screen.getByText('Log first take'))
    return (screen.getByLabelText('Notes') as HTMLTextAreaElement).value
  }
  notesIn('night')
  typeAndLeave()
  cleanup()
  expect(notesIn('day')).toBe('')
  cleanup()
  expect(notesIn('night')).toBe('Confidential')
})

it.each(['2', 'PU'])(
  'logs one take after take %s with a double tap, and the next one after a moment',
  (name) => {
    open('night', [{ ...take, take: name }])
    const log = (timeStamp: number) => {
      const press = new MouseEvent('click', { bubbles: true })
      // `timeStamp` is read-only on an event, so it is redefined to set the time between presses
      // without waiting.
      Object.defineProperty(press, 'timeStamp', { value: timeStamp })
      fireEvent(screen.getByText(/^Log take/), press)
      return takes()?.length
    }
    // One take exists at the start. The press at 5000 ms makes two, the one 300 ms later adds
    // nothing, and the one at 7000 ms makes three.
    expect([log(5000), log(5300), log(7000)]).toEqual([2, 2, 3])
  },
)

it('counts on from the take of a colleague whose clock is ahead', () => {
  // Ten minutes ahead. Take 3 is then logged with an earlier time than take 2, and still the next
  // one offered has to be 4.
  const createdAt = new Date(Date.now() + 600_000).toISOString()
  open('night', [{ ...take, createdAt }])
  fireEvent.click(screen.getByText('Log take 3'))
  expect(screen.queryByText('Log take 4')).not.toBeNull()
})

it('keeps and marks takes that several people have logged under one number without a network', async () => {
  // The same number on cameras A and B is no clash.
  open('night', [take, { ...take, id: 'b', camera: 'B' }])
  expect(screen.queryByText('Number twice')).toBeNull()
  // Camera `a ` counts as A, so `two`, `three` and `four` share take 2 and get a mark each. With
  // the take of camera B that makes four rows and three marks.
  await edit((rows) => [...rows, { ...take, id: 'three' }, { ...take, id: 'four', camera: 'a ' }])
  expect([takes()?.length, screen.getAllByText('Number twice').length]).toEqual([4, 3])
  await edit((rows) =>
    rows.map((row) => (row.id === 'b' || row.id === 'two' ? row : { ...row, take: row.id })),
  )
  expect(screen.queryByText('Number twice')).toBeNull()
})

// A page that stays open overnight still shows the day before.
it.each([/^Today/, /18 Feb/])('shows one day with each new take, after %s was chosen', async (chosen) => {
  open('night', [
    { ...take, id: 'old' },
    { ...take, date: toIsoDay() },
  ])
  const day = screen.getByRole('combobox', { name: 'Date' })
  await userEvent.click(day)
  await userEvent.click(screen.getByRole('option', { name: chosen }))
  const circled = screen.getByRole('button', { name: 'Circled takes only' })
  fireEvent.click(circled)
  // Either filter could hide the new take, so logging it has to move the day to today and release
  // the circled ones.
  fireEvent.click(screen.getByText('Log take 3'))
  expect(day).toHaveTextContent(/^Today/)
  expect(circled).toHaveAttribute('aria-pressed', 'false')
})
