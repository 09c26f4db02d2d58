/*
 * Pins that with room for three, four problems on Archive don't crowd out the single one on
 * Shuttle: it keeps its place, and Archive gets the other two.
 */
import { expect, it } from 'vitest'
import type { CopyProblem } from './copyTypes'
import { tellingProblems } from './tellingProblems'

it('tells of each drive that something is wrong there, however much is wrong on another', () => {
  const problem = (drive: string, path: string): CopyProblem => ({ drive, path, size: 1, kind: 'differs' })
  const problems = [...'abcd'].map((path) => problem('Archive', path))
  const told = tellingProblems([...problems, problem('Shuttle', 'a')], 3)
  expect(told.map(({ drive, path }) => `${drive} ${path}`).sort()).toEqual([
    'Archive a',
    'Archive b',
    'Shuttle a',
  ])
})
