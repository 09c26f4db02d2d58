/*
 * Plays two devices that write to one contact. `Editor` saves its draft into the record store by
 * itself, and the stored record comes back to it through `useRecord`. `type` stands for the person
 * at this form, `receive` for the other device, and the tests compare the field, the record and
 * the questions left over. Their order matters: what arrives between a change and its saving meets
 * an unsaved draft, what arrives later meets a saved one.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  addRecord,
  getLoaded,
  getRecord,
  loadRecords,
  receivedRecords,
  updateRecord,
  useRecord,
} from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { type Contact, contacts } from '@/data/records/contacts'
import { type SyncQuestion, syncQuestions } from '@/data/records/syncMarks'
import { syncEngineState } from '@/data/sync'
import { TextArea, TextField } from '@/shared/components'
import { useDraft } from './useDraft'

function Editor() {
  const contact = useRecord(contacts, 'ida') as Contact
  const form = useDraft<Contact>(contact, {
    name: null,
    savesItself: true,
    save: (changes) => void updateRecord(contacts, 'ida', changes),
  })
  return (
    <>
      <TextField label="Company" {...form.field('company')} />
      <TextArea label="Notes" {...form.field('notes')} />
      <TextField
        label="City"
        value={form.values.city ?? ''}
        onChange={(city) => form.set((all) => ({ ...all, city }))}
      />
      <button
        type="button"
        onClick={() =>
          form.set(({ certifications = [] }) => ({ certifications: [...certifications, 'truck'] }))
        }
      >
        Tag
      </button>
    </>
  )
}

const field = (label: string) => screen.getByLabelText(label)
const read = () => getRecord(contacts, 'ida') as Contact

/** What somebody types, and what has reached the record after a pause. */
async function type(label: string, text: string) {
  // The focus has to come first: `set` holds a changed field only while the active element is one
  // that can be edited.
  field(label).focus()
  fireEvent.change(field(label), { target: { value: text } })
  await act(async () => void vi.advanceTimersByTime(500))
}

/** What comes in from another device, with the question that it may leave here. */
const receive = (fields: Partial<Contact>, question?: SyncQuestion) =>
  act(async () =>
    receivedRecords.commit([
      { key: contacts.key, id: 'ida', before: read(), after: { ...read(), ...fields } },
      ...(question ? [{ key: syncQuestions.key, id: question.id, after: question }] : []),
    ]),
  )

beforeEach(async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  syncEngineState.currentUserUid = 'mia'
  replaceAppState(createEmptyState())
  await loadRecords(syncQuestions)
  addRecord(contacts, { id: 'ida', name: 'Ida', company: 'Nordlicht', notes: '' } as Contact)
  render(<Editor />)
})

afterEach(() => {
  cleanup()
  syncEngineState.currentUserUid = null
  vi.useRealTimers()
})

it('keeps what two people write in one text, once each, and moves nothing under their hands', async () => {
  field('Notes').focus()
  fireEvent.change(field('Notes'), { target: { value: 'Drives' } })
  await receive({ notes: 'Vegetarian' })
  await type('Notes', 'Drives')
  expect(read().notes).toBe('Vegetarian\nDrives')
  // The record has two lines by now, but the field is held, so `follow` leaves the typed text in
  // it and takes that as the new base.
  expect(field('Notes')).toHaveValue('Drives')
  await type('Notes', 'Drives the truck')
  await receive({ notes: `${read().notes}\nNo early calls` })
  await type('Notes', 'Drives the truck, and the van')
  // Only the line that was saved from here is replaced; those from the other device stay around
  // it.
  expect(read().notes).toBe('Vegetarian\nDrives the truck, and the van\nNo early calls')
  // Leaving the field fires `focusout`, which lets go of it: from then on it shows the whole
  // record.
  await act(async () => field('Notes').blur())
  expect(field('Notes')).toHaveValue(read().notes)
})

it('brings both texts together where the other one has won in the same moment', async () => {
  await type('Notes', 'Drives the truck')
  const question = { type: 'contacts', entityId: 'ida', path: ['notes'], mine: 'Drives the truck' }
  // Record and question come in one commit, so the form doesn't see the winning text without the
  // question about it.
  await receive({ notes: 'Vegetarian' }, { ...question, id: 'q', theirs: 'Vegetarian' })
  // Nobody types again here: `follow` has turned the overtaken text into an unsaved change, which
  // the form then saves by itself.
  await act(async () => void vi.advanceTimersByTime(500))
  expect(read().notes).toBe('Vegetarian\nDrives the truck')
})

it('keeps what both have put into a list', async () => {
  await receive({ certifications: ['grip', 'old'] })
  field('Company').focus()
  // `fireEvent.click` doesn't move the focus, so the list changes while a text field still has it.
  fireEvent.click(screen.getByText('Tag'))
  await receive({ certifications: ['grip', 'night'] })
  await act(async () => void vi.advanceTimersByTime(500))
  // From `grip, old` the draft added `truck`, while the other device dropped `old` and added
  // `night`. Each of these changes holds, so there is nothing to ask.
  expect(read().certifications).toEqual(['grip', 'night', 'truck'])
  expect(getLoaded(syncQuestions)).toEqual([])
})

it('asks about any other value, with what was typed in the end', async () => {
  field('Company').focus()
  fireEvent.change(field('Company'), { target: { value: 'Polar' } })
  await receive({ company: 'Südlicht' })
  await type('Company', 'Polar')
  await type('Company', 'Polarlicht')
  expect(read().company).toBe('Polarlicht')
  // `toMatchObject` compares the length of the list too: two savings must leave one question, with
  // the later text as `mine`.
  expect(getLoaded(syncQuestions)).toMatchObject([
    { type: 'contacts', entityId: 'ida', path: ['company'], mine: 'Polarlicht', theirs: 'Südlicht' },
  ])
})

it('shows what others change in fields that nobody types in, also where a form hands over all of them', async () => {
  // City hands over `company: 'Nordlicht'` as well. That equals what the draft has, so `set` holds
  // `city` alone and Company can follow the record.
  await type('City', 'Kiel')
  await receive({ company: 'Südlicht' })
  expect(field('Company')).toHaveValue('Südlicht')
})

it('has saved what was just typed when somebody presses a button that needs it', async () => {
  field('Company').focus()
  fireEvent.change(field('Company'), { target: { value: 'Kranich Film' } })
  let found: string | undefined
  const button = screen.getByText('Tag')
  // React listens at its root, so this listener on the button itself runs before `onClick`. The
  // text must be saved by then, though the test doesn't move the clock on.
  button.addEventListener('click', () => {
    found = read().company
  })
  await act(async () => button.click())
  expect(found).toBe('Kranich Film')
})
