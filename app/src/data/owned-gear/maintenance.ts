import { dayNumber, twoDigits } from '@common/wallTime'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'

export type MaintenanceEntry = NonNullable<OwnedGearItem['maintenance_schedule']>[number]

/** Some time after a day ("2026-03-29"); a month after 31 January is the last day of February. */
export function dayAfter(
  day: string,
  value: number,
  unit: NonNullable<MaintenanceEntry['interval_unit']>,
): string {
  const [year = 0, month = 1, date = 1] = day.split('-').map(Number)
  if (unit === 'days' || unit === 'weeks') {
    const moved = new Date(Date.UTC(year, month - 1, date + Math.round(value * (unit === 'weeks' ? 7 : 1))))
    return moved.toISOString().slice(0, 10)
  }
  const months = year * 12 + month - 1 + Math.round(value * (unit === 'years' ? 12 : 1))
  const nextYear = Math.floor(months / 12)
  const nextMonth = (months % 12) + 1
  const lastDate = new Date(Date.UTC(nextYear, nextMonth, 0)).getUTCDate()
  return `${nextYear}-${twoDigits(nextMonth)}-${twoDigits(Math.min(date, lastDate))}`
}

/** Two devices that tick off the same work plan the same next one. */
const nextId = (id: string) => stableId(`maintenance after ${id}`)

/** Ticks an entry off, or opens it again. What recurs is planned anew, from the day on which it was done. */
export function tickMaintenance(
  schedule: readonly MaintenanceEntry[],
  id: string,
  isDone: boolean,
  today: string,
): MaintenanceEntry[] {
  const entry = schedule.find((known) => known.id === id)
  if (!entry) return [...schedule]
  const ticked = schedule.map((known) =>
    known === entry ? { ...entry, completed: isDone, completed_at: isDone ? today : null } : known,
  )
  const next = ticked.find((known) => known.id === nextId(id))
  if (!isDone) return next && !next.completed ? ticked.filter((known) => known !== next) : ticked
  const { recurring, interval_value: value, interval_unit: unit } = entry
  if (next || !recurring || !value || !unit) return ticked
  const due_date = dayAfter(today, value, unit)
  return [
    ...ticked,
    { ...entry, id: nextId(id), due_date, completed: false, completed_at: null, created_at: nowIso() },
  ]
}

/** What has to be done next; undefined while nothing is planned. */
export const nextMaintenance = ({ maintenance_schedule = [] }: OwnedGearItem): MaintenanceEntry | undefined =>
  maintenance_schedule
    .filter(({ completed, due_date }) => !completed && !Number.isNaN(dayNumber(due_date?.slice(0, 10))))
    .sort((a, b) => (a.due_date ?? '').localeCompare(b.due_date ?? ''))[0]
