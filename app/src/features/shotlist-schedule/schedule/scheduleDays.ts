import { groupBy } from '@common/groupBy'
import { timeAfter } from '@common/timeAfter'
import { instantAt, readTime, timeText } from '@common/wallTime'
import { callTimeOn, datesOf, departmentCallOn, placeOfDay, usualDepartmentCalls } from '@/data/call-sheets'
import {
  beginOf,
  castOfShots,
  checkLunchAndOvertime,
  computeScheduleDrift,
  computeScheduleTotals,
  type DayTimeline,
  findCastUnavailability,
  followersOf,
  getDayTimeline,
  isShot,
  mapShootDaysToLocations,
  pageCounter,
  type ScheduleDrift,
  sceneLookupOf,
  shotMinutes,
  type TimedShot,
  usualCallTime,
  withEstimates,
} from '@/data/preproduction/schedule'
import { listShootingDays } from '@/data/projects'
import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import type { Project } from '@/types'

/** Shots of one scene in a row, or a block such as lunch: what people move as one. */
export interface Strip {
  id: string
  scene: Scene | null
  /** The shots of the strip, without those that are shot along with another one. */
  shots: readonly TimedShot[]
  isBlock: boolean
  /** Minutes since midnight. */
  start: number
  end: number
  /** Minutes that it takes of a day, with set-ups. */
  totalMins: number
  /** Minutes of shooting, without set-ups. */
  shootingMins: number
  /** Eighths of a page: its share of a scene that takes several days. */
  eighths: number
  /** Nobody has said yet how long some of it takes. */
  isEstimated: boolean
  castNames: readonly string[]
  /** Who of the cast can't work that day. */
  absent: readonly string[]
}

export interface ScheduleDay {
  number: number
  /** "YYYY-MM-DD"; "" for a day that is no longer in the calendar. */
  date: string
  shots: readonly Shot[]
  strips: readonly Strip[]
  followers: ReadonlyMap<string, readonly Shot[]>
  plan: DayTimeline
  callTime: string
  /** When the last strip ends. */
  end: number
  totalMins: number
  /** Eighths of a page that are shot. */
  eighths: number
  /** Some of the day's times are estimates. */
  isEstimated: boolean
  optionalMins: number
  needsLunch: boolean
  isOvertime: boolean
  /** When overtime begins. */
  limit: number
  drift: ScheduleDrift | null
  place: string
  /** By whose clocks the day goes; without one, by those of this device. */
  timeZone?: string
}

type Clocks = Pick<ScheduleDay, 'date' | 'callTime' | 'timeZone'>

/** "02:45": a time of the plan as clocks at the place show it, also in the night in which they change. */
export function clockOn({ date, callTime, timeZone }: Clocks, time: number): string {
  const call = readTime(callTime) ?? 0
  return timeText(timeAfter(date, call, time - call, timeZone), { clock: true })
}

/** How far a day is at a moment, in minutes as its plan counts them; null while it isn't on. */
export function minutesInto({ end, ...day }: Clocks & Pick<ScheduleDay, 'end'>, moment: number) {
  const call = readTime(day.callTime) ?? 0
  const begin = instantAt(day.date, call, day.timeZone)
  const time = begin ? call + (moment - begin.getTime()) / 60_000 : -1
  return time >= 0 && time < Math.max(end, 1440) ? time : null
}

export interface ScheduleSource {
  project: Project
  scenes: readonly Scene[]
  shots: readonly Shot[]
  characters: readonly Character[]
}

/** How long some shots take, as people type it. */
const durationOf = (shots: readonly TimedShot[]) => ({
  shootingMins: shots.reduce((sum, shot) => sum + shotMinutes(shot), 0),
  isEstimated: shots.some((shot) => shot.isEstimated),
})

const sceneKey = (shot: Shot) => shot.scene_id || shot.scene_number

function stripsOf(
  day: readonly TimedShot[],
  date: string,
  { timelineMap, sceneLookup }: DayTimeline,
  characters: readonly Character[],
  countPages: ReturnType<typeof pageCounter>,
): Strip[] {
  const runs: TimedShot[][] = []
  for (const shot of day) {
    if (!timelineMap.has(shot.id)) continue
    const run = runs.at(-1)
    const last = run?.at(-1)
    const joins =
      last && !last.is_padding_block && !shot.is_padding_block && sceneKey(last) === sceneKey(shot)
    if (joins) run?.push(shot)
    else runs.push([shot])
  }
  return runs.flatMap((shots): Strip[] => {
    const [first] = shots
    const begin = first && timelineMap.get(first.id)
    const end = timelineMap.get(shots.at(-1)?.id ?? '')
    if (!first || !begin || !end) return []
    const isBlock = !!first.is_padding_block
    const ids = isBlock ? new Set<string>() : castOfShots(shots, sceneLookup)
    const cast = characters.filter(({ id }) => ids.has(id))
    return [
      {
        id: first.id,
        scene: isBlock ? null : (sceneLookup(first) ?? null),
        shots,
        isBlock,
        start: beginOf(begin),
        end: end.endTime,
        totalMins: end.endTime - beginOf(begin),
        ...durationOf(shots),
        eighths: countPages(shots),
        castNames: cast.map(({ name }) => name),
        absent: cast.flatMap((character) =>
          findCastUnavailability(character, date).length ? [character.name] : [],
        ),
      },
    ]
  })
}

const isSameList = (a: readonly unknown[], b: readonly unknown[] | undefined) =>
  a.length === b?.length && a.every((entry, index) => entry === b[index])

/** Whether a strip looks the same: lists are made anew with each change of the schedule. */
export const isSameStrip = (a: Strip, b: Strip): boolean =>
  a.scene === b.scene &&
  a.start === b.start &&
  a.end === b.end &&
  a.eighths === b.eighths &&
  isSameList(a.shots, b.shots) &&
  isSameList(a.castNames, b.castNames) &&
  isSameList(a.absent, b.absent)

/** Plans every shooting day. Days without a change stay the same objects, so that a board draws only the others. */
export function createSchedulePlanner() {
  let last = new Map<number, { from: readonly unknown[]; day: ScheduleDay }>()
  return ({ project, scenes, shots, characters }: ScheduleSource): ScheduleDay[] => {
    const dates = listShootingDays(project)
    const sceneOf = sceneLookupOf(scenes)
    const timed = withEstimates(shots, sceneOf)
    const countPages = pageCounter(timed, sceneOf)
    const byDay = groupBy(
      timed.filter(({ shoot_day }) => shoot_day),
      ({ shoot_day }) => Number(shoot_day),
    )
    const count = Math.max(dates.length, ...byDay.keys(), 0)
    const numbers = Array.from({ length: count }, (_, index) => index + 1)
    const locations = project.productionHub?.shootLocations ?? []
    const places = mapShootDaysToLocations(
      Object.fromEntries(dates.map((date, index) => [index + 1, date])),
      project,
      locations,
    )
    const settings = project.settings ?? {}
    const dailyTargetMins = (settings.dailyTargetHours ?? 0) * 60 || null
    const next: typeof last = new Map()
    const days = numbers.map((number): ScheduleDay => {
      const fresh = byDay.get(number) ?? []
      const known = last.get(number)
      // A day keeps its timeline as long as its list of shots is the same object.
      const day = known && isSameList(fresh, known.day.shots) ? known.day.shots : fresh
      const date = dates[number - 1] ?? ''
      const call = readTime(callTimeOn(project, date, number), { bareHour: true })
      const callTime = call === null ? usualCallTime : timeText(call)
      // The main place counts, too, though no period names it.
      const timeZone = placeOfDay(project, date)?.timezone
      const eighths = countPages(day)
      const from = [
        day,
        date,
        callTime,
        dailyTargetMins,
        scenes,
        characters,
        places[number],
        timeZone,
        eighths,
      ]
      if (known && isSameList(from, known.from)) {
        next.set(number, known)
        return known.day
      }
      const plan = getDayTimeline(day, callTime, sceneOf)
      const strips = stripsOf(day, date, plan, characters, countPages)
      const { totalMins, optionalMins } = computeScheduleTotals(day, sceneOf)
      const end = strips.at(-1)?.end ?? 0
      const planned: ScheduleDay = {
        number,
        date,
        shots: day,
        strips,
        followers: followersOf(day),
        plan,
        callTime,
        end,
        totalMins,
        eighths,
        isEstimated: strips.some((strip) => strip.isEstimated),
        optionalMins,
        ...checkLunchAndOvertime(totalMins, day, { dailyTargetMins }),
        limit: end - totalMins + (dailyTargetMins ?? 600),
        drift: computeScheduleDrift({
          shots: day,
          timelineMap: plan.timelineMap,
          dayDate: date,
          callTimeStr: callTime,
          timeZone,
        }),
        place: places[number]?.name ?? '',
        ...(timeZone && { timeZone }),
      }
      next.set(number, { from, day: planned })
      return planned
    })
    last = next
    return days
  }
}

/** When departments begin: as the call sheet of the day says, else as its first shot needs them, or as is usual. */
export function departmentCallsOn(project: Project, { date, plan, callTime }: ScheduleDay) {
  const said = (name: string, planned: string) =>
    departmentCallOn(project, date, name, planned === callTime ? '' : planned) || planned
  const { lighting = '', camera = '', director = '' } = plan.deptCallTimes ?? {}
  // No set-up asks for the director before the call: a sheet without such a line calls them with everybody.
  const hasSheet = project.callSheets?.some((sheet) => datesOf(sheet).includes(date))
  return {
    light: said('light', lighting),
    camera: said('camera', camera),
    director: said('direction', hasSheet ? callTime : director),
    others: usualDepartmentCalls(project, callTime).map(([department, time]): [string, string] => [
      department,
      said(department, time),
    ]),
  }
}

/** The scenes that still wait for a day, each with its shots. */
export function unscheduledStrips({ scenes, shots, characters }: ScheduleSource): Strip[] {
  const sceneOf = sceneLookupOf(scenes)
  const timed = withEstimates(shots, sceneOf)
  const countPages = pageCounter(timed, sceneOf)
  const open = timed.filter((shot) => isShot(shot) && !shot.shoot_day && !shot.is_subshot)
  const groups = groupBy(open, sceneKey)
  const order = new Map(scenes.map(({ id }, index) => [id, index]))
  return [...groups.values()]
    .map((ofScene): Strip => {
      const [first] = ofScene
      const scene = (first && sceneOf(first)) ?? null
      const cast = castOfShots(ofScene, sceneOf)
      return {
        id: first?.id ?? '',
        scene,
        shots: ofScene,
        isBlock: false,
        start: 0,
        end: 0,
        totalMins: computeScheduleTotals(ofScene, sceneOf).totalMins,
        ...durationOf(ofScene),
        eighths: countPages(ofScene),
        castNames: characters.flatMap(({ id, name }) => (cast.has(id) ? [name] : [])),
        absent: [],
      }
    })
    .sort((a, b) => (order.get(a.scene?.id ?? '') ?? 1e6) - (order.get(b.scene?.id ?? '') ?? 1e6))
}

export interface CastSpread {
  /** On how many days a person is needed. */
  days: number
  /** How many days there are from the first to the last on which the person is needed. */
  span: number
}

/** Who is needed on how many days. Actors are paid by the day, and idle ones between two cost as well. */
export function spreadCast(days: readonly ScheduleDay[]): ReadonlyMap<string, CastSpread> {
  const numbers = new Map<string, number[]>()
  for (const { number, shots, plan } of days) {
    for (const id of castOfShots(shots.filter(isShot), plan.sceneLookup))
      numbers.set(id, [...(numbers.get(id) ?? []), number])
  }
  return new Map(
    [...numbers].map(([id, own]) => [id, { days: own.length, span: (own.at(-1) ?? 0) - (own[0] ?? 0) + 1 }]),
  )
}
