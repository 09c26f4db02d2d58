import { numberFormat } from './numberFormat'

const units = ['KB', 'MB', 'GB']

/** "1.5 MB" or "1,5 MB", in steps of 1000 as file managers count. */
export function formatFileSize(bytes: number | null | undefined, locale = 'en'): string {
  if (!bytes || Number.isNaN(bytes)) return '0 B'
  if (bytes < 1000) return `${bytes} B`
  const step = bytes < 1e6 ? 1 : bytes < 1e9 ? 2 : 3
  const digits = { minimumFractionDigits: 1, maximumFractionDigits: 1, useGrouping: false }
  return `${numberFormat(locale, digits).format(bytes / 1000 ** step)} ${units[step - 1]}`
}
