import { dayNumber, toDay } from '@common/wallTime'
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
  return {
    cameras: listCameraPackageLetters(project).map(({ index }) => index),
    itemCount: items.length,
    shootingDays: listShootingDays(project),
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

/** How far a production has come, by its days; null while it has none. */
export function stageOf(
  { shootingDays, firstDay, days }: ProjectSummary,
  today: string,
): ProjectStage | null {
  const first = shootingDays[0] ?? toDay(firstDay + days.length)
  const last = shootingDays.at(-1) ?? toDay(firstDay + days.length - 1)
  if (!firstDay) return null
  if (last < today) return 'wrapped'
  if (first <= today) return 'shooting'
  return firstDay <= dayNumber(today) ? 'prep' : 'planned'
}
