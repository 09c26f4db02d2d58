/*
 * Runs the import dialog against real app state, to check which episode a script is given to. Both
 * tests first import a script into episode 1, then paste a second one that differs only in its
 * words. The first test goes back through the preview to read another script. The second watches
 * the active episode through a hook rendered beside the dialog.
 */
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addEpisode, importScript } from '@/core/preproduction'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { readTypedScript } from '@/data/preproduction/script'
import { useActiveEpisode } from '../shell/useView'
import { ScriptImportDialog } from './ScriptImportDialog'

const projectId = 'night'
/**
 * Numbers and headings are the same for any words, so only the body text can tell one script from
 * another.
 */
const scriptOf = (words: string) => `1 INT. BAR - DAY\n\n${words}.\n\n2 EXT. PIER - NIGHT\n\n${words} again.`

async function read(text: string) {
  fireEvent.change(await screen.findByLabelText('Or paste its text'), { target: { value: text } })
  fireEvent.click(screen.getByRole('button', { name: 'Read text' }))
}

it('finds the episode of the script that is read now, not of the one before it', async () => {
  replaceAppState(createEmptyState())
  // Both episodes are created though only the first is named here: the second has to exist for the
  // later script to be given to it.
  const [pilot] = [1, 2].map((number) => addEpisode(projectId, number, ''))
  const { scenes } = await readTypedScript(scriptOf('Snow falls'), new AbortController().signal)
  importScript(projectId, { episodeId: pilot?.id ?? null, name: '', scenes })
  render(<ScriptImportDialog projectId={projectId} episode={null} onClose={() => {}} />)
  await read(scriptOf('Snow falls'))
  fireEvent.click(await screen.findByRole('button', { name: 'Other script' }))
  await read(scriptOf('Piet shouts'))
  expect(await screen.findByRole('button', { name: 'Import 2 scenes' })).toBeVisible()
  expect(screen.getByText('Import script for episode 2')).toBeVisible()
})

it('leaves the open episode as it is where the script is that of another one, and leads there', async () => {
  replaceAppState(createEmptyState())
  const [pilot, second] = [1, 2].map((number) => addEpisode(projectId, number, ''))
  const { scenes } = await readTypedScript(scriptOf('Snow falls'), new AbortController().signal)
  importScript(projectId, { episodeId: pilot?.id ?? null, name: '', scenes })
  const open = renderHook(() => useActiveEpisode(projectId))
  act(() => open.result.current[1](pilot?.id ?? null))
  render(<ScriptImportDialog projectId={projectId} episode={pilot ?? null} onClose={() => {}} />)
  await read(scriptOf('Piet shouts'))
  fireEvent.click(await screen.findByRole('button', { name: 'Import 2 scenes' }))
  // Needs no waiting, as the dialog switches the episode at once on the click, before it closes
  // and long before the import itself runs.
  expect(open.result.current[0]?.id).toBe(second?.id)
})
