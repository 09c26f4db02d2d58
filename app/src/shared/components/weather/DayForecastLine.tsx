import type { ReactNode } from 'react'
import type { Coordinates } from '@/data/location'
import type { ForecastDay } from '@/data/weather'
import { useTranslation } from '@/i18n'
import { useDayForecast } from './useDayForecast'
import { WeatherLine } from './WeatherLine'
import './DayForecastLine.css'

interface DayForecastLineProps {
  place: Coordinates | null
  date: string
  /** Names the source of the forecast below: once for several days. */
  withSource?: boolean
  /** Says nothing where there is no forecast: whoever shows several days says it once. */
  isQuiet?: boolean
  /** Buttons for what can be done with the forecast. */
  children?: (day: ForecastDay) => ReactNode
}

/** The forecast of a place and day, or why there is none. Nothing for a day that is over. */
export function DayForecastLine({
  place,
  date,
  withSource = false,
  isQuiet = false,
  children,
}: DayForecastLineProps) {
  const { t } = useTranslation()
  const forecast = useDayForecast(place, date)
  if (!forecast) return null
  const { day, note, isLoading } = forecast
  return (
    <div className="day-forecast">
      {day && <WeatherLine day={day} />}
      {day && children?.(day)}
      {isLoading && !isQuiet && (
        <span className="muted">{t('weather.loading', 'Looking up the forecast')}</span>
      )}
      {note && !isQuiet && <span className="muted">{note}</span>}
      {day && withSource && <WeatherSource />}
    </div>
  )
}

/** Names the source of the weather data, as its licence asks. */
export function WeatherSource() {
  const { t } = useTranslation()
  return (
    <small className="muted">
      {t('weather.source', 'Weather data by')}{' '}
      <a href="https://open-meteo.com/" target="_blank" rel="noreferrer">
        Open-Meteo.com
      </a>
    </small>
  )
}
