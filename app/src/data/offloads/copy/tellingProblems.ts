import type { CopyProblem } from './copyTypes'

/** The first problems of a copy, with one of each drive: a drive of which none is told would count as whole. */
export function tellingProblems(problems: readonly CopyProblem[], most: number): CopyProblem[] {
  const firsts = new Set(new Map(problems.toReversed().map((problem) => [problem.drive, problem])).values())
  return [...firsts, ...problems.filter((problem) => !firsts.has(problem))].slice(0, most)
}
