import { readNumber } from '@/shared/utils/readAmount'

const gigabytes: Record<string, number> = { m: 0.001, g: 1, t: 1000 }

/** Gigabytes, also from "1.5 TB" or "800 MB". */
export function readCardSize(text: string, locale: string): number | undefined {
  const unit = /\d\s*([mgt])b?\s*$/i.exec(text)?.[1]?.toLowerCase() ?? 'g'
  const size = readNumber(text, locale)
  // Tenths of a terabyte have no exact form: whole megabytes do.
  return size === undefined ? undefined : Math.round(size * (gigabytes[unit] ?? 1) * 1000) / 1000
}
