import { timeText, wallTimeOf } from '@common/wallTime'
import { useMemo } from 'react'
import { type Translate, useTranslation } from '@/i18n'
import type { Stop } from './stops'

/** The words of a row, in the order in which a driver needs them. */
export interface StopTexts {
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
    const day = new Intl.DateTimeFormat(locale === 'en' ? 'en-GB' : locale, {
      weekday: 'short',
      day: 'numeric',
      month: 'short',
    })
    const rentalTime = (sortMs: number, isToday: boolean) => {
      const time = timeText(wallTimeOf(new Date(sortMs)).time)
      return `${isToday ? t('drivingMode.today', 'Today') : day.format(sortMs)} · ${time}`
    }
    return (stop) => ({
      when:
        stop.kind === 'schedule'
          ? [!stop.isToday && day.format(stop.sortMs), stop.timeText || t('drivingMode.allDay', 'All day')]
              .filter(Boolean)
              .join(' · ')
          : rentalTime(stop.sortMs, stop.isToday),
      name:
        (stop.kind === 'schedule' ? stop.projectName : stop.label) ||
        t('drivingMode.unnamed', 'Without a name'),
      kind: kindOf(stop, t),
      place: [...new Set([stop.location?.name, stop.location?.address])].filter(Boolean).join(', '),
    })
  }, [t, locale])
}
