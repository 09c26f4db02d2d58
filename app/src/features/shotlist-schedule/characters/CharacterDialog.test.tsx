/*
 * Drives CharacterDialog through its real form and checks what ends up in the stored character.
 * The first test saves a note in two separate dialogs and merges the two results as rival versions
 * of one character. The second edits a period's first day twice and reads the saved period back.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addCharacter } from '@/core/preproduction'
import { getRecord } from '@/core/records'
import { mergeVersions } from '@/data/changes'
import { type Character, characters } from '@/data/records/characters'
import { CharacterDialog } from './CharacterDialog'

it('keeps what two windows add to the same list of a character at the same time', async () => {
  const common: Character = { id: 'mara', project_id: 'p', name: 'Mara' }
  const addNote = async (text: string) => {
    // The id is left out, so that both calls add a record of their own and neither sees the
    // other's note.
    const { id: _, ...fields } = common
    const character = addCharacter(fields)
    const { unmount } = render(<CharacterDialog projectId="p" character={character} onClose={() => {}} />)
    await userEvent.click(screen.getByRole('button', { name: 'Add note' }))
    await userEvent.type(screen.getByLabelText('Note'), text)
    await userEvent.click(screen.getByRole('button', { name: 'Save character' }))
    unmount()
    const { dayNotes = [] } = getRecord(characters, character.id) ?? {}
    // Put back under the common id, the two lists look like two edits of the same character.
    return { ...common, dayNotes }
  }
  const versions = { common, mine: await addNote('Wig'), theirs: await addNote('Scar') }
  expect(mergeVersions(characters, versions).record).toMatchObject({
    dayNotes: [{ day: 1 }, { day: 1 }],
  })
})

it('lets no absence end before it begins, once its first day is corrected', async () => {
  const character = addCharacter({ project_id: 'p', name: 'Mara' })
  render(<CharacterDialog projectId="p" character={character} onClose={() => {}} />)
  await userEvent.click(screen.getByRole('button', { name: 'Add period' }))
  const type = (label: string, day: string) =>
    fireEvent.change(screen.getByLabelText(label), { target: { value: day } })
  type('From', '2026-03-12')
  // The first change fills the empty last day with the 12th, so this one has to pull it along to
  // the 20th.
  type('From', '2026-03-20')
  await userEvent.click(screen.getByRole('button', { name: 'Save character' }))
  expect(getRecord(characters, character.id)?.availability).toMatchObject([
    { from: '2026-03-20', to: '2026-03-20' },
  ])
})
