import type { Translate } from '@/i18n'
import type { Stop } from './stops'

const minuteMs = 60_000

/** How long it is until a stop, such as "in 1 h 35 min"; empty for one without a time of day. */
export function formatStopCountdown(
  stop: Pick<Stop, 'isAllDay' | 'sortMs'> | null,
  t: Translate,
  now = new Date(),
): string {
  if (!stop || stop.isAllDay) return ''
  // Minutes count as clocks show them: within the same one it is now.
  const minutes = Math.floor(stop.sortMs / minuteMs) - Math.floor(now.getTime() / minuteMs)
  if (Number.isNaN(minutes)) return ''
  if (minutes === 0) return t('drivingMode.countdown.now', 'Now')
  const length = Math.abs(minutes)
  const span =
    length < 60
      ? t('drivingMode.countdown.minutes', '{minutes} min', { minutes: length })
      : t('drivingMode.countdown.hoursMinutes', '{hours} h {minutes} min', {
          hours: Math.floor(length / 60),
          minutes: length % 60,
        })
  return minutes < 0
    ? t('drivingMode.countdown.ago', '{span} ago', { span })
    : t('drivingMode.countdown.in', 'in {span}', { span })
}
