import { isTimeZone } from '@common/isTimeZone'
import { dayNumber, instantAt, toDay } from '@common/wallTime'
import ICAL from 'ical.js'
import { zoneCalled } from './zoneCalled'

const noon = 12 * 60

/** Looking through all zones takes a moment, and a file names few. */
const found = new WeakMap<ICAL.Timezone, string | undefined>()

/**
 * The name that browsers know for a zone of a file. Some programs write "Eastern Standard Time" and say in the file what
 * that is; a series has only the name left. The same name where no zone has such clocks.
 */
export function findZone(zone: ICAL.Timezone | null, name: string): string {
  if (!zone?.component || isTimeZone(name)) return zoneCalled(name)
  if (!found.has(zone)) found.set(zone, zoneLike(zone, zoneCalled(name)))
  return found.get(zone) ?? name
}

/** A zone whose clocks show the same all year long: the one of this device or the likely one, if they do. */
function zoneLike(zone: ICAL.Timezone, likely: string): string | undefined {
  const newYear = dayNumber(`${new Date().getFullYear()}-01-01`)
  const noons = Array.from({ length: 52 }, (_, week) => {
    const day = toDay(newYear + week * 7)
    const time = ICAL.Time.fromDateTimeString(`${day}T12:00:00`)
    time.zone = zone
    return { day, at: time.toJSDate().getTime() }
  })
  const here = Intl.DateTimeFormat().resolvedOptions().timeZone
  return [here, ...(isTimeZone(likely) ? [likely] : []), ...Intl.supportedValuesOf('timeZone')].find((name) =>
    noons.every(({ day, at }) => instantAt(day, noon, name)?.getTime() === at),
  )
}
