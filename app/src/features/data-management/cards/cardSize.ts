import { formatFileSize } from '@/shared/utils/fileSize'

/** "384 GB", "1.6 TB": as large as cards and days are. */
export function formatCardSize(bytes: number, locale: string): string {
  if (bytes < 1e9) return formatFileSize(bytes, locale)
  const [amount, unit] = bytes >= 1e12 ? [bytes / 1e12, 'TB'] : [bytes / 1e9, 'GB']
  return `${amount.toLocaleString(locale, { maximumFractionDigits: amount < 100 ? 1 : 0 })} ${unit}`
}
