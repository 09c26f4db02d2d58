/*
 * Checks the text form of a scene against the record store. The first test follows a changed text
 * through the question on cancelling to saving; the second changes the record while the form holds
 * typed text and expects both changes in the result. The form is typed in as plain lines, while
 * the record holds HTML with a div for each line.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, updateRecord, useRecord } from '@/core/records'
import { scenes } from '@/data/records/scenes'
import { topForm } from '@/shared/utils/openForms'
import { SceneTextForm } from './SceneTextForm'

it('loses no typed scene without a question, and saves it', async () => {
  const scene = addRecord(scenes, {
    project_id: 'p',
    scene_number: '44',
    heading: '',
    body_text: '<div>Rain on tin.</div>',
  })
  const close = vi.fn()
  render(<SceneTextForm scene={scene} onClose={close} />, { wrapper: MemoryRouter })
  // An opened form without typing has nothing to lose, though its plain text differs from the
  // stored HTML.
  expect(topForm()?.hasChanges()).toBe(false)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Rain on tin.\nPiet waits.' } })
  // What leads to another page asks the form by this.
  expect(topForm()?.hasChanges()).toBe(true)
  fireEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  expect(await screen.findByRole('alertdialog')).toBeVisible()
  // Cancelling a changed form only asks; onClose has to wait for the answer.
  expect(close).not.toHaveBeenCalled()
  fireEvent.click(screen.getByRole('button', { name: 'Keep editing' }))
  fireEvent.click(screen.getByRole('button', { name: 'Save text' }))
  await vi.waitFor(() => expect(close).toHaveBeenCalled())
  expect(getRecord(scenes, scene.id)?.body_text).toContain('Piet waits.')
})

/**
 * Follows the record, so the form is rendered again with the new scene when somebody else writes
 * to it. A scene passed in just once would not show that case.
 */
function OpenScene({ id }: { id: string }) {
  const scene = useRecord(scenes, id)
  return scene && <SceneTextForm scene={scene} onClose={() => {}} />
}

it('keeps the lines that somebody else writes into the scene meanwhile', async () => {
  const { id } = addRecord(scenes, {
    project_id: 'p',
    scene_number: '45',
    heading: '',
    body_text: '<div>Rain on <mark>tin</mark>.</div><div>Piet waits.</div><div><br></div>',
  })
  render(<OpenScene id={id} />, { wrapper: MemoryRouter })
  // Only the second line changes. The mark around "tin" and the empty last line are not part of
  // what is typed.
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Rain on tin.\nPiet goes.' } })
  // The other change puts a line on top, which moves the edited one from second to third place.
  act(() => {
    const body_text =
      '<div>Night.</div><div>Rain on <mark>tin</mark>.</div><div>Piet waits.</div><div><br></div>'
    updateRecord(scenes, id, { body_text })
  })
  fireEvent.click(screen.getByRole('button', { name: 'Save text' }))
  // "Night." comes from the record and "Piet goes." from the form. The first typed line was not
  // changed, so it keeps its mark, and the empty div at the end stays.
  await vi.waitFor(() =>
    expect(getRecord(scenes, id)?.body_text).toBe(
      '<div>Night.</div><div>Rain on <mark>tin</mark>.</div><div>Piet goes.</div><div><br></div>',
    ),
  )
})
