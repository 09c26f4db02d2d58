import { formatQuantity } from './quantity'

/** Kilograms and metres, or pounds and feet. Everything is kept in the first. */
export type Units = 'metric' | 'imperial'

let userUnits: Units = 'metric'

export const readUnits = (value: unknown): Units => (value === 'imperial' ? 'imperial' : 'metric')

/** Follows the user's preference `units`. */
export function setUserUnits(value: unknown): void {
  userUnits = readUnits(value)
}

export const getUserUnits = (): Units => userUnits

const kilometresPerMile = 1.609344

/** The length of a way: "12 km", "3.4 km" or "7 mi". */
export function formatDrive(kilometres: number, units = userUnits): string {
  const length = units === 'metric' ? kilometres : kilometres / kilometresPerMile
  const rounded = length < 10 ? Math.round(length * 10) / 10 : Math.round(length)
  return `${formatQuantity(rounded)} ${units === 'metric' ? 'km' : 'mi'}`
}
