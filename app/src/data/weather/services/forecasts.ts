import { readServiceAnswer } from '@/data/backendClient'
import type { Coordinates } from '@/data/location'
import { createAnswerMemory } from '@/data/location/services/answerMemory'
import { fetchViaThirdPartyProxy } from '@/data/location/services/thirdPartyProxy'
import { type DailyForecast, type ForecastDay, mapForecastDays } from '../forecastDays'

interface ForecastAnswer {
  daily?: DailyForecast
}

/** Forecasts reach no further. */
export const forecastReach = 16

const memory = createAnswerMemory<ForecastAnswer>('weather.forecasts', 30)
// A kilometre is close enough, and tells others less.
const keyOf = ({ lat, lng }: Coordinates) => `${lat.toFixed(2)},${lng.toFixed(2)}`

/** The next days at a place. */
export async function fetchForecast({ lat, lng }: Coordinates, days: number): Promise<ForecastDay[]> {
  const response = await fetchViaThirdPartyProxy('open-meteo', {
    latitude: lat.toFixed(2),
    longitude: lng.toFixed(2),
    forecast_days: String(days),
  })
  const answer = await readServiceAnswer<ForecastAnswer>(response, 'The forecast could not be fetched')
  memory.set(keyOf({ lat, lng }), { ...(answer.daily && { daily: answer.daily }) })
  return mapForecastDays(answer)
}

/** What the service said last about a place, and when: for a device without a network. */
export function lastForecast(place: Coordinates): { days: ForecastDay[]; at: number } | null {
  const remembered = memory.get(keyOf(place))
  return remembered && { days: mapForecastDays(remembered.value), at: remembered.at }
}
