import { darkEnough } from '@/shared/utils/cameraColors'
import { isNumber, isRecord } from '@/shared/utils/plain'

/** Left, top, right and bottom, in points. */
export const pageMarginPresets = {
  compact: [32, 32, 32, 52],
  normal: [40, 40, 40, 60],
  spacious: [56, 56, 56, 76],
} satisfies Record<string, [number, number, number, number]>

/** The design of a whole paper. What is missing comes from the standard design. */
export interface PageStyle {
  /** "#336699" */
  accentColor?: string
  textColor?: string
  /** The size of the text in points. */
  fontSize?: number
  fontFamily?: string
  margins?: keyof typeof pageMarginPresets
}

/** The generator knows no other. */
export const fontFamilies: readonly string[] = ['Ubuntu']

const isColor = (value: string) => darkEnough(value.toLowerCase()) !== null

const readers: { [Field in keyof PageStyle]-?: (value: unknown) => PageStyle[Field] | undefined } = {
  accentColor: readColor,
  textColor: readColor,
  fontSize: (value) => (isNumber(value) ? Math.min(16, Math.max(7, Number(value))) : undefined),
  fontFamily: (value) => fontFamilies.find((family) => family === value),
  margins: (value) =>
    typeof value === 'string' && Object.hasOwn(pageMarginPresets, value)
      ? (value as PageStyle['margins'])
      : undefined,
}

function readColor(value: unknown): string | undefined {
  const color = typeof value === 'string' ? value.trim() : ''
  return isColor(color) ? color : undefined
}

/** What is valid of a stored page style; null where nothing is. */
export function sanitizePageStyle(input: unknown): PageStyle | null {
  if (!isRecord(input)) return null
  const kept = Object.entries(readers).flatMap(([field, read]) => {
    const value = read(input[field])
    return value === undefined ? [] : [[field, value]]
  })
  return kept.length ? (Object.fromEntries(kept) as PageStyle) : null
}
