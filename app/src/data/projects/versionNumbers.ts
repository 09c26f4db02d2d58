import { timeOf } from '@/shared/utils/dates'
import type { Project, ProjectVersion } from '@/types'

type Numbered = Pick<Project, 'versionHistory' | 'versionStarts'>

/**
 * The numbers of a project's versions, oldest first, and the next one behind them: 1, 2, 3 and so on, from any other number on
 * that somebody has set.
 */
export function versionNumbers(count: number, starts: Project['versionStarts'] = {}): number[] {
  const numbers: number[] = []
  const taken = new Set<number>()
  for (let kept = 0; kept <= count; kept++) {
    let next = Number(starts?.[kept]) || (numbers.at(-1) ?? 0) + 1
    while (taken.has(next)) next += 1
    taken.add(next)
    numbers.push(next)
  }
  return numbers
}

/** From which places on versions don't just go on counting, so that `versionNumbers` gives them the numbers that they have. */
export function startsOf(history: readonly ProjectVersion[], next: number): Record<string, number> {
  const inTime = history.toSorted((one, other) => timeOf(one.createdAt) - timeOf(other.createdAt))
  const numbers = [...new Set([...inTime.map(({ version }) => version), next])]
  return Object.fromEntries(
    numbers.flatMap((number, place) => (number === (numbers[place - 1] ?? 0) + 1 ? [] : [[place, number]])),
  )
}

export type VersionFault = 'noNumber' | 'taken'

const mostVersions = 9999

/** Why the next version can't have a number. */
export function faultOfVersion({ versionHistory = [] }: Numbered, version: number): VersionFault | undefined {
  if (!Number.isInteger(version) || version < 1 || version > mostVersions) return 'noNumber'
  return versionHistory.some((entry) => entry.version === version) ? 'taken' : undefined
}

/** The project whose next version has this number, from which later ones go on. */
export const withNextVersion = (project: Project, version: number): Project => ({
  ...project,
  version,
  versionStarts: { ...project.versionStarts, [(project.versionHistory ?? []).length]: version },
})
