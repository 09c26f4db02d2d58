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
