import { numberFormat } from './numberFormat'
import { readNumber } from './readAmount'
import { getUserUnits, type Units } from './units'

export const kilogramsPerPound = 0.45359237
const grams = { kg: 1000, g: 1, lb: kilogramsPerPound * 1000, oz: 28.349523125 }
export type WeightUnit = keyof typeof grams

/** Grams as people say them: "450 g", "0.66 kg", "12.4 kg"; or "15.9 oz", "27.3 lb". Customs papers are always metric. */
export function formatWeight(weight: number, locale?: string, units: Units = getUserUnits()): string {
  const [heavy, light]: [WeightUnit, WeightUnit] = units === 'metric' ? ['kg', 'g'] : ['lb', 'oz']
  const isHeavy = Math.abs(weight) >= (units === 'metric' ? 500 : grams.lb)
  const unit = isHeavy ? heavy : light
  const value = weight / grams[unit]
  const lightDecimals = unit === 'oz' ? 1 : 0
  const maximumFractionDigits = isHeavy ? (Math.abs(value) < 10 ? 2 : 1) : lightDecimals
  return `${numberFormat(locale, { maximumFractionDigits }).format(value)} ${unit}`
}

const namedUnit = /^(.*?)\s*(kgs?|kilos?|g|gr|lbs?|pounds?|pfund|oz|ounces?)\.?$/i

function unitNamed(name: string): WeightUnit {
  if (/^k/i.test(name)) return 'kg'
  if (/^g/i.test(name)) return 'g'
  return /^o/i.test(name) ? 'oz' : 'lb'
}

/** A typed weight in whole grams: "12 kg", "26 lb". `unit` is what a bare number stands for. Undefined for no weight. */
export function readWeight(text: string, locale: string, unit: WeightUnit): number | undefined {
  const [, amount = text, name] = namedUnit.exec(text.trim()) ?? []
  const number = readNumber(amount, locale)
  if (number === undefined || number < 0) return undefined
  return Math.round(number * grams[name ? unitNamed(name) : unit])
}

/** A weight as it stands in a field, to be typed over and read again. */
export const weightFieldText = (weight: number, locale: string, unit: WeightUnit): string =>
  numberFormat(locale, { maximumFractionDigits: unit === 'kg' ? 3 : 2 }).format(weight / grams[unit])
