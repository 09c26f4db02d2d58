import { dayNumber, instantAt, readTime, timeText } from '@common/wallTime'
import type { Character } from '@/data/records/characters'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import type { Shot } from '@/data/records/shots'
import type { Project } from '@/types'
import { isSceneChange, sceneKeyOf } from '../sceneChanges'
import {
  ownSetupMinutes,
  type SceneLookup,
  sceneSetupCounter,
  shotMinutes,
  skippedIds,
} from './scheduleDayCalcs'

/** Times are minutes since the midnight before the call; past 24 hours they belong to the next day. */
export interface TimelineEntry {
  shotId: string
  /** When a shot's setup begins. */
  setupStartTime?: number
  startTime: number
  endTime: number
  /** The minutes from the call to the end of the entry. */
  cumulativeMins: number
  isSceneChange: boolean
  startDayOffset: number
  endDayOffset: number
}

/** When work on a shot begins, with its set-up: the one time that board, call sheet and papers give it. */
export const beginOf = ({ setupStartTime, startTime }: TimelineEntry): number => setupStartTime ?? startTime

export interface ScheduleTotals {
  totalMins: number
  shotDurationMins: number
  shotSetupMins: number
  sceneSetupMins: number
  paddingMins: number
  optionalMins: number
  committedMins: number
}

export function computeScheduleTotals(day: readonly Shot[], sceneOf: SceneLookup): ScheduleTotals {
  const skipped = skippedIds(day)
  const setup = sceneSetupCounter(sceneOf)
  const sums = { shotDurationMins: 0, shotSetupMins: 0, sceneSetupMins: 0, paddingMins: 0, optionalMins: 0 }
  for (const shot of day) {
    if (shot.is_padding_block) {
      sums.paddingMins += shotMinutes(shot)
      if (isSceneChange(shot)) setup.reset()
      continue
    }
    if (skipped.has(shot.id)) continue
    const duration = shotMinutes(shot)
    const own = ownSetupMinutes(shot)
    const scene = setup.minutesFor(shot)
    sums.shotDurationMins += duration
    sums.shotSetupMins += own
    sums.sceneSetupMins += scene
    if (shot.is_optional) sums.optionalMins += duration + own + scene
  }
  const totalMins = sums.shotDurationMins + sums.shotSetupMins + sums.sceneSetupMins + sums.paddingMins
  return { ...sums, totalMins, committedMins: Math.max(0, totalMins - sums.optionalMins) }
}

export const usualCallTime = '08:00'
const callMinutes = (callTime: string) => readTime(callTime, { bareHour: true }) ?? 480
const dayOffset = (time: number) => Math.floor(time / 1440)

export function buildDayTimeline(
  day: readonly Shot[],
  callTime: string,
  sceneOf: SceneLookup,
): TimelineEntry[] {
  const call = callMinutes(callTime)
  const skipped = skippedIds(day)
  const setup = sceneSetupCounter(sceneOf)
  let time = call
  return day.flatMap((shot): TimelineEntry[] => {
    if (skipped.has(shot.id)) return []
    const begin = time
    if (!shot.is_padding_block) time += setup.minutesFor(shot) + ownSetupMinutes(shot)
    const startTime = time
    time += shotMinutes(shot)
    if (isSceneChange(shot)) setup.reset()
    return [
      {
        shotId: shot.id,
        ...(!shot.is_padding_block && { setupStartTime: begin }),
        startTime,
        endTime: time,
        cumulativeMins: time - call,
        isSceneChange: isSceneChange(shot),
        startDayOffset: dayOffset(startTime),
        endDayOffset: dayOffset(time),
      },
    ]
  })
}

export interface DepartmentCallTimes {
  camera: string
  lighting: string
  director: string
  /** −1 for the evening before. */
  cameraDayOffset: number
  lightingDayOffset: number
  directorDayOffset: number
}

/** Who has to be there before the call, so that the first shot is ready by then. */
export function computeDepartmentCallTimes(
  first: Shot,
  callTime: string,
  sceneOf: SceneLookup,
  directorLead = 30,
): DepartmentCallTimes {
  const scene = sceneOf(first)
  const before = (...minutes: (number | undefined)[]) =>
    callMinutes(callTime) - minutes.reduce((sum: number, part) => sum + (Number(part) || 0), 0)
  const camera = before(first.setup_time_camera_mins, scene?.setup_time_camera_mins)
  const lighting = before(first.setup_time_lighting_mins, scene?.setup_time_lighting_mins)
  const director = before(directorLead)
  const clock = (time: number) => timeText(time, { clock: true })
  return {
    camera: clock(camera),
    lighting: clock(lighting),
    director: clock(director),
    cameraDayOffset: dayOffset(camera),
    lightingDayOffset: dayOffset(lighting),
    directorDayOffset: dayOffset(director),
  }
}

interface DayLimits {
  dailyTargetMins?: number | null
  lunchThresholdHours?: number
  overtimeThresholdHours?: number
}

export function checkLunchAndOvertime(
  minutes: number,
  day: readonly Shot[],
  { dailyTargetMins, lunchThresholdHours = 6, overtimeThresholdHours = 10 }: DayLimits = {},
): { needsLunch: boolean; isOvertime: boolean } {
  const target = Number.isFinite(dailyTargetMins) && Number(dailyTargetMins) > 0 ? Number(dailyTargetMins) : 0
  const hasBreak = day.some(
    (shot) => shot.is_padding_block && !isSceneChange(shot) && (shot.expected_duration_secs ?? 0) >= 1800,
  )
  return {
    needsLunch: !hasBreak && minutes >= (target ? target * 0.6 : lunchThresholdHours * 60),
    isOvertime: minutes >= (target || overtimeThresholdHours * 60),
  }
}

export interface DayTimeline {
  callTime: string
  sceneLookup: SceneLookup
  timeline: readonly TimelineEntry[]
  deptCallTimes: DepartmentCallTimes | null
  timelineMap: ReadonlyMap<string, TimelineEntry>
}

const timelines = new WeakMap<readonly Shot[], DayTimeline>()

/** Kept with the day's list: rows, totals and cast ask for the same one. */
export function getDayTimeline(
  day: readonly Shot[],
  callTime: string,
  sceneLookup: SceneLookup,
): DayTimeline {
  const known = timelines.get(day)
  if (known?.callTime === callTime && known.sceneLookup === sceneLookup) return known
  const timeline = buildDayTimeline(day, callTime, sceneLookup)
  const timelineMap = new Map(timeline.map((entry) => [entry.shotId, entry]))
  const first = day.find((shot) => !shot.is_padding_block && timelineMap.has(shot.id))
  const built: DayTimeline = {
    callTime,
    sceneLookup,
    timeline,
    deptCallTimes: first ? computeDepartmentCallTimes(first, callTime, sceneLookup) : null,
    timelineMap,
  }
  timelines.set(day, built)
  return built
}

export interface ScheduleDrift {
  /** Positive when the shoot runs late. */
  deltaMins: number
  /** When the shot was completed by which it is measured. */
  asOf: Date
}

interface DriftInput {
  shots: readonly Shot[]
  timelineMap: ReadonlyMap<string, TimelineEntry>
  dayDate: string | undefined
  callTimeStr: string
  /** The time zone of the place; without one, that of this device. */
  timeZone?: string | null
}

const hour = 3_600_000
/** From a few hours before the call until nobody works any more. */
const isOnDay = (sinceCall: number) => sinceCall >= -6 * hour && sinceCall < 18 * hour

/**
 * How far the day is from its plan, by the shot completed last. What was ticked off on another day, such as at the desk
 * afterwards or before the shoot has moved, says nothing of it.
 */
export function computeScheduleDrift({
  shots,
  timelineMap,
  dayDate,
  callTimeStr,
  timeZone,
}: DriftInput): ScheduleDrift | null {
  const time = readTime(callTimeStr, { bareHour: true })
  const call = dayDate && time !== null ? instantAt(dayDate, time, timeZone) : null
  if (!call) return null
  const completed = shots
    .filter((shot) => !shot.is_padding_block && shot.shot_status === 'completed' && timelineMap.has(shot.id))
    .map((shot) => ({ id: shot.id, at: Date.parse(shot.completed_at ?? '') }))
    .filter(({ at }) => isOnDay(at - call.getTime()))
    .sort((a, b) => a.at - b.at)
    .at(-1)
  if (!completed) return null
  const planned = timelineMap.get(completed.id)?.cumulativeMins ?? 0
  return {
    deltaMins: Math.round((completed.at - call.getTime()) / 60_000 - planned),
    asOf: new Date(completed.at),
  }
}

/** Where each shooting day is shot, as the project's periods say. */
export function mapShootDaysToLocations(
  days: Readonly<Record<number, string>>,
  project: Pick<Project, 'shootSchedule'> | null | undefined,
  locations: readonly ShootLocation[],
): Record<number, ShootLocation | null> {
  const periods = (project?.shootSchedule?.shootingPeriods ?? []).filter(
    ({ start, locationId }) => start && locationId,
  )
  const placeOf = (day: string) => {
    const period = Number.isNaN(dayNumber(day))
      ? undefined
      : periods.find(({ start, end }) => start <= day && day <= (end || start))
    return locations.find(({ id }) => id === period?.locationId) ?? null
  }
  return Object.fromEntries(Object.entries(days).map(([number, day]) => [number, placeOf(day)]))
}

export interface MissingSceneChange {
  afterIndex: number
  prevScene: string
  nextScene: string
}

/** Where a day goes from one scene to another without a block for the change. */
export function findSceneChanges(day: readonly Shot[]): MissingSceneChange[] {
  let current: Shot | null = null
  return day.flatMap((shot, index) => {
    if (shot.is_padding_block) {
      if (isSceneChange(shot)) current = null
      return []
    }
    const previous = current
    current = sceneKeyOf(shot) ? shot : null
    return current && previous && sceneKeyOf(previous) !== sceneKeyOf(shot) && !isSceneChange(day[index - 1])
      ? [{ afterIndex: index - 1, prevScene: previous.scene_number, nextScene: shot.scene_number }]
      : []
  })
}

/** The absences of an actor that cover a day. */
export const findCastUnavailability = (
  { availability = [] }: Pick<Character, 'availability'>,
  day: string,
) =>
  Number.isNaN(dayNumber(day))
    ? []
    : availability.filter(
        ({ from, to, status }) => status === 'unavailable' && from && to && from <= day && day <= to,
      )
