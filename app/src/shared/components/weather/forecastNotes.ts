import { dayNumber, toDay } from '@common/wallTime'
import { forecastReach } from '@/data/weather/services/forecasts'
import type { Translate } from '@/i18n'
import { formatDate, formatDateTime } from '@/shared/utils/dates'

/** Says from when on there will be a forecast for a day that is too far away. */
export const laterNote = (date: string, t: Translate): string =>
  t('weather.later', 'Forecast from {date} on', {
    date: formatDate(toDay(dayNumber(date) - forecastReach + 1)),
  })

/** Why the last known forecast is shown, and how old it is. */
export function oldForecastNote(reason: string, at: number, t: Translate): string {
  const time = formatDateTime(at)
  return t('weather.asOf', '{reason}. As of {time}.', { reason, time })
}
