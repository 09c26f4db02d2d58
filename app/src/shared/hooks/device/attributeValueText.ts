import { isRecord } from '@/shared/utils/plain'
import type { DeviceAttribute } from '@/types'

/** Ports and mounts are known by their type, sensor modes by their name, others by what stands first. */
const partText = (part: unknown): string =>
  String((isRecord(part) ? (part.type ?? part.portType ?? part.name ?? Object.values(part)[0]) : part) ?? '')

interface ValueTextOptions {
  /** Writes grams in the user's way, with or without the unit. */
  formatWeight?: (grams: number) => string
  /** Unit for attributes that bring none of their own. */
  fallbackUnit?: string
}

/** A value as lists and details show it; "-" when it is not known. */
export function attributeValueText(
  attribute: Partial<DeviceAttribute> | null | undefined,
  { formatWeight, fallbackUnit = '' }: ValueTextOptions = {},
): string {
  const value = attribute?.value
  if (value === null || value === undefined) return '-'
  if (Array.isArray(value))
    return `${value.slice(0, 2).map(partText).join(', ')}${value.length > 2 ? '...' : ''}`
  if (attribute?.name === 'weight_g' && formatWeight && Number.isFinite(Number(value))) {
    const text = formatWeight(Number(value))
    return /\p{L}/u.test(text) || !fallbackUnit ? text : `${text} ${fallbackUnit}`
  }
  const unit = attribute?.unit || fallbackUnit
  return unit ? `${value} ${unit}` : String(value)
}
