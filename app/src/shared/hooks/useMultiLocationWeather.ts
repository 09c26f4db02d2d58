import { useQuery } from '@/core/query'
import type { ForecastDay } from '@/data/weather'
import { fetchForecast } from '@/data/weather/services/forecasts'
import { useOnlineStatus } from './ui/useOnlineStatus'

export interface WeatherLocation {
  locationId: string
  lat: number | null | undefined
  lng: number | null | undefined
}

const minute = 60_000

/**
 * The next days at several places: a map from the id of each to its forecast days. Without a network what was fetched
 * stays.
 */
export function useMultiLocationWeather(locations: readonly WeatherLocation[], days = 7) {
  const isOnline = useOnlineStatus()
  const isPlaced = locations.every(({ lat, lng }) => Number.isFinite(lat) && Number.isFinite(lng))
  return useQuery({
    queryKey: ['weather', 'multi', locations.map(({ lat, lng }) => `${lat},${lng}`).join('|'), days],
    queryFn: () =>
      Promise.all(
        locations.map(({ lat, lng }) => fetchForecast({ lat: lat as number, lng: lng as number }, days)),
      ),
    // Another list may name the same places by other ids.
    select: (forecasts): Record<string, ForecastDay[]> =>
      Object.fromEntries(locations.map(({ locationId }, index) => [locationId, forecasts[index] ?? []])),
    enabled: locations.length > 0 && isPlaced && isOnline,
    staleTime: 30 * minute,
    gcTime: 60 * minute,
  })
}
