/*
 * Puts a small project into the app's state and checks what collectShotPaper makes of it. Two
 * episodes each have a scene 12 with one shot on the same day, so numbers, marks and breakdown
 * have to tell them apart. The tests go through print, which switches off everything optional.
 */
import { beforeEach, expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { ShotPaperKind } from '@/data/pdf/shotlist/shotPaper'
import { translate } from '@/i18n'
import type { Project } from '@/types'
import { collectShotPaper } from './collectShotPaper'

/**
 * One shooting period of a single date, so the project has one shooting day, which is day 1.
 */
const project = {
  id: 'p',
  name: 'Ebb',
  categories: [],
  temporaryGear: [],
  shootSchedule: {
    prepPeriods: [],
    shootingPeriods: [{ id: 's', start: '2027-03-01', end: '2027-03-01' }],
    returnDays: [],
  },
} as Project
const episodes = [1, 2].map((number) => ({ id: `e${number}`, project_id: 'p', number, name: '' }))
const scenes = episodes.map(({ id: episode_id }) => ({
  id: `scene of ${episode_id}`,
  project_id: 'p',
  episode_id,
  scene_number: '12',
  heading: 'INT. SHED - DAY',
  breakdown: { props: ['Lamp'] },
}))
const shots = scenes.map(({ id, scene_number }) => ({
  id: `shot in ${id}`,
  project_id: 'p',
  scene_id: id,
  scene_number,
  shot_number: '1',
  sort_index: id,
  shoot_day: 1,
}))

/**
 * Leaving out the episode takes the first one, while null stands for no episode: a default steps
 * in only for undefined.
 */
const print = (kind: ShotPaperKind, episode = episodes[0] ?? null, part = 'all') => {
  const shows = { frames: false, camera: false, cast: false, times: false, notes: false, text: false }
  return collectShotPaper(
    { kind, part, isLandscape: false, isLowInk: false, shows },
    {
      project,
      episode,
      t: translate,
      locale: 'en',
      cameraColors: null,
      deviceCatalog: null,
    },
  )
}

beforeEach(() => {
  replaceAppState({ ...getAppState(), projects: [project], episodes, scenes, shots })
})

it('names an episode only on papers that are about it alone, and by scenes that share their number', async () => {
  const list = await print('shotlist')
  expect([list.mark, list.scenes.map(({ number }) => number)]).toEqual(['Episode 1', ['1/12']])
  // Printed for episode 1 as well, yet the day keeps the scene of episode 2, and so the mark names
  // no episode.
  const schedule = await print('schedule')
  expect([
    schedule.mark,
    schedule.days?.[0]?.entries.map((entry) => 'number' in entry && entry.number),
  ]).toEqual(['', ['1/12', '2/12']])
  // The same day has a script in each episode.
  expect((await print('script', episodes[1], 'day 1')).mark).toBe('Episode 2, Day 1')
  expect((await print('schedule', episodes[1], 'day 1')).mark).toBe('Day 1')
  // Without an episode both scenes are indexed, and their common lamp becomes one element with two
  // scene numbers.
  const { breakdown } = await print('breakdown', null)
  expect(breakdown?.[0]?.elements).toEqual([{ name: 'Lamp', scenes: ['1/12', '2/12'] }])
})

it('notes nothing that only scenes need which the script has dropped', async () => {
  // Index 1 is the scene of episode 2, so 2/12 has to vanish from the lamp while 1/12 stays.
  const dropped = scenes.map((scene, index) => ({ ...scene, is_omitted: index === 1 }))
  replaceAppState({ ...getAppState(), scenes: dropped })
  const { breakdown } = await print('breakdown', null)
  expect(breakdown?.[0]?.elements).toEqual([{ name: 'Lamp', scenes: ['1/12'] }])
})
