import { dayNumber, readTime, toDay, wallTimeOf } from '@common/wallTime'
import { callTimeOn } from '@/data/call-sheets'
import { latestTake, shootDayAt } from '@/data/camera-logs'
import { validateShootingDay } from '@/data/data-management'
import { findShootDay, listShootingDays } from '@/data/projects'
import type { DataProject } from '@/data/records/dataProjects'
import { type ShootingDay, shootingDays } from '@/data/records/shootingDays'
import { compareTexts } from '@/shared/utils/compareTexts'
import { nowIso } from '@/shared/utils/plain'
import { findProject } from '../projects'
import { addRecord, createPartIndex, freeId, getRecord, type Step, updateRecord } from '../records'
import { findDataProjectOf } from './dataProjects'
import { expectValid } from './expectValid'

const dayIndex = createPartIndex(shootingDays, {
  groupOf: ({ dataProjectId }) => dataProjectId,
  order: (a, b) =>
    compareTexts(a.date, b.date) ||
    compareTexts(a.createdAt ?? '', b.createdAt ?? '') ||
    compareTexts(a.id, b.id),
})

/** The days of a data project by date. Two devices may each have made one for the same date: both are there. */
export const getShootingDays = dayIndex.get
export const useShootingDays = dayIndex.use

export function findShootingDay(id: string): ShootingDay | undefined {
  const day = getRecord(shootingDays, id)
  return day?.deletedAt ? undefined : day
}

/**
 * Number of a shooting day: as call sheets count, where the schedule has that date, else its place among all days that are
 * planned or were shot. A pickup after the last one goes on counting.
 */
export function shootDayNumberOn(
  { id, dashboardProjectId }: Pick<DataProject, 'id' | 'dashboardProjectId'>,
  date: string,
): number {
  const planned = listShootingDays(findProject(dashboardProjectId ?? ''))
  const scheduled = planned.indexOf(date)
  if (scheduled >= 0) return scheduled + 1
  const shot = getShootingDays(id).map((day) => day.date)
  return new Set([...planned, ...shot].filter((other) => other < date)).size + 1
}

const nightEnds = 6 * 60
const evening = 15 * 60
/** After a night that began in the evening the last cards are copied in the morning, and nobody is called so soon. */
const longNightEnds = 10 * 60
/** Minutes from the call to the last copied card. */
const longestDay = 18 * 60

/**
 * The day to which cards, a report and hours of now belong. After midnight that is still the one before, if something
 * was shot then: until the morning, and on as long as takes are logged. After an early call the next day has begun.
 */
export function shootDayNow(
  { id = '', dashboardProjectId }: Partial<Pick<DataProject, 'id' | 'dashboardProjectId'>>,
  now = new Date(),
  /** When the person who asks began on a day, if they have noted it. */
  ownCallOn?: (day: string) => string | undefined,
): string {
  const project = findProject(dashboardProjectId ?? '')
  const { day, time } = wallTimeOf(now)
  const before = toDay(dayNumber(day) - 1)
  const ownCall = ownCallOn?.(before)
  const call = readTime(ownCall || (project && callTimeOn(project, before)))
  const isNight = () => {
    if (call !== null && time + 24 * 60 - call > longestDay) return false
    return ownCall || getShootingDays(id).some(({ date }) => date === before) || findShootDay(project, before)
  }
  const ends = call !== null && call >= evening ? longNightEnds : nightEnds
  return time < ends && isNight() ? before : shootDayAt(project?.cameraLogs, now)
}

/**
 * The day of a take that is logged now: that of its card, also for the first one after midnight. Once takes of that day are
 * there, these tell how long it goes on.
 */
export function takeDayNow(projectId: string, now = new Date()): string {
  const takes = findProject(projectId)?.cameraLogs
  const day = shootDayNow(findDataProjectOf(projectId) ?? { dashboardProjectId: projectId }, now)
  return latestTake(takes)?.date === day ? shootDayAt(takes, now) : day
}

export type NewShootingDay = Pick<ShootingDay, 'dataProjectId' | 'date' | 'shootDayNumber'> &
  Partial<Omit<ShootingDay, 'id'>>

export const freeDayId = (dataProjectId: string, date: string): string =>
  freeId(shootingDays, `shooting day ${dataProjectId} ${date}`)

export const addShootingDay = (
  { id, ...fields }: NewShootingDay & { id?: string },
  step: Step = { isAutomatic: true },
): ShootingDay =>
  addRecord(
    shootingDays,
    expectValid(
      {
        cameraPackages: [],
        episodes: [],
        cards: [],
        crew: {},
        createdAt: nowIso(),
        ...fields,
        id: id ?? freeDayId(fields.dataProjectId, fields.date),
      },
      validateShootingDay,
    ),
    step,
  )

/** Some fields, or a function that copies the day and changes the copy. */
export const updateShootingDay = (
  id: string,
  edit: Partial<Omit<ShootingDay, 'id'>> | ((day: ShootingDay) => ShootingDay),
  step: Step = { isAutomatic: true },
): ShootingDay | undefined =>
  updateRecord(
    shootingDays,
    id,
    (day): ShootingDay =>
      expectValid(typeof edit === 'function' ? edit(day) : { ...day, ...edit }, validateShootingDay),
    step,
  )
