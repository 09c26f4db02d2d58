/** Kilograms and metres, or pounds and feet. Everything is kept in the first. */
export type Units = 'metric' | 'imperial'

let userUnits: Units = 'metric'

export const readUnits = (value: unknown): Units => (value === 'imperial' ? 'imperial' : 'metric')

/** Follows the user's preference `units`. */
export function setUserUnits(value: unknown): void {
  userUnits = readUnits(value)
}

export const getUserUnits = (): Units => userUnits
