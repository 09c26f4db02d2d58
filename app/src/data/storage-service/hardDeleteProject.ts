import { deleteBackupFile, listBackupFiles } from '@/data/persistence'
import { reportError, reportInfo } from '@/shared/services/logger'
import { parseProjectBackupName } from './backupFiles'
import { recordRemovalBreadcrumb } from './removalBreadcrumb'

type SyncStep = 'outbox' | 'deadletter' | 'baseline' | 'metadata'

/** What sync keeps about a project. Each answers how many entries it removed. */
export type ProjectTraces = Record<SyncStep, (projectId: string) => Promise<number>>

export interface HardDeleteResult {
  projectId: string
  outboxRemoved: number
  deadletterRemoved: number
  baselineRemoved: number
  metadataRemoved: number
  opfsFilesRemoved: number
  errors: { step: string; message: string }[]
}

const syncSteps: readonly SyncStep[] = ['outbox', 'deadletter', 'baseline', 'metadata']

/**
 * Removes every trace of a project below the application state, and then what domains keep beside it, by their names.
 * The record itself is the caller's to remove. Never throws: what failed stands in `errors`.
 */
export async function hardDeleteProject(
  projectId: string,
  traces: Partial<ProjectTraces> = {},
  beside: Readonly<Record<string, () => unknown>> = {},
): Promise<HardDeleteResult> {
  const result: HardDeleteResult = {
    projectId: typeof projectId === 'string' ? projectId : '',
    outboxRemoved: 0,
    deadletterRemoved: 0,
    baselineRemoved: 0,
    metadataRemoved: 0,
    opfsFilesRemoved: 0,
    errors: [],
  }
  if (!result.projectId) return result
  recordRemovalBreadcrumb(projectId, 'hardDeleteProject')
  const fail = (step: string, error: unknown) => {
    result.errors.push({ step, message: error instanceof Error ? error.message : String(error) })
    reportError({
      message: `hardDeleteProject: ${step} step failed for ${projectId}`,
      error,
      source: `storage-service.hardDeleteProject.${step}`,
    })
  }
  for (const step of syncSteps) {
    try {
      result[`${step}Removed`] = (await traces[step]?.(projectId)) ?? 0
    } catch (error) {
      fail(step, error)
    }
  }
  try {
    const names = (await listBackupFiles()).filter(
      (name) =>
        parseProjectBackupName(name)?.projectId === projectId ||
        name.startsWith(`conflict_projects_${encodeURIComponent(projectId)}_`),
    )
    const removed = await Promise.all(names.map(deleteBackupFile))
    result.opfsFilesRemoved = removed.filter(Boolean).length
    for (const [index, isRemoved] of removed.entries()) {
      if (!isRemoved) fail('opfs', `failed to delete ${names[index]}`)
    }
  } catch (error) {
    fail('opfs', error)
  }
  for (const [step, remove] of Object.entries(beside)) {
    try {
      await remove()
    } catch (error) {
      fail(step, error)
    }
  }
  reportInfo({
    message: `hardDeleteProject completed for ${projectId}`,
    context: result,
    source: 'storage-service.hardDeleteProject',
  })
  return result
}
