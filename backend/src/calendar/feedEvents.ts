import { dayNumber, toDay, weekdayOf } from './days'
import { regionHolidays } from './holidays'
import type { CalendarLine } from './writeCalendar'

/** What a feed holds: all, unless it says otherwise. */
export interface FeedConfig {
  /** Of "shooting", "prep", "return", "travel", "event" and "gear". */
  types?: readonly string[]
  projectId?: string
  gearId?: string
  timeZone?: string
  language?: string
}

type Stored = Record<string, unknown>
export type FeedRecords = Partial<
  Record<'projects' | 'calendarEvents' | 'ownedGear' | 'timelineEvents' | 'rentalTransactions', Stored[]>
>

const names: Record<string, readonly [english: string, german: string]> = {
  prep: ['Prep', 'Prep'],
  shooting: ['Shooting', 'Dreh'],
  return: ['Return', 'Rückgabe'],
  travel: ['Travel', 'Reise'],
  rental_out: ['Out', 'Verliehen'],
  rental_in: ['Back', 'Zurück'],
  maintenance: ['Maintenance', 'Wartung'],
  purchase: ['Purchase', 'Kauf'],
  repair: ['Repair', 'Reparatur'],
  project_use: ['In use', 'Im Einsatz'],
  subrental: ['Sub-rental', 'Untervermietung'],
}

/** A longer period is a typing error, and counts as its first day. */
const longestPeriod = 366

const text = (value: unknown): string => (typeof value === 'string' ? value : '')
const rows = (value: unknown): Stored[] =>
  Array.isArray(value) ? value.filter((row) => row && typeof row === 'object') : []
const day = (...values: unknown[]) => dayNumber(text(values.find(text)).slice(0, 10))

function spanOf(start: unknown, end: unknown): [first: number, last: number] | null {
  const first = dayNumber(text(start) || text(end))
  const last = dayNumber(text(end) || text(start))
  if (Number.isNaN(first)) return null
  return [first, last >= first && last - first < longestPeriod ? last : first]
}

/** Unbroken runs of the days on which people work. */
function runsOf([first, last]: [number, number], isFree: (day: number) => boolean): [number, number][] {
  const runs: [number, number][] = []
  for (let current = first; current <= last; current++) {
    if (isFree(current)) continue
    const run = runs.at(-1)
    if (run?.[1] === current - 1) run[1] = current
    else runs.push([current, current])
  }
  return runs
}

function freeDaysOf(project: Stored, periods: readonly Stored[]): (day: number) => boolean {
  const years = new Set(
    periods.flatMap(({ start, end }) =>
      [start, end].filter((one) => !Number.isNaN(dayNumber(one))).map((one) => Number(text(one).slice(0, 4))),
    ),
  )
  const holidays = new Set(
    project.excludeHolidaysFromCalendar
      ? [...years].flatMap((year) => regionHolidays(year, text(project.calendarRegion) || undefined))
      : [],
  )
  return (one) =>
    holidays.has(one) || (Boolean(project.excludeWeekendsFromCalendar) && [0, 6].includes(weekdayOf(one)))
}

/**
 * What a feed shows of the synced records of its owner. The application derives its own calendar by the same rules,
 * which this server can't import: `test/calendarFeedCases.json` holds both to the same events.
 */
export function feedEvents(records: FeedRecords, config: FeedConfig): CalendarLine[] {
  const { types, projectId, gearId, language } = config
  const isWanted = (type: string) => !types?.length || types.includes(type)
  const label = (type: string) => names[type]?.[language === 'de' ? 1 : 0] ?? type
  const lineOf = (id: string, [first, last]: [number, number], title: string): CalendarLine => ({
    uid: `${id.replaceAll('/', '-')}@kelvora`,
    start: toDay(first),
    end: toDay(last),
    title,
  })

  const ofProject = (project: Stored): CalendarLine[] => {
    const { id, archived, deletedAt, trashed, status } = project
    if (archived || deletedAt || trashed || status === 'archived') return []
    const schedule = (project.shootSchedule ?? {}) as Stored
    const lists = {
      prep: rows(schedule.prepPeriods),
      shooting: rows(schedule.shootingPeriods),
      return: rows(schedule.returnDays),
      travel: rows(project.travelDays),
    }
    const isFree = freeDaysOf(project, Object.values(lists).flat())
    return Object.entries(lists).flatMap(([type, periods]) =>
      periods.flatMap((period, place) => {
        const span = isWanted(type) && spanOf(period.start, period.end)
        if (!span) return []
        // Journeys are never left out: people travel on Sundays.
        return runsOf(span, type === 'travel' ? () => false : isFree).map((run, index) =>
          lineOf(
            `${id}/${type}/${period.id ?? `#${place}`}-${index + 1}`,
            run,
            `${text(project.name)} - ${label(type)}`,
          ),
        )
      }),
    )
  }

  const ofEvent = (event: Stored): CalendarLine[] => {
    const [start, end] = [text(event.start), text(event.end)]
    if (event.deleted || Number.isNaN(Date.parse(start))) return []
    return [
      {
        uid: text(event.externalId) || `${event.id}@kelvora`,
        start,
        end: end < start || Number.isNaN(Date.parse(end)) ? start : end,
        title: text(event.title),
        description: text(event.notes),
        location: text(event.location),
        series: text(event.recurrenceRule),
      },
    ]
  }

  const gear = new Map(rows(records.ownedGear).map((item) => [item.id, item]))
  const gearName = (id: unknown) => {
    const { label: own, name, brand, model } = gear.get(id) ?? {}
    return text(own) || text(name) || [brand, model].filter(Boolean).join(' ').trim() || 'Gear'
  }
  const rentals = rows(records.rentalTransactions).filter(
    ({ deleted, status, linked_project_id, start_date, startDate }) =>
      !deleted && status !== 'cancelled' && !linked_project_id && !Number.isNaN(day(start_date, startDate)),
  )
  const rentedOut = new Set(rentals.map(({ id }) => id))
  const ofGear = (type: string, id: string, name: string, first: number, end: number): CalendarLine =>
    lineOf(`${id}-1`, [first, Math.max(first, end || first)], `${name} - ${label(type)}`)

  const isOfGear = ({ owned_gear_id, items }: Stored) =>
    !gearId || owned_gear_id === gearId || rows(items).some(({ gear_id }) => gear_id === gearId)

  return [
    ...(gearId ? [] : rows(records.projects))
      .filter(({ id }) => !projectId || id === projectId)
      .flatMap(ofProject),
    ...(gearId || !isWanted('event') ? [] : rows(records.calendarEvents))
      .filter((event) => !projectId || event.projectId === projectId)
      .flatMap(ofEvent),
    ...(projectId || !isWanted('gear') ? [] : rentals)
      .filter(isOfGear)
      .map((rental) =>
        ofGear(
          'subrental',
          `subrental/${rental.id}`,
          text(rental.name) || text(rental.renter_name) || label('subrental'),
          day(rental.start_date, rental.startDate),
          day(rental.end_date, rental.endDate),
        ),
      ),
    ...(isWanted('gear') ? rows(records.timelineEvents) : [])
      .filter(
        (event) =>
          text(event.event_type) !== 'subrental' &&
          Object.hasOwn(names, text(event.event_type)) &&
          !['prep', 'shooting', 'return', 'travel'].includes(text(event.event_type)) &&
          !rentedOut.has(event.transaction_id) &&
          !Number.isNaN(day(event.start_date)) &&
          (!projectId || event.project_id === projectId),
      )
      .filter(isOfGear)
      .map((event) =>
        ofGear(
          text(event.event_type),
          `gear/${event.id}`,
          gearName(event.owned_gear_id),
          day(event.start_date),
          day(event.end_date),
        ),
      ),
  ]
}
