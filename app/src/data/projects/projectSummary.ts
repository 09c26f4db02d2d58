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
  approvedCount: number
  /** Tasks before the shoot, and how many of them are ticked off. */
  taskCount: number
  doneTaskCount: number
  /** Share of all items and tasks that are approved or done, from 0 to 100; null without any. */
  readyPercent: number | null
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
  const approved = items.filter(({ status }) => status === 'approved').length
  const tasks = project.checklists?.prep?.items ?? []
  const doneTasks = tasks.filter(({ checked }) => checked).length
  const toSettle = items.length + tasks.length
  const span = spanOfSchedule(project)
  return {
    cameras: listCameraPackageLetters(project).map(({ index }) => index),
    itemCount: items.length,
    approvedCount: approved,
    taskCount: tasks.length,
    doneTaskCount: doneTasks,
    readyPercent: toSettle ? Math.floor((100 * (approved + doneTasks)) / toSettle) : null,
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
