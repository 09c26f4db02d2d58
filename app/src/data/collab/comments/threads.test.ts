import { expect, it } from 'vitest'
import type { ProjectComment } from './comments'
import { countOpenComments, threadsAt } from './threads'

const comment = (id: string, fields: Partial<ProjectComment> = {}): ProjectComment => ({
  id,
  project_id: 'p',
  user_id: 'mira',
  thread_id: null,
  place_id: 'lens',
  text: id,
  is_settled: false,
  created_at: `2026-12-30T12:0${id.slice(-1)}:00Z`,
  ...fields,
})

it('counts what waits, and puts a settled thread away with its answers', () => {
  const comments = [
    comment('new-4'),
    comment('answer-2', { thread_id: 'old-1' }),
    comment('cable-3', { place_id: 'cable' }),
    comment('old-1', { is_settled: true }),
  ]
  expect([...countOpenComments(comments)]).toEqual([
    ['lens', 1],
    ['cable', 1],
  ])
  expect(
    threadsAt(comments, ['lens']).map(({ isSettled, comments }) => [isSettled, comments.map(({ id }) => id)]),
  ).toEqual([
    [true, ['old-1', 'answer-2']],
    [false, ['new-4']],
  ])
})
