import { getFormattingLocale, numberFormat } from '@/shared/utils/numberFormat'

/** Parted, since screens write the unit smaller. In steps of 1000, as the makers of cards count. */
export function gigabyteParts(size: number): { value: string; unit: 'MB' | 'GB' | 'TB' } {
  const isLarge = size >= 999.5
  const isSmall = size > 0 && size < 0.1
  const digits = isLarge ? 2 : size < 10 && !isSmall ? 1 : 0
  const format = numberFormat(getFormattingLocale(), { maximumFractionDigits: digits })
  if (isSmall) return { value: format.format(size * 1000), unit: 'MB' }
  return { value: format.format(isLarge ? size / 1000 : size), unit: isLarge ? 'TB' : 'GB' }
}

/** "512 GB", "1.34 TB" */
export function formatGigabytes(size: number): string {
  const { value, unit } = gigabyteParts(size)
  return `${value} ${unit}`
}
