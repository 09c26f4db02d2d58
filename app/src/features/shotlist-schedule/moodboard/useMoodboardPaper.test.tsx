/*
 * Calls the function that the hook returns and checks two parts of its answer, the title and the
 * count of missing pictures.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { newMoodboardScene } from '@/data/preproduction'
import { useMoodboardPaper } from './useMoodboardPaper'

it('names the project on the paper of its board: customers have several', async () => {
  const { id } = createProject({ name: 'Paula & Tobias' })
  const { result } = renderHook(useMoodboardPaper)
  const [{ title }] = await result.current(newMoodboardScene(id), [])
  expect(title).toBe('Paula & Tobias')
})

it('counts the pictures that this device lacks, and not the links that have none', async () => {
  const { id } = createProject({ name: 'Mist' })
  const { result } = renderHook(useMoodboardPaper)
  const item = { id: 'a', project_id: id, scene_id: 'b', x: 0, y: 0 }
  // The two places skipped here are the paper and the file's name. The link has neither image nor
  // thumbnail, so only the first of the two items counts.
  const [, , missing] = await result.current(newMoodboardScene(id), [
    { ...item, type: 'image', image: '{OPFS}:images/elsewhere.webp' },
    { ...item, type: 'link', linkUrl: 'https://forest.example' },
  ])
  expect(missing).toBe(1)
})
