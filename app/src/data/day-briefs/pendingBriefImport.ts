declare module '@/shared/services/eventBus' {
  interface AppEvents {
    /** A call sheet waits for the import of a project, which may be on the screen already. */
    'brief-import:requested': undefined
    /** What was imported from this file is in the project. */
    'brief-import:saved': { file: File }
  }
}

/** A call sheet that somebody shared into the application, until the project that it is for shows its import. */
let pending: { projectId: string; file: File } | null = null

export function setPendingBriefImport(projectId: string, file: File): void {
  if (projectId && file) pending = { projectId, file }
}

export function consumePendingBriefImport(projectId: string): File | null {
  if (pending?.projectId !== projectId) return null
  const { file } = pending
  pending = null
  return file
}
