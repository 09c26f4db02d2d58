/*
 * Checks the calculations for a shooting day, from totals and timeline to drift, estimates and
 * cast. Small builders make shots, blocks and scenes, and one shared scene lookup supplies the
 * set-up minutes that recur in the expected numbers. Shots hold their length in seconds, while the
 * builders and most results count in minutes.
 */
import { expect, it } from 'vitest'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import {
  buildDayTimeline,
  checkLunchAndOvertime,
  computeDepartmentCallTimes,
  computeScheduleDrift,
  computeScheduleTotals,
  findCastUnavailability,
  findSceneChanges,
  getDayTimeline,
  mapShootDaysToLocations,
  sceneLookupOf,
  scenesOfDay,
  withEstimates,
} from '.'

/**
 * Runs on through all tests, so no two built shots share an id: timelines and followers are looked
 * up by it.
 */
let count = 0
const shot = (scene_number: string, minutes: number, fields: Partial<Shot> = {}): Shot => ({
  id: `shot ${count++}`,
  project_id: 'p',
  scene_number,
  shot_number: '1',
  sort_index: String(count).padStart(4, '0'),
  expected_duration_secs: minutes * 60,
  ...fields,
})
const block = (padding_type: string, minutes: number) =>
  shot('', minutes, { is_padding_block: true, padding_type })
const scene = (scene_number: string, camera: number, lighting: number): Scene => ({
  id: `scene ${scene_number}`,
  project_id: 'p',
  scene_number,
  heading: `INT. ${scene_number}`,
  setup_time_camera_mins: camera,
  setup_time_lighting_mins: lighting,
  cast_ids: ['ebba'],
})
/**
 * Scene 1 takes 20 minutes to set up and scene 2 takes 15, since the longer of camera and lighting
 * counts, not their sum.
 */
const sceneOf = sceneLookupOf([scene('1', 10, 20), scene('2', 15, 5)])

it('counts the setup of a scene at each change, and again after a block for it', () => {
  const day = [
    shot('1', 10, { setup_time_camera_mins: 5, setup_time_lighting_mins: 8, setup_time_other_mins: 2 }),
    shot('1', 10),
    shot('2', 10, { is_optional: true }),
    block('scene_change', 30),
    shot('2', 10),
    shot('', 10),
    shot('2', 99, { shot_status: 'omitted' }),
  ]
  // Five shots of 10 minutes make 50. The first has max(5, 8) + 2 = 10 of its own set-up. Scenes
  // cost 20 + 15, and 15 again after the block, which makes 50. With 30 of padding that is 140,
  // less 10 + 15 for the optional shot.
  expect(computeScheduleTotals(day, sceneOf)).toEqual({
    totalMins: 140,
    shotDurationMins: 50,
    shotSetupMins: 10,
    sceneSetupMins: 50,
    paddingMins: 30,
    optionalMins: 25,
    committedMins: 115,
  })
  // The timeline adds up the day on its own walk, so it has to arrive at the same total. The
  // omitted shot has no entry.
  expect(buildDayTimeline(day, '08:00', sceneOf).at(-1)?.cumulativeMins).toBe(140)
})

it('gives a camera move the time of its shot once', () => {
  const parent = shot('1', 20)
  const marks = ['1.1', '1.2'].map((shot_number) =>
    shot('1', 20, { shot_number, is_subshot: true, parent_shot_id: parent.id }),
  )
  const linked = shot('1', 20, { linked_to_shot_id: parent.id })
  expect(buildDayTimeline([parent, ...marks, linked], '08:00', sceneOf)).toHaveLength(1)
  // Without their parent on the day, the same marks follow nobody and take their own time.
  expect(buildDayTimeline(marks, '08:00', sceneOf)).toHaveLength(2)
})

it('begins departments before the call, also on the evening before, and ends after midnight', () => {
  const first = shot('1', 60, { setup_time_camera_mins: 5 })
  // Camera needs 5 + 10 minutes and lighting 20, counted back from minute 10. Results below zero,
  // here -5 and -10, fall on the day before.
  expect(computeDepartmentCallTimes(first, '00:10', sceneOf)).toMatchObject({
    camera: '23:55',
    cameraDayOffset: -1,
    lighting: '23:50',
    director: '23:40',
  })
  // Set-up of 20 + 5 minutes puts the start at 23:25, and the hour of shooting ends at 00:25.
  expect(buildDayTimeline([first], '23:00', sceneOf)[0]).toMatchObject({ startDayOffset: 0, endDayOffset: 1 })
  const day = [first]
  // Identity matters here, not equality: the same list, call time and lookup must give the very
  // same object.
  expect(getDayTimeline(day, '08:00', sceneOf)).toBe(getDayTimeline(day, '08:00', sceneOf))
})

it.each([
  [290, 480, [], true, false],
  [480, 480, [block('lunch', 30)], false, true],
  [359, null, [], false, false],
  [600, null, [block('lunch', 20), block('scene_change', 30)], true, true],
])(
  'of %i minutes with a target of %s asks for lunch and warns of overtime',
  (minutes, dailyTargetMins, day, needsLunch, isOvertime) => {
    // A target of 480 asks for lunch from 288 minutes, and without a target the limits are 360 and
    // 600. Only a block of at least 30 minutes that is no scene change counts as a break, so the
    // last row still needs lunch.
    expect(checkLunchAndOvertime(minutes, day, { dailyTargetMins })).toEqual({ needsLunch, isOvertime })
  },
)

it('measures by the last completed shot how late a day is, over a clock change too', () => {
  const done = (completed_at: string) => shot('', 60, { shot_status: 'completed', completed_at })
  const drift = (dayDate: string, callTimeStr: string, shots: Shot[]) =>
    computeScheduleDrift({
      shots,
      dayDate,
      callTimeStr,
      timeZone: 'Europe/Berlin',
      timelineMap: getDayTimeline(shots, callTimeStr, sceneOf).timelineMap,
    })?.deltaMins
  // Berlin is an hour ahead of UTC in winter: the call is at 07:00Z, the shot was done 70 minutes
  // later and was planned to take 60.
  expect(drift('2026-01-05', '08:00', [done('2026-01-05T08:10:00Z')])).toBe(10)
  // 23:30 and an hour of work end at 00:30; the clocks jump later that night.
  expect(drift('2026-03-28', '23:30', [done('2026-03-28T23:30:00Z'), done('2026-03-29T01:30:00Z')])).toBe(60)
  expect(drift('2026-01-05', '08:00', [shot('', 60)])).toBeUndefined()
  // Ticked off the next morning, and before the shoot had moved by a week.
  const late = [done('2026-01-05T08:10:00Z'), done('2026-01-06T08:00:00Z')]
  // The second shot was ticked off 25 hours after the call, beyond the 18 that count, so the first
  // one decides.
  expect(drift('2026-01-05', '08:00', late)).toBe(10)
  expect(drift('2026-01-12', '08:00', late)).toBeUndefined()
})

it('gives scenes the time of their pages where nobody has typed one', () => {
  const shots = [shot('3', 0), shot('3', 0), shot('3', 25), shot('3', 0, { is_subshot: true }), shot('4', 0)]
  const pages = sceneLookupOf([{ ...scene('3', 0, 0), page_eighths: 8 }, scene('4', 0, 0)])
  const timed = withEstimates([...shots, block('lunch', 0)], pages)
  // A typed length of 25 stays, scene 4 without pages gets 15, and the lunch block gets nothing.
  expect(timed.map(({ expected_duration_secs = 0 }) => expected_duration_secs / 60)).toEqual([
    40, 40, 25, 40, 15, 0,
  ])
  // Days whose shots stay are not drawn again.
  expect(withEstimates(shots, pages)[0]).toBe(timed[0])
})

it('finds the place of a day, missing scene changes, absent actors and who is needed', () => {
  const places = [{ id: 'shed' }]
  const shootSchedule = {
    prepPeriods: [],
    returnDays: [],
    shootingPeriods: [{ start: '2026-02-02', end: '', locationId: 'shed' }],
  }
  const days = { 1: '2026-02-02', 2: '2026-02-03', 3: 'soon' }
  // A period without an end covers its start day alone, and a text that is no date has no place.
  expect(mapShootDaysToLocations(days, { shootSchedule }, places)).toEqual({ 1: places[0], 2: null, 3: null })
  const day = [
    shot('1', 5),
    shot('2', 5),
    block('scene_change', 5),
    shot('1', 5),
    block('lunch', 5),
    shot('2', 5),
  ]
  // The block at index 2 covers the change back to scene 1. Lunch does not cover one, so the
  // second gap is reported after index 4, the lunch itself.
  expect(findSceneChanges(day)).toEqual([
    { afterIndex: 0, prevScene: '1', nextScene: '2' },
    { afterIndex: 4, prevScene: '1', nextScene: '2' },
  ])
  const availability = [{ from: '2026-02-01', to: '2026-02-03', status: 'unavailable' as const }]
  // The last day of an absence still counts.
  expect(findCastUnavailability({ availability }, '2026-02-03')).toHaveLength(1)
  expect(findCastUnavailability({ availability }, '2026-02-04')).toHaveLength(0)
  const ebba = { id: 'ebba', project_id: 'p', name: 'Ebba' }
  // With its set-ups of 20 and 15 minutes; what lies between its parts is no work on a scene.
  expect(
    scenesOfDay(day, sceneOf, [ebba]).map(({ sceneNumber, castNames, span }) => [
      sceneNumber,
      castNames,
      span,
    ]),
  ).toEqual([
    ['1', ['Ebba'], { from: 0, to: 75, worked: 50 }],
    ['2', ['Ebba'], { from: 25, to: 100, worked: 40 }],
  ])
})
