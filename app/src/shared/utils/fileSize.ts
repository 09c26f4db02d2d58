const units = ['KB', 'MB', 'GB']

/** "1.5 MB", in steps of 1000 as file managers count. */
export function formatFileSize(bytes: number | null | undefined): string {
  if (!bytes || Number.isNaN(bytes)) return '0 B'
  if (bytes < 1000) return `${bytes} B`
  const step = bytes < 1e6 ? 1 : bytes < 1e9 ? 2 : 3
  return `${(bytes / 1000 ** step).toFixed(1)} ${units[step - 1]}`
}
