import { formatQuantity } from './quantity'
import { getUserUnits } from './units'

const kilometresPerMile = 1.609344

/** The length of a way: "12 km", "3.4 km" or "7 mi". */
export function formatDrive(kilometres: number, units = getUserUnits()): string {
  const length = units === 'metric' ? kilometres : kilometres / kilometresPerMile
  const rounded = length < 10 ? Math.round(length * 10) / 10 : Math.round(length)
  return `${formatQuantity(rounded)} ${units === 'metric' ? 'km' : 'mi'}`
}
