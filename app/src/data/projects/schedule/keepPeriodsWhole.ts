import { dayNumber, toDay } from '@common/wallTime'
import { mapList, withFields } from '@/shared/utils/shape'
import type { Project } from '@/types'

interface Period {
  id?: string
  start: string
  end: string
}
type Span = readonly [first: number, last: number]

/**
 * What a span has become where one side has moved it and the other made it longer or shorter, or where both together have
 * cut off all of it. Taken by itself, the new end of one can lie before the new start of the other.
 */
function joinSpans(was: Span, own: Span, other: Span): Span | undefined {
  const changes = [own, other].map(([first, last]) => [first - was[0], last - was[1]] as const)
  if (changes.flat().some(Number.isNaN) || changes.some((change) => !change.some(Boolean))) return undefined
  const moved = changes.filter((change) => change.every(Boolean)).length
  if (moved === 2) return undefined // People decide between them.
  const [[ownStart, ownEnd], [otherStart, otherEnd]] = changes as [Span, Span]
  if (!moved && (ownStart ? otherStart : otherEnd)) return undefined // Both the same end.
  const joined: Span = [was[0] + ownStart + otherStart, was[1] + ownEnd + otherEnd]
  if (joined[0] > joined[1]) return moved && ownStart && ownEnd ? own : other
  return moved ? joined : undefined
}

const isMoment = (time: string) => time.includes('T')

/** The days of a period, or its moments, where two sides have changed them in ways that don't fit together. */
export function joinPeriod(common: Period, mine: Period, theirs: Period) {
  const hasMoments = [common, mine, theirs].every(({ start, end }) => isMoment(start) && isMoment(end))
  const toNumber = hasMoments ? Date.parse : dayNumber
  const toText = hasMoments ? (time: number) => new Date(time).toISOString() : toDay
  const spanOf = ({ start, end }: Period): Span => [toNumber(start || end), toNumber(end || start)]
  const joined = joinSpans(spanOf(common), spanOf(mine), spanOf(theirs))
  return joined && { start: toText(joined[0]), end: toText(joined[1]) }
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
