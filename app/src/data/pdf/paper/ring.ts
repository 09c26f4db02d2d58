import {
  ACCENT_INDIGO,
  ACCENT_PINK,
  BRAND_MAGENTA,
  BRAND_NAVY,
  SLATE_400,
  SLATE_600,
  STATUS_AMBER,
} from '@/shared/utils/pdfColors'

/** The colours of the parts, in their order. */
export const ringColors = [
  BRAND_NAVY,
  BRAND_MAGENTA,
  ACCENT_INDIGO,
  SLATE_400,
  ACCENT_PINK,
  STATUS_AMBER,
  SLATE_600,
] as const

const size = 110
const outer = 54
const inner = 32

const pointAt = (share: number, radius: number): string => {
  const angle = share * 2 * Math.PI
  const x = size / 2 + radius * Math.sin(angle)
  const y = size / 2 - radius * Math.cos(angle)
  return `${x.toFixed(2)} ${y.toFixed(2)}`
}

/** A ring that values above 0 share, clockwise from the top. */
export function drawRing(values: readonly number[]): string {
  const whole = values.reduce((sum, value) => sum + value, 0)
  let begin = 0
  const parts = values.map((value, index) => {
    const from = begin
    // An arc that ends where it began would not be drawn.
    const to = Math.min(from + value / whole, from + 0.9999)
    begin = from + value / whole
    const isLarge = to - from > 0.5 ? 1 : 0
    const path = [
      `M ${pointAt(from, outer)}`,
      `A ${outer} ${outer} 0 ${isLarge} 1 ${pointAt(to, outer)}`,
      `L ${pointAt(to, inner)}`,
      `A ${inner} ${inner} 0 ${isLarge} 0 ${pointAt(from, inner)}`,
      'Z',
    ].join(' ')
    return `<path d="${path}" fill="${ringColors[index % ringColors.length]}"/>`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}">${parts.join('')}</svg>`
}
