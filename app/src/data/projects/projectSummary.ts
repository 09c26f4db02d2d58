import { dayNumber } from '@common/wallTime'
import { formatDateSpan } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { listCameraPackageLetters } from './cameras/cameraLetters'
import { type ScheduleSpan, spanOfSchedule } from './schedule/scheduleSpan'
import { listShootingDays } from './schedule/shootingDays'

export interface ProjectSummary {
  /** Positions of the cameras that are chosen. */
  cameras: readonly number[]
  itemCount: number
  /** "YYYY-MM-DD", in order. */
  shootingDays: readonly string[]
  /** The last shooting day; of a job without any, the day on which its gear is back. Empty while neither is known. */
  lastDay: string
  /** First and last day as text; empty while nothing is planned. */
  dateText: string
  /** First day of the strip as a day number. */
  firstDay: number
  days: ScheduleSpan['days']
}

function summarize(project: Project): ProjectSummary {
  const items = [...project.categories, ...project.temporaryGear]
    .flatMap((category) => category.items)
    .filter(({ status }) => status !== 'canceled')
  const span = spanOfSchedule(project)
  const shootingDays = listShootingDays(project)
  const { shootSchedule } = project
  const returned = shootSchedule && spanOfSchedule({ shootSchedule: { ...shootSchedule, prepPeriods: [] } })
  return {
    cameras: listCameraPackageLetters(project).map(({ index }) => index),
    itemCount: items.length,
    shootingDays,
    lastDay: shootingDays.at(-1) ?? returned?.last ?? '',
    dateText: span ? formatDateSpan(span.first, span.last) : '',
    firstDay: span ? dayNumber(span.first) : 0,
    days: span?.days ?? [],
  }
}

const summaries = new WeakMap<Project, ProjectSummary>()

/** Computed once for each state of a project: an edit makes a new object. */
export function summaryOf(project: Project): ProjectSummary {
  let summary = summaries.get(project)
  if (!summary) {
    summary = summarize(project)
    summaries.set(project, summary)
  }
  return summary
}

/** The most days that fit on a card. */
const stripDays = 62
/** Days that stay visible before today when a strip is cut. */
const lookBack = 14

/** The part of the schedule that fits on a card, around today. */
export function stripOf({ days, firstDay }: ProjectSummary, today: string) {
  const position = dayNumber(today) - firstDay
  const start = Math.max(0, Math.min(position - lookBack, days.length - stripDays))
  return { days: days.slice(start, start + stripDays), today: position - start }
}

export type ProjectStage = 'planned' | 'prep' | 'shooting' | 'wrapped'

/** Whoever shoots nothing for longer than this prepares the next block. */
const longestPause = 7

/** How far a production has come, by its days; null while it has none. */
export function stageOf(
  { shootingDays, firstDay, lastDay }: ProjectSummary,
  today: string,
): ProjectStage | null {
  if (!firstDay) return null
  if (lastDay && lastDay < today) return 'wrapped'
  const next = shootingDays.findIndex((day) => day >= today)
  const pause = dayNumber(shootingDays[next]) - dayNumber(shootingDays[next - 1]) - 1
  if (shootingDays[next] === today || pause <= longestPause) return 'shooting'
  return firstDay <= dayNumber(today) ? 'prep' : 'planned'
}
