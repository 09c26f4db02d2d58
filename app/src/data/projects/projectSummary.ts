import { dayNumber, toDay } from '@common/wallTime'
import { formatDateSpan } from '@/shared/utils/dates'
import type { GearItem, Project } from '@/types'
import { listCameraPackageLetters } from './cameras/cameraLetters'
import { type ScheduleSpan, spanOfSchedule } from './schedule/scheduleSpan'
import { listShootingDays } from './schedule/shootingDays'

export interface ReadyPart {
  key: 'days' | 'crew' | 'prices' | 'gear' | 'tasks'
  done: number
  total: number
}

export interface ProjectSummary {
  /** Positions of the cameras that are chosen. */
  cameras: readonly number[]
  itemCount: number
  /** What has to be settled before the shoot; what has no entry yet is missing here. */
  ready: readonly ReadyPart[]
  /** "YYYY-MM-DD", in order. */
  shootingDays: readonly string[]
  /** First and last day as text; empty while nothing is planned. */
  dateText: string
  /** First day of the strip as a day number. */
  firstDay: number
  days: ScheduleSpan['days']
}

function readyParts(
  { shootSchedule, crew = [], temporaryCrew = [], checklists }: Project,
  items: readonly GearItem[],
): ReadyPart[] {
  const part = <Row>(key: ReadyPart['key'], rows: readonly Row[], isDone: (row: Row) => unknown) =>
    rows.length ? [{ key, done: rows.filter(isDone).length, total: rows.length }] : []
  const rented = items.flatMap(({ providerAssignments }) =>
    (providerAssignments ?? []).filter(({ type }) => type === 'rental'),
  )
  return [
    ...part('days', shootSchedule?.shootingPeriods ?? [], ({ start }) => start),
    ...part('crew', [...crew, ...temporaryCrew], ({ name, contactId }) => name?.trim() || contactId),
    ...part('prices', rented, ({ customRate }) => customRate),
    ...part('gear', items, ({ status }) => status === 'approved'),
    ...part('tasks', checklists?.prep?.items ?? [], ({ checked }) => checked),
  ]
}

/** How far a project is, from 0 to 100: all parts count alike. Null while there are days at most: they make nothing ready. */
export const readyPercent = (parts: readonly ReadyPart[]): number | null =>
  parts.some(({ key }) => key !== 'days')
    ? Math.floor((100 * parts.reduce((sum, { done, total }) => sum + done / total, 0)) / parts.length)
    : null

function summarize(project: Project): ProjectSummary {
  const items = [...project.categories, ...project.temporaryGear]
    .flatMap((category) => category.items)
    .filter(({ status }) => status !== 'canceled')
  const span = spanOfSchedule(project)
  return {
    cameras: listCameraPackageLetters(project).map(({ index }) => index),
    itemCount: items.length,
    ready: readyParts(project, items),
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
