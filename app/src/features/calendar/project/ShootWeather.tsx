import { dayNumber } from '@common/wallTime'
import { placeOfDay } from '@/data/call-sheets'
import { listShootingDays } from '@/data/projects'
import { forecastReach } from '@/data/weather/services/forecasts'
import { useTranslation } from '@/i18n'
import { DayForecastLine, useDayForecast, WeatherSource } from '@/shared/components/weather'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import type { Project } from '@/types'
import './ShootWeather.css'

const mostDays = 7

/** The forecast for the next shooting days, where it reaches them. */
export function ShootWeather({ project, today }: { project: Project; today: number }) {
  const { t } = useTranslation()
  const formats = useDayFormats()
  const days = listShootingDays(project)
    .filter((day) => dayNumber(day) >= today && dayNumber(day) < today + forecastReach)
    .slice(0, mostDays)
    .map((day) => ({ day, place: placeOfDay(project, day) }))
  // The first place answers for all days: one service forecasts all of them, or none.
  const known = days.find(({ place }) => place?.coordinates)
  const forecast = useDayForecast(known?.place?.coordinates ?? null, known?.day ?? '')
  if (!days.length) return null
  return (
    <section className="ui-card shoot-weather">
      <h2>{t('calendar.weather.title', 'Weather on the shooting days')}</h2>
      {/* Days of which nothing can be told would be bare dates. */}
      {(known ? days : []).map(({ day, place }) => (
        <div key={day}>
          <b>{formats.date(dayNumber(day))}</b> <span className="muted">{place?.name}</span>
          {place?.coordinates && <DayForecastLine place={place.coordinates} date={day} isQuiet />}
        </div>
      ))}
      {days.some(({ place }) => !place?.coordinates) && (
        <p className="muted">
          {t('calendar.weather.noPoint', 'No forecast: the place has no point on the map.')}
        </p>
      )}
      {forecast && (
        <p className="muted">
          {forecast.isLoading ? t('weather.loading', 'Looking up the forecast') : forecast.note}
        </p>
      )}
      {forecast?.day && <WeatherSource />}
    </section>
  )
}
