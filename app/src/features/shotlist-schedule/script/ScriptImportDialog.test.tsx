import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addEpisode, importScript } from '@/core/preproduction'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { readTypedScript } from '@/data/preproduction/script'
import { ScriptImportDialog } from './ScriptImportDialog'

const projectId = 'night'
const scriptOf = (words: string) => `1 INT. BAR - DAY\n\n${words}.\n\n2 EXT. PIER - NIGHT\n\n${words} again.`

it('finds the episode of the script that is read now, not of the one before it', async () => {
  replaceAppState(createEmptyState())
  const [pilot] = [1, 2].map((number) => addEpisode(projectId, number, ''))
  const { scenes } = await readTypedScript(scriptOf('Snow falls'), new AbortController().signal)
  importScript(projectId, { episodeId: pilot?.id ?? null, name: '', scenes })
  render(<ScriptImportDialog projectId={projectId} episode={null} onClose={() => {}} />)
  const read = async (text: string) => {
    fireEvent.change(await screen.findByLabelText('Or paste its text'), { target: { value: text } })
    fireEvent.click(screen.getByRole('button', { name: 'Read text' }))
  }
  await read(scriptOf('Snow falls'))
  fireEvent.click(await screen.findByRole('button', { name: 'Other script' }))
  await read(scriptOf('Piet shouts'))
  expect(await screen.findByRole('button', { name: 'Import 2 scenes' })).toBeVisible()
  expect(screen.getByText('Import script for episode 2')).toBeVisible()
})
