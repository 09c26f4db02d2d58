/*
 * Takes a form dialog and its draft through typing, merging, checking, leaving, restoring and
 * saving. `Editor` holds the open state and puts the text "Closed" in place of the dialog, which
 * tests await as proof that `onClose` ran. `Form` ties the draft to the fields, and the tests look
 * at what reaches `save`. Unsaved text can outlive an unmount, so session storage is emptied
 * before each test.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { topForm } from '@/shared/utils/openForms'
import { FormDialog, TextField } from '.'

interface Lens {
  id: string
  name: string
  notes?: string
  marks: { id: string; text: string }[]
}
const lens: Lens = { id: 'l1', name: 'Velden 50', marks: [{ id: 'a', text: 'Near' }] }

interface EditorProps {
  lens?: Lens | readonly Lens[]
  /**
   * An answer of `false`, also from a promise, keeps the dialog open; `undefined` counts as saved.
   */
  save?: (changes: Partial<Lens>) => unknown
  savesItself?: boolean
}

function Editor({ lens: edited = lens, save = () => {}, savesItself }: EditorProps) {
  const [isOpen, setIsOpen] = useState(true)
  return isOpen ? (
    <Form {...{ lens: edited, save, savesItself }} onClose={() => setIsOpen(false)} />
  ) : (
    'Closed'
  )
}

/**
 * Apart from `Editor`, so that the draft hook mounts and unmounts together with the dialog.
 */
function Form({
  lens: edited,
  save,
  savesItself,
  onClose,
}: Required<Pick<EditorProps, 'lens' | 'save'>> & EditorProps & { onClose: () => void }) {
  const form = useDraft<Lens>(edited, {
    name: 'lens',
    // Only an empty string is an error; for any other name the entry is `false`.
    check: ({ name }) => ({ name: name === '' && 'Name it.' }),
    save: (changes) => save(changes),
    savesItself,
  })
  // Builds on the marks the draft holds at that moment. The id is fixed, so a second press in one
  // form would give two marks the same id.
  const addMark = () => form.set(({ marks }) => ({ marks: [...marks, { id: 'b', text: 'Far' }] }))
  return (
    <FormDialog form={form} title="Edit lens" onClose={onClose}>
      <TextField label="Name" {...form.field('name')} />
      <TextField label="Notes" {...form.field('notes')} />
      <button type="button" onClick={addMark}>
        Mark
      </button>
    </FormDialog>
  )
}

/**
 * Sets the whole value in one event: it replaces what is there, and '' empties the field.
 */
const type = (label: string, text: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } })
const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))

beforeEach(() => sessionStorage.clear())

it('saves what was changed here on top of what others have changed meanwhile', async () => {
  const save = vi.fn()
  const view = render(<Editor save={save} />)
  type('Notes', 'Soft at the edge')
  await press('Mark')
  // Somebody else put `c` in front while `b` was added here: the merged list has to be c, a, b.
  const marks = [{ id: 'c', text: 'Macro' }, ...lens.marks]
  view.rerender(<Editor save={save} lens={{ ...lens, name: 'Velden 50 mm', marks }} />)
  expect(screen.getByLabelText('Name')).toHaveValue('Velden 50 mm')
  await press('Save')
  // `name` is absent because it was changed elsewhere, not in this form.
  expect(save).toHaveBeenCalledWith({
    notes: 'Soft at the edge',
    marks: [...marks, { id: 'b', text: 'Far' }],
  })
  expect(await screen.findByText('Closed')).toBeInTheDocument()
})

it('says what is missing after the first try, and stays open when saving fails', async () => {
  // Resolving to `false` stands for a save that failed without throwing.
  const save = vi.fn(async () => false)
  render(<Editor save={save} />)
  type('Name', '')
  expect(screen.queryByText('Name it.')).toBeNull()
  await press('Save')
  expect(screen.getByText('Name it.')).toBeInTheDocument()
  // A refused save moves the focus to the field at fault, some time after the press.
  await waitFor(() => expect(screen.getByLabelText('Name')).toHaveFocus())
  type('Name', 'Velden')
  await press('Save')
  expect(await screen.findByText('That was not saved. Try again.')).toBeInTheDocument()
  expect(screen.getByLabelText('Name')).toHaveValue('Velden')
})

it.each([
  ['X', () => press('Close')],
  ['Cancel', () => press('Cancel')],
  ['Escape in a field', () => userEvent.type(screen.getByLabelText('Notes'), '{Escape}')],
  ['Back', async () => topForm()?.leave()],
])('asks before typed text is lost by %s, and only then', async (_, leave) => {
  const view = render(<Editor />)
  type('Notes', 'Soft')
  await leave()
  await press('Keep editing')
  expect(screen.getByLabelText('Notes')).toHaveValue('Soft')
  await leave()
  await press('Discard')
  expect(await screen.findByText('Closed')).toBeInTheDocument()
  view.unmount()
  // A fresh mount shows that discarding removed the kept draft too; unchanged, the form then
  // closes without a question.
  render(<Editor />)
  expect(screen.getByLabelText('Notes')).toHaveValue('')
  await leave()
  expect(await screen.findByText('Closed')).toBeInTheDocument()
})

it('begins with what was typed before a reload', async () => {
  const view = render(<Editor />)
  type('Notes', 'Soft')
  // A reload sends this event while the page still stands, so it has to come before the unmount.
  window.dispatchEvent(new Event('pagehide'))
  view.unmount()
  render(<Editor />)
  expect(screen.getByLabelText('Notes')).toHaveValue('Soft')
  await waitFor(() => expect(screen.getByLabelText('Name')).toHaveFocus())
  // Pressed by keyboard, so the focus starts on the button and must move to the first field.
  screen.getByRole('button', { name: 'Start over' }).focus()
  await userEvent.keyboard('{Enter}')
  expect(screen.getByLabelText('Notes')).toHaveValue('')
  await waitFor(() => expect(screen.getByLabelText('Name')).toHaveFocus())
})

it('writes to several records only what somebody gave them here', async () => {
  const save = vi.fn()
  // The two names differ, so the field shows neither and stays empty.
  render(<Editor save={save} lens={[lens, { ...lens, id: 'l2', name: 'Velden 85', notes: 'Soft' }]} />)
  expect(screen.getByLabelText('Name')).toHaveValue('')
  type('Notes', 'x')
  // Typed and emptied again still counts as given: `notes: ''` is saved, while the untouched empty
  // name is left out.
  type('Notes', '')
  await press('Save')
  expect(save).toHaveBeenCalledWith({ notes: '' })
})

it('saves by itself, at the latest when it closes', async () => {
  const save = vi.fn()
  render(<Editor save={save} savesItself />)
  type('Notes', 'Soft')
  await press('Close')
  // Exactly once: closing must not repeat a save already made, nor lose one still due.
  expect(save).toHaveBeenCalledExactlyOnceWith({ notes: 'Soft' })
  expect(await screen.findByText('Closed')).toBeInTheDocument()
})

it('does its work once, however often somebody presses Enter before that is done', async () => {
  let finish: (isDone: boolean) => void = () => {}
  // The executor runs at once, so `finish` is the real resolver before anything calls it.
  const running = new Promise<boolean>((resolve) => {
    finish = resolve
  })
  const submit = vi.fn(() => running)
  const close = vi.fn()
  render(
    <FormDialog form={{ isChanged: false, submit }} title="Add lines" action="Add" onClose={close}>
      <TextField label="From" value="" onChange={() => {}} />
    </FormDialog>,
  )
  await press('Add')
  // The promise is still pending here, so this second press must not submit again.
  await press('Add')
  expect(submit).toHaveBeenCalledOnce()
  finish(true)
  await waitFor(() => expect(close).toHaveBeenCalledOnce())
})

it('says that typed text can’t be saved once its person may only read, and nothing to whoever never could', async () => {
  const withRight = (mayEdit: boolean) => (
    <ReadOnly value={!mayEdit}>
      <Editor />
    </ReadOnly>
  )
  const { rerender, unmount } = render(withRight(true))
  rerender(withRight(false))
  // Nothing was typed yet, so losing the right to edit costs nothing and stays unmentioned.
  expect(screen.queryByText(/can’t be saved/)).toBeNull()
  rerender(withRight(true))
  type('Name', 'Velden 75')
  rerender(withRight(false))
  expect(screen.getByText(/can’t be saved/)).toBeInTheDocument()
  expect(screen.getByLabelText('Name')).toHaveValue('Velden 75')
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull()
  unmount()
  // Otherwise the text typed above could come back as a draft, and the last form would not be that
  // of somebody who never typed.
  sessionStorage.clear()
  render(withRight(false))
  expect(screen.queryByText(/can’t be saved/)).toBeNull()
})
