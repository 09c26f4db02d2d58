/*
 * Turns a stop into the strings that its row shows. The hook builds one date formatter for the
 * language and returns a function to call with each stop, which stays the same until the language
 * or the translations change.
 */
import { timeText, wallTimeOf } from '@common/wallTime'
import { useMemo } from 'react'
import { type Translate, useTranslation } from '@/i18n'
import type { Stop } from './stops'

/** The words of a row, in the order in which a driver needs them. */
export interface StopTexts {
  /** The day of the stop; empty for today. */
  day: string
  time: string
  /** Day and time together. */
  when: string
  name: string
  kind: string
  place: string
}

const kindOf = (stop: Stop, t: Translate): string => {
  if (stop.kind !== 'schedule')
    return stop.kind === 'pickup' ? t('drivingMode.pickup', 'Pickup') : t('drivingMode.return', 'Return')
  return {
    prep: t('drivingMode.day.prep', 'Prep day'),
    shooting: t('drivingMode.day.shooting', 'Shoot day'),
    return: t('drivingMode.day.return', 'Return day'),
  }[stop.scheduleType]
}

export function useStopTexts(): (stop: Stop) => StopTexts {
  const { t, locale } = useTranslation()
  return useMemo(() => {
    // English is pinned to en-GB, which writes the day before the month.
    const day = new Intl.DateTimeFormat(locale === 'en' ? 'en-GB' : locale, {
      weekday: 'short',
      day: 'numeric',
      month: 'short',
    })
    return (stop) => {
      const time =
        stop.kind === 'schedule'
          ? stop.timeText || t('drivingMode.allDay', 'All day')
          : timeText(wallTimeOf(new Date(stop.sortMs)).time)
      // True for returns as well as pickups. A pickup today at 09:30 reads "Today · 09:30"; a
      // schedule entry today shows its time text alone.
      const isPickupToday = stop.isToday && stop.kind !== 'schedule'
      // Noon is read as local time, so the date stays the same in every zone. A bare date would
      // mean midnight UTC and show the day before west of Greenwich.
      const date = stop.isToday ? '' : day.format(new Date(`${stop.day}T12:00`))
      return {
        day: date,
        time,
        when: [date || (isPickupToday && t('drivingMode.today', 'Today')), time].filter(Boolean).join(' · '),
        name:
          (stop.kind === 'schedule' ? stop.projectName : stop.label) ||
          t('drivingMode.unnamed', 'Without a name'),
        kind: kindOf(stop, t),
        place: [...new Set([stop.location?.name, stop.location?.address])].filter(Boolean).join(', '),
      }
    }
  }, [t, locale])
}
