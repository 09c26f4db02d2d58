import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord } from '@/core/records'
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
  expect(topForm()?.hasChanges()).toBe(false)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Rain on tin.\nPiet waits.' } })
  // What leads to another page asks the form by this.
  expect(topForm()?.hasChanges()).toBe(true)
  fireEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  expect(await screen.findByRole('alertdialog')).toBeVisible()
  expect(close).not.toHaveBeenCalled()
  fireEvent.click(screen.getByRole('button', { name: 'Keep editing' }))
  fireEvent.click(screen.getByRole('button', { name: 'Save text' }))
  await vi.waitFor(() => expect(close).toHaveBeenCalled())
  expect(getRecord(scenes, scene.id)?.body_text).toContain('Piet waits.')
})
