import { dayMs, dayNumber, isDay, timeText, wallTimeOf } from '@common/wallTime'

export interface SunTimes {
  sunrise: Date | null
  sunset: Date | null
  /** "night": the sun does not rise that day; "day": it does not set. */
  polar: 'night' | 'day' | null
}

const epoch = Date.UTC(2000, 0, 1, 12)
const radians = Math.PI / 180
const sin = (degrees: number) => Math.sin(degrees * radians)
const cos = (degrees: number) => Math.cos(degrees * radians)

/** Sunrise and sunset by the sunrise equation, to about a minute; null for what is no place or day. */
export function computeSunTimes(latitude: number, longitude: number, date: string): SunTimes | null {
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude) || !isDay(date)) return null
  const noon = dayNumber(date) * dayMs + dayMs / 2
  if (Number.isNaN(noon)) return null
  const day = Math.round((noon - epoch) / dayMs) - longitude / 360
  const anomaly = (357.5291 + 0.98560028 * day) % 360
  const centre = 1.9148 * sin(anomaly) + 0.02 * sin(2 * anomaly) + 0.0003 * sin(3 * anomaly)
  const eclipticLongitude = (anomaly + centre + 180 + 102.9372) % 360
  const transit = day + 0.0053 * sin(anomaly) - 0.0069 * sin(2 * eclipticLongitude)
  const sinDeclination = sin(eclipticLongitude) * sin(23.4397)
  const cosDeclination = Math.cos(Math.asin(sinDeclination))
  // 0.833 degrees below the horizon: refraction and the radius of the sun.
  const cosHourAngle = (sin(-0.833) - sin(latitude) * sinDeclination) / (cos(latitude) * cosDeclination)
  if (cosHourAngle > 1) return { sunrise: null, sunset: null, polar: 'night' }
  if (cosHourAngle < -1) return { sunrise: null, sunset: null, polar: 'day' }
  const hourAngle = Math.acos(cosHourAngle) / radians
  const at = (days: number) => new Date(epoch + days * dayMs)
  return { sunrise: at(transit - hourAngle / 360), sunset: at(transit + hourAngle / 360), polar: null }
}

/** "06:45", as clocks in that zone show it. */
export const sunTimeText = (instant: Date | null | undefined, timeZone?: string | null): string =>
  instant ? timeText(wallTimeOf(new Date(instant.getTime() + 30_000), timeZone).time) : ''
