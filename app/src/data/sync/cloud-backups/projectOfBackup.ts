/** The project that an automatic backup in the cloud belongs to; null for other files. */
export const projectOfBackup = (name: string): string | null =>
  /^project-auto-(.+)-\d+\.json(?:\.gz)?$/.exec(name)?.[1] ?? (name.startsWith('project-auto-') ? name : null)
