/*
 * Checks that pictures which finish saving out of order all end up in the storyboard, and that the
 * form can't be saved before the last one is there. `saveFrames` is replaced by promises that the
 * test settles by hand, while the draft, the dialog and the field are the real ones.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import type { MediaAsset } from '@/data/records/shots'
import { FormDialog } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { FramesField } from './FramesField'

/**
 * `vi.mock` is moved above the imports, so the function it hands out has to be hoisted too.
 */
const saveFrames = vi.hoisted(() => vi.fn())
vi.mock('@/core/preproduction', () => ({ saveFrames }))

const frame = (id: string): MediaAsset => ({ id, url: `https://pictures.example/${id}.webp` })
const shot = { id: 'shot', frames: [frame('first')] }

function Form({ save }: { save: (changes: object) => void }) {
  const form = useDraft(shot, { name: null, save })
  return (
    <FormDialog form={form} title="Shot" onClose={() => {}}>
      <FramesField
        frames={form.values.frames}
        onChange={(change) => form.set(({ frames }) => ({ frames: change(frames) }))}
      />
    </FormDialog>
  )
}

it('keeps every picture of a storyboard, whichever is ready first, and saves the shot with all of them', async () => {
  const ready = new Map<string, () => void>()
  // The file's name becomes the frame's id and the key under which its promise can be settled.
  saveFrames.mockImplementation(([{ name }]: [File]) => {
    const saved = { frames: [frame(name)], failed: 0 }
    return new Promise((resolve) => ready.set(name, () => resolve(saved)))
  })
  const save = vi.fn()
  render(<Form save={save} />)
  for (const name of ['large', 'small'])
    fireEvent.change(screen.getByLabelText('Storyboard', { selector: 'input' }), {
      target: { files: [new File(['picture'], name)] },
    })
  // The picture chosen last is ready first, while "large" is still pending.
  await act(async () => ready.get('small')?.())
  await userEvent.click(screen.getByRole('button', { name: 'Save' }))
  // One picture is still being saved, so the press on Save must not get through.
  expect(save).not.toHaveBeenCalled()

  await act(async () => ready.get('large')?.())
  await userEvent.click(screen.getByRole('button', { name: 'Save' }))
  const [{ frames }] = save.mock.lastCall ?? []
  // New frames follow in the order in which they became ready, after the one that was there.
  expect(frames.map(({ id }: MediaAsset) => id)).toEqual(['first', 'small', 'large'])
})
