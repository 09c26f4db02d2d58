import { useMemo } from 'react'
import { useAppStateShallow } from '@/core/state'
import { computeDiff, type ProjectDiff } from '@/data/projects'
import { useAfterFrame } from '../ui/useAfterFrame'

/** What changed since the last exported version; undefined before the first one. Typing never waits for it. */
export function useProjectChanges(projectId: string): { version: number; diff: ProjectDiff } | undefined {
  const sides = useAfterFrame(
    useAppStateShallow(({ projects }) => {
      const project = projects.find(({ id }) => id === projectId)
      return {
        baseline: project?.baseline,
        categories: project?.categories,
        temporaryGear: project?.temporaryGear,
      }
    }),
  )
  return useMemo(() => {
    const { baseline, ...current } = sides
    const diff = baseline && computeDiff(baseline.snapshot, current)
    return diff ? { version: baseline.version, diff } : undefined
  }, [sides])
}
