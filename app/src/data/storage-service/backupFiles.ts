/** Names of the files in the backup folder. Record ids are escaped, since they may hold any character. */

export interface ProjectBackupFile {
  fileName: string
  projectId: string
  /** Milliseconds since the epoch. */
  timestamp: number
}

/** Copies of everything, taken before an import or a restore changes it. */
export type SafetyCopyReason = 'pre-import' | 'pre-restore'
export const safetyCopyReasons: readonly SafetyCopyReason[] = ['pre-import', 'pre-restore']

export const projectBackupName = (projectId: string, timestamp: number): string =>
  `project-auto_${encodeURIComponent(projectId)}_${timestamp}.json.gz`

export const safetyCopyName = (reason: SafetyCopyReason, timestamp: number): string =>
  `${reason}_${timestamp}.json.gz`

/** Reads both families of names, "project-auto_…" and the older "project_…". */
export function parseProjectBackupName(fileName: string): ProjectBackupFile | null {
  const [, id, time] = /^project(?:-auto)?_(.+)_(\d{1,16})\.json\.gz$/.exec(fileName) ?? []
  if (!id || !time) return null
  try {
    return { fileName, projectId: decodeURIComponent(id), timestamp: Number(time) }
  } catch {
    return { fileName, projectId: id, timestamp: Number(time) } // an older name, written without escaping
  }
}

export function parseSafetyCopyName(
  fileName: string,
): { reason: SafetyCopyReason; timestamp: number } | null {
  const [, reason, time] = /^(pre-import|pre-restore)_(\d{1,16})\.json\.gz$/.exec(fileName) ?? []
  return reason && time ? { reason: reason as SafetyCopyReason, timestamp: Number(time) } : null
}
