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

/** Where the sun stands, some days after the epoch: how much later than noon it is highest, in days, and how far north. */
function sunAt(day: number) {
  const anomaly = (357.5291 + 0.98560028 * day) % 360
  const centre = 1.9148 * sin(anomaly) + 0.02 * sin(2 * anomaly) + 0.0003 * sin(3 * anomaly)
  // The point of the orbit that is nearest to the sun moves on by a degree in sixty years.
  const eclipticLongitude = (anomaly + centre + 180 + 102.9372 + 0.0000471 * day) % 360
  return {
    delay: 0.0053 * sin(anomaly) - 0.0069 * sin(2 * eclipticLongitude),
    sinDeclination: sin(eclipticLongitude) * sin(23.4397),
  }
}

/** Sunrise and sunset by the sunrise equation, to about a minute; null for what is no place or day. */
export function computeSunTimes(latitude: number, longitude: number, date: string): SunTimes | null {
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude) || !isDay(date)) return null
  const middle = dayNumber(date) * dayMs + dayMs / 2
  if (Number.isNaN(middle)) return null
  const noon = Math.round((middle - epoch) / dayMs) - longitude / 360
  const cosHourAngleAt = (day: number) => {
    const { sinDeclination } = sunAt(day)
    const cosDeclination = Math.cos(Math.asin(sinDeclination))
    // 0.833 degrees below the horizon: refraction and the radius of the sun.
    return (sin(-0.833) - sin(latitude) * sinDeclination) / (cos(latitude) * cosDeclination)
  }
  const atNoon = cosHourAngleAt(noon)
  if (atNoon > 1) return { sunrise: null, sunset: null, polar: 'night' }
  if (atNoon < -1) return { sunrise: null, sunset: null, polar: 'day' }
  // Far north the sun of the evening stands otherwise than that of noon, by up to twenty minutes: so it is asked again.
  const horizonAt = (side: -1 | 1) => {
    let day = noon
    for (let pass = 0; pass < 5; pass += 1) {
      const hourAngle = Math.acos(Math.min(1, Math.max(-1, cosHourAngleAt(day)))) / radians
      day = noon + sunAt(day).delay + (side * hourAngle) / 360
    }
    return new Date(epoch + day * dayMs)
  }
  return { sunrise: horizonAt(-1), sunset: horizonAt(1), polar: null }
}

/** "06:45", as clocks in that zone show it. */
export const sunTimeText = (instant: Date | null | undefined, timeZone?: string | null): string =>
  instant ? timeText(wallTimeOf(new Date(instant.getTime() + 30_000), timeZone).time) : ''
