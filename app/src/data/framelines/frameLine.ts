import { isNumber, isRecord } from '@/shared/utils/plain'

/** How a line can be drawn. */
export const lineStyles = ['solid', 'dashed', 'dotted'] as const
/** How thick a line can be. */
export const thicknesses = ['thin', 'medium', 'thick'] as const
/** How much an anamorphic lens squeezes the picture. */
export const squeezes = [1, 1.3, 1.5, 1.8, 2] as const
/** How many lines a picture can have. */
export const mostLines = 32

/** One rectangle over the picture. What is absent has its usual value, so that links stay short. */
export interface FrameLine {
  id: string
  /** Whether the line is drawn and exported. */
  enabled: boolean
  formatName?: string
  /** Width to 1. */
  aspectRatio?: number
  /** False: as large as `frameLineW` × `frameLineH`, in pixels. */
  aspectLock?: boolean
  frameLineW?: number
  frameLineH?: number
  /** 0.1 to 1. */
  scaling?: number
  /** The offset in pixels. */
  offsetLeft?: number
  offsetTop?: number
  /** The line whose centre this one takes. */
  alignTo?: string
  color?: string
  lineStyle?: (typeof lineStyles)[number]
  thickness?: (typeof thicknesses)[number]
  /** Everything outside of it is darker. */
  shaded?: boolean
}

/** The colour of lines that name none. */
export const defaultColor = '#00FF00'

/** The longest side of a picture in pixels; no sensor has more. */
export const longestSide = 20_000

const within = (min: number, max: number) => (value: unknown) =>
  isNumber(value) && value >= min && value <= max
const text = (longest: number) => (value: unknown) => typeof value === 'string' && value.length <= longest
const among = (values: readonly unknown[]) => (value: unknown) => values.includes(value)
const flag = (value: unknown) => typeof value === 'boolean'

const isUsable: { [Key in Exclude<keyof FrameLine, 'id' | 'enabled'>]-?: (value: unknown) => boolean } = {
  formatName: text(60),
  aspectRatio: within(0.1, 10),
  aspectLock: flag,
  frameLineW: within(1, longestSide),
  frameLineH: within(1, longestSide),
  scaling: within(0.1, 1),
  offsetLeft: within(-longestSide, longestSide),
  offsetTop: within(-longestSide, longestSide),
  alignTo: text(40),
  color: (value) => typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value),
  lineStyle: among(lineStyles),
  thickness: among(thicknesses),
  shaded: flag,
}

/** Lines of a link or an older version: a field that can't be used has its usual value. */
export function readFrameLines(stored: unknown): FrameLine[] {
  const lines: FrameLine[] = []
  for (const entry of Array.isArray(stored) ? stored.slice(0, mostLines) : []) {
    if (!isRecord(entry)) continue
    const fields = Object.entries(isUsable).filter(([key, check]) => check(entry[key]))
    const isFree = text(40)(entry.id) && entry.id !== '' && !lines.some(({ id }) => id === entry.id)
    lines.push({
      ...Object.fromEntries(fields.map(([key]) => [key, entry[key]])),
      id: isFree ? String(entry.id) : freeLineId(lines),
      enabled: entry.enabled !== false,
    })
  }
  return lines
}

/** Short, as links hold it. */
export function freeLineId(lines: readonly FrameLine[]): string {
  let number = lines.length + 1
  while (lines.some(({ id }) => id === String(number))) number += 1
  return String(number)
}
