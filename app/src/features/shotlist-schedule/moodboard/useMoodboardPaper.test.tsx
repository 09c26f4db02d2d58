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
