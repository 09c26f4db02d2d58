import { dayNumber, toDay } from '@common/wallTime'
import { mapList, withFields } from '@/shared/utils/shape'
import type { Project } from '@/types'

interface Period {
  id?: string
  start: string
  end: string
}
type Days = [first: number, last: number]

const daysOf = ({ start, end }: Period): Days => [dayNumber(start || end), dayNumber(end || start)]

/**
 * What a period has become where one side has moved it and the other made it longer or shorter, or where both together
 * have cut off all of it. Taken by itself, the new end of one can lie before the new start of the other.
 */
function joinDays(common: Period, mine: Period, theirs: Period): Days | undefined {
  const [was, own, other] = [common, mine, theirs].map(daysOf) as [Days, Days, Days]
  const changes = [own, other].map(([first, last]) => [first - was[0], last - was[1]] as const)
  if (changes.flat().some(Number.isNaN) || changes.some((change) => !change.some(Boolean))) return undefined
  const moved = changes.filter((change) => change.every(Boolean)).length
  if (moved === 2) return undefined // People decide between them.
  const [[ownStart, ownEnd], [otherStart, otherEnd]] = changes as [Days, Days]
  if (!moved && (ownStart ? otherStart : otherEnd)) return undefined // Both the same end.
  const days: Days = [was[0] + ownStart + otherStart, was[1] + ownEnd + otherEnd]
  if (days[0] > days[1]) return moved && ownStart && ownEnd ? own : other
  return moved ? days : undefined
}

/** The days of a period, where two sides have changed them in ways that don't fit together. */
export function joinPeriod(
  common: Period,
  mine: Period,
  theirs: Period,
): Pick<Period, 'start' | 'end'> | undefined {
  const days = joinDays(common, mine, theirs)
  return days && { start: toDay(days[0]), end: toDay(days[1]) }
}

const scheduled = ['prepPeriods', 'shootingPeriods', 'returnDays'] as const

const periodsOf = ({ shootSchedule, travelDays = [] }: Project): readonly Period[] => [
  ...scheduled.flatMap((field) => shootSchedule?.[field] ?? []),
  ...travelDays,
]

/** Both sides with the same days for each period that they have changed in ways that don't fit together. */
export function keepPeriodsWhole(
  mine: Project,
  theirs: Project,
  common: Project | undefined,
): [mine: Project, theirs: Project] {
  const byId = (project: Project) => new Map(periodsOf(project).map((period) => [period.id, period]))
  const own = byId(mine)
  const others = byId(theirs)
  const found = new Map(
    (common ? periodsOf(common) : []).flatMap((period) => {
      const here = own.get(period.id)
      const there = others.get(period.id)
      const days = period.id && here && there ? joinPeriod(period, here, there) : undefined
      return days ? [[period.id, days]] : []
    }),
  )
  if (!found.size) return [mine, theirs]
  const settle = <T extends Period>(periods: T[]): T[] =>
    mapList(periods, (period) => withFields<Period>(period, found.get(period.id) ?? {}) as T)
  const settled = (project: Project): Project => {
    const { shootSchedule, travelDays } = project
    const lists = scheduled.flatMap((field) => {
      const periods = shootSchedule?.[field]
      return periods ? [[field, settle(periods)]] : []
    })
    return {
      ...project,
      ...(shootSchedule && { shootSchedule: { ...shootSchedule, ...Object.fromEntries(lists) } }),
      ...(travelDays && { travelDays: settle(travelDays) }),
    }
  }
  return [settled(mine), settled(theirs)]
}
