/*
 * Finds where the places of a day brief lie and what weather its day will have there.
 * useBriefPoints looks up the text of each place and keeps the point under that text.
 * useBriefWeather builds the same texts with mapQueryOf to find those points again, so both must
 * go on using one way of naming a place. Live forecasts come first, then the last ones kept, and
 * the note tells why something is old or absent.
 */
import { dayNumber } from '@common/wallTime'
import { useQuery } from '@/core/query'
import { mapQueryOf } from '@/data/day-briefs'
import type { Coordinates } from '@/data/location'
import { findPoint } from '@/data/location/services/findPoint'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import type { ForecastDay } from '@/data/weather'
import { forecastReach, lastForecast } from '@/data/weather/services/forecasts'
import { useTranslation } from '@/i18n'
import { serviceFailureText } from '@/shared/components/serviceFailureText'
import { laterNote, oldForecastNote } from '@/shared/components/weather'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { useToday } from '@/shared/hooks/ui/useToday'
import { useMultiLocationWeather } from '@/shared/hooks/useMultiLocationWeather'

type Points = Record<string, Coordinates>

/**
 * Where the places of a brief are, by the text that names each on a map. Asked one after the other, and not for a day
 * that is over.
 */
export function useBriefPoints(brief: ShootDayBrief) {
  const isOnline = useOnlineStatus()
  const isComing = brief.date >= useToday()
  // A hotel and a location with the same text are asked once, and places without a text are left
  // out.
  const queries = [...new Set([...brief.locations, ...brief.hotels].map(mapQueryOf).filter(Boolean))]
  return useQuery({
    queryKey: ['map-points', queries, isOnline],
    queryFn: async (): Promise<Points> => {
      const points: Points = {}
      let failure: unknown
      for (const query of queries) {
        const point = await findPoint(query).catch((error: unknown) => {
          failure = error
          return null
        })
        if (point) points[query] = point
      }
      // One failed place does not spoil the others: with two found and one failed, the two are
      // returned. The error is thrown only when not a single point was found.
      if (failure && !Object.keys(points).length) throw failure
      return points
    },
    enabled: isComing,
    staleTime: Number.POSITIVE_INFINITY,
  })
}

/** The forecast of the day at each place, and a word where there is none. */
export function useBriefWeather(brief: ShootDayBrief, points: Points | undefined, pointsError: unknown) {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  const ahead = dayNumber(brief.date) - dayNumber(useToday())
  // Today is 0, so the last day in reach is forecastReach - 1. Were the reach 10, a day 9 ahead
  // would be in and a day 10 ahead out.
  const isInReach = ahead >= 0 && ahead < forecastReach
  const places = [...new Set(brief.locations.map(mapQueryOf))].flatMap((query) => {
    const point = points?.[query]
    return point ? [{ locationId: query, ...point }] : []
  })
  const { data, error } = useMultiLocationWeather(isInReach ? places : [], forecastReach)
  const dayIn = (days: readonly ForecastDay[] | undefined) => days?.find(({ date }) => date === brief.date)

  const forecasts: Record<string, ForecastDay | undefined> = {}
  let oldest = Number.POSITIVE_INFINITY
  if (isInReach) {
    for (const { locationId, lat, lng } of places) {
      // Kept forecasts are read only while there is no live data at all.
      const last = data ? null : lastForecast({ lat, lng })
      const day = dayIn(data?.[locationId] ?? last?.days)
      if (day) forecasts[locationId] = day
      // The note gives one age for all places, so the earliest time counts, and only from
      // forecasts that contain this day.
      if (day && last) oldest = Math.min(oldest, last.at)
    }
  }
  return { forecasts, note: noteOf() }

  function noteOf(): string {
    // Written as a negation so that NaN, from a date that gives no number, ends here just as a
    // past day does.
    if (!(ahead >= 0)) return ''
    if (!isInReach) return laterNote(brief.date, t)
    const problem = error ?? pointsError
    if (isOnline && !problem) return ''
    const reason = isOnline ? serviceFailureText(problem, t) : t('outside.noServer', 'Requires connection')
    return Number.isFinite(oldest) ? oldForecastNote(reason, oldest, t) : reason
  }
}
