import { numberFormat } from '@/shared/utils/numberFormat'

/** Metres and millimetres, or feet with inches. Everything is reckoned and kept in millimetres. */
export type LengthUnits = 'metric' | 'imperial'

/** What a bare number stands for, such as "5" in a field for metres. */
export type LengthUnit = 'm' | 'mm' | 'ft' | 'in'

export interface Measure {
  /** "2.56", "8′ 4.9″" or "∞". */
  value: string
  /** Small behind the value; "" where the value says it. */
  unit: string
}

/** The millimetres in each unit. */
export const millimetres: Readonly<Record<LengthUnit, number>> = { m: 1000, mm: 1, ft: 304.8, in: 25.4 }

const fixed = (value: number, decimals: number, locale: string) =>
  numberFormat(locale, { minimumFractionDigits: decimals, maximumFractionDigits: decimals }).format(value)

const decimalsBelowTen = (value: number) => {
  if (value < 1) return 2
  if (value < 10) return 1
  return 0
}

function feetAndInches(mm: number, decimals: number, locale: string): string {
  // Rounded once and whole, so that 11.96 inches never become 12.0.
  const perInch = 10 ** decimals
  const steps = Math.round((mm / millimetres.in) * perInch)
  const feet = Math.floor(steps / (12 * perInch))
  const inches = fixed((steps - feet * 12 * perInch) / perInch, decimals, locale)
  return `${numberFormat(locale).format(feet)}′ ${inches}″`
}

interface LengthFormat {
  locale: string
  /** Decimals of metres, 2 or 3; by itself a length shows fewer the longer it is. */
  decimals?: 2 | 3
}

/**
 * A length as one reads it at arm's length. Below 0.1 m it is in millimetres, below a foot in inches. It takes no
 * negative lengths.
 */
export function measure(mm: number, units: LengthUnits, { locale, decimals }: LengthFormat): Measure {
  if (!Number.isFinite(mm)) return { value: '∞', unit: '' }
  if (units === 'metric') {
    if (mm < 99.5) return { value: fixed(mm, decimalsBelowTen(mm), locale), unit: 'mm' }
    const usual = mm < 9_995 ? 2 : mm < 99_950 ? 1 : 0
    return { value: fixed(mm / 1000, decimals ?? usual, locale), unit: 'm' }
  }
  const inches = mm / millimetres.in
  if (inches < 11.95) return { value: fixed(inches, inches < 1 ? 2 : 1, locale), unit: 'in' }
  if (decimals === undefined && mm >= 99.5 * millimetres.ft)
    return { value: fixed(mm / millimetres.ft, 0, locale), unit: 'ft' }
  return { value: feetAndInches(mm, decimals === 3 ? 2 : 1, locale), unit: '' }
}

/** A length as one text: "2.56 m". */
export function measureText(mm: number, units: LengthUnits, format: LengthFormat): string {
  const { value, unit } = measure(mm, units, format)
  return unit ? `${value} ${unit}` : value
}

/** The next length up that loses nothing once it is written: a least distance is one that can be typed back. */
export function roundedUp(mm: number, units: LengthUnits): number {
  const step = units === 'imperial' ? millimetres.in / 10 : mm < 99.5 ? 1 : 10
  return Math.ceil(mm / step - 1e-9) * step
}

const decimal = String.raw`\d*[.,]?\d+|\d+[.,]`
const asNumber = (text: string | undefined) => Number((text ?? '').replace(',', '.'))

/** "1.5" and "1,5" are the same in every language: a length is never typed with marks between thousands. */
export const readDecimal = (text: string): number | undefined =>
  new RegExp(`^(?:${decimal})$`).test(text.trim()) ? asNumber(text.trim()) : undefined

const inchesText = new RegExp(String.raw`^(${decimal})?(?:(?:^|\s+|-)(\d+)\/(\d+))?$`)

/** "6", "6.5", "6 1/2" or "1/2". */
function readInches(text: string): number | undefined {
  const [, whole, part, parts] = inchesText.exec(text.trim()) ?? []
  if (!whole && !part) return undefined
  const inches = (whole ? asNumber(whole) : 0) + (part ? Number(part) / Number(parts) : 0)
  return Number.isFinite(inches) ? inches : undefined
}

/**
 * Feet, and what follows them. A blank alone ends the feet only before another number: "8 6" is 8 feet 6, while
 * "18 in" has no feet, and "5 1/2" is one number.
 */
const feetText = new RegExp(String.raw`^(${decimal})(?:\s*(?:'|ft\.?)|\s+(?=[\d.,])(?!\d+\/))\s*(.*)$`)

const asUnit: Readonly<Record<string, number>> = { ...millimetres, cm: 10, "'": 304.8, '"': 25.4 }

/**
 * A typed length in mm: "2.5", "250 cm", "8'6", "8 ft 6 1/2 in", "∞". `unit` is what a bare number stands for.
 * Undefined for what is no length.
 */
export function readLength(typed: string, unit: LengthUnit): number | undefined {
  const text = typed
    .trim()
    .toLowerCase()
    .replace(/[′’]/g, "'")
    .replace(/[″”]|''/g, '"')
  if (text === '∞') return Number.POSITIVE_INFINITY
  const [, amount, ownUnit] = new RegExp(`^(${decimal})\\s*(mm|cm|m)?$`).exec(text) ?? []
  if (amount) return asNumber(amount) * (asUnit[ownUnit ?? unit] ?? 1)
  const feet = feetText.exec(text)
  const isFeet = feet && (unit === 'ft' || /'|ft/.test(text))
  const rest = (isFeet ? (feet[2] ?? '') : text).replace(/\s*(?:"|in\.?)$/, '')
  const number = isFeet && !rest ? 0 : readInches(rest)
  if (number === undefined) return undefined
  if (isFeet) return asNumber(feet[1]) * millimetres.ft + number * millimetres.in
  if (unit === 'in' || /"|in/.test(text)) return number * millimetres.in
  return unit === 'ft' ? number * millimetres.ft : undefined
}

/** A length as it stands in a field, to be typed over and read again. */
export function lengthFieldText(mm: number, unit: LengthUnit, locale: string): string {
  if (!Number.isFinite(mm)) return '∞'
  if (unit === 'ft') return feetAndInches(mm, 2, locale).replace(/[.,]00″|(?<=[.,]\d)0″/, '″')
  const minimumFractionDigits = unit === 'm' ? 2 : 0
  const maximumFractionDigits = unit === 'm' ? 3 : 2
  return numberFormat(locale, { useGrouping: false, minimumFractionDigits, maximumFractionDigits }).format(
    mm / millimetres[unit],
  )
}
