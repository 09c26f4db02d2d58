import type { Translate } from '@/i18n'
import { getFormattingLocale } from '@/shared/utils/numberFormat'
import { getUserUnits } from '@/shared/utils/units'
import { moonLabel, type WeatherIcon, weatherKindOf } from './weatherCodes'

/** Parallel lists, one entry for each day. */
export interface DailyForecast {
  time: string[]
  weathercode: number[]
  temperature_2m_max: number[]
  temperature_2m_min: number[]
  precipitation_sum: number[]
  windspeed_10m_max?: number[]
  sunrise: string[]
  sunset: string[]
  moonphase?: number[]
}

export interface ForecastDay {
  /** "YYYY-MM-DD", as people there count the days. */
  date: string
  weathercode: number
  /** °C */
  tempMax: number
  tempMin: number
  /** mm */
  precipitation: number
  /** km/h */
  windMax: number | null
  sunrise: string
  sunset: string
  moonphase: number | null
  weather: { icon: WeatherIcon; label: (t: Translate) => string }
  /** How well the day suits a shoot outdoors, of 100. */
  shootScore: number
  moon: ((t: Translate) => string) | null
}

export function mapForecastDays(
  answer: { daily?: Partial<DailyForecast> | null } | null | undefined,
): ForecastDay[] {
  const daily = answer?.daily
  return (daily?.time ?? []).map((date, index) => {
    const code = daily?.weathercode?.[index] ?? -1
    const { icon, label, score } = weatherKindOf(code)
    const phase = daily?.moonphase?.[index] ?? null
    return {
      date,
      weathercode: code,
      tempMax: daily?.temperature_2m_max?.[index] ?? Number.NaN,
      tempMin: daily?.temperature_2m_min?.[index] ?? Number.NaN,
      precipitation: daily?.precipitation_sum?.[index] ?? 0,
      windMax: daily?.windspeed_10m_max?.[index] ?? null,
      sunrise: daily?.sunrise?.[index] ?? '',
      sunset: daily?.sunset?.[index] ?? '',
      moonphase: phase,
      weather: { icon, label },
      shootScore: score,
      moon: phase === null ? null : (t: Translate) => moonLabel(phase, t),
    }
  })
}

/** "Rain · 2–7 °C · 9 mm · 35 km/h", or "Rain · 36–45 °F · 0.35 in · 22 mph": what is worth a word. */
export function forecastText(day: ForecastDay, t: Translate, units = getUserUnits()): string {
  const { tempMin, tempMax, precipitation, windMax, weather } = day
  const isMetric = units === 'metric'
  const degrees = (celsius: number) => Math.round(isMetric ? celsius : celsius * 1.8 + 32)
  const rain = isMetric ? precipitation : Math.round((precipitation / 25.4) * 100) / 100
  return [
    weather.label(t),
    Number.isFinite(tempMin) && Number.isFinite(tempMax)
      ? `${degrees(tempMin)}–${degrees(tempMax)} ${isMetric ? '°C' : '°F'}`
      : '',
    rain > 0 ? `${rain.toLocaleString(getFormattingLocale())} ${isMetric ? 'mm' : 'in'}` : '',
    windMax !== null && windMax >= 30
      ? isMetric
        ? `${Math.round(windMax)} km/h`
        : `${Math.round(windMax / 1.609344)} mph`
      : '',
  ]
    .filter(Boolean)
    .join(' · ')
}
