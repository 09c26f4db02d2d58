import { dayNumber } from '@common/wallTime'
import type { Coordinates } from '@/data/location'
import type { ForecastDay } from '@/data/weather'
import { forecastReach, lastForecast } from '@/data/weather/services/forecasts'
import { useTranslation } from '@/i18n'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { useToday } from '@/shared/hooks/ui/useToday'
import { useMultiLocationWeather } from '@/shared/hooks/useMultiLocationWeather'
import { serviceFailureText } from '../serviceFailureText'
import { laterNote, oldForecastNote } from './forecastNotes'

export interface DayForecast {
  day: ForecastDay | null
  /** Why there is no forecast, or how old it is. */
  note: string
  isLoading: boolean
}

/** The forecast of a place for one day; without a network the last one that was seen. Null for a day that is over. */
export function useDayForecast(place: Coordinates | null, date: string): DayForecast | null {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  const ahead = dayNumber(date) - dayNumber(useToday())
  const isInReach = ahead >= 0 && ahead < forecastReach
  const locations = place && isInReach ? [{ locationId: 'place', ...place }] : []
  const { data, isLoading, error } = useMultiLocationWeather(locations, forecastReach)
  if (!place || !(ahead >= 0)) return null
  if (!isInReach) return { day: null, note: laterNote(date, t), isLoading }
  const dayIn = (days: readonly ForecastDay[] | undefined) => days?.find((day) => day.date === date) ?? null
  const day = dayIn(data?.place)
  if (day || isLoading) return { day, note: '', isLoading }
  const reason = isOnline ? serviceFailureText(error, t) : t('outside.noServer', 'Requires connection')
  const last = lastForecast(place)
  const remembered = dayIn(last?.days)
  if (!last || !remembered) return { day: null, note: reason, isLoading }
  return { day: remembered, note: oldForecastNote(reason, last.at, t), isLoading }
}
