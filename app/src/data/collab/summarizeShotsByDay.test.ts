/*
 * Checks grouping, sorting and skipping on one mixed list of shots.
 */
import { expect, it } from 'vitest'
import { summarizeShotsByDay } from './summarizeShotsByDay'

it('counts the shots of each day, scene by scene', () => {
  const shot = (shoot_day: unknown, scene_number?: unknown, project_id = 'p') =>
    ({ project_id, shoot_day, scene_number }) as never
  // Day 2 gets four shots: '2', 2 and '02' are one day, and a missing scene number counts with an
  // empty one. The shots on 'x' and '' have no day and drop out.
  const shots = [
    shot(10, 7),
    shot('2', '4'),
    shot(2),
    shot('02', 4),
    shot(2, ''),
    shot(1, '9'),
    shot('x', 1),
    shot(''),
    shot(2, 4, 'other'),
  ]
  // Scene 7 has a heading in the other project only, so day 10 must show none.
  const scenes = [
    { project_id: 'p', scene_number: '4', heading: 'INT. KIOSK' },
    { project_id: 'other', scene_number: '7', heading: 'wrong' },
  ]
  expect(summarizeShotsByDay(shots, scenes, 'p')).toEqual([
    { day: 1, totalShots: 1, scenes: [{ sceneNumber: '9', heading: '', shotCount: 1 }] },
    {
      day: 2,
      totalShots: 4,
      scenes: [
        { sceneNumber: '4', heading: 'INT. KIOSK', shotCount: 2 },
        { sceneNumber: '', heading: '', shotCount: 2 },
      ],
    },
    { day: 10, totalShots: 1, scenes: [{ sceneNumber: '7', heading: '', shotCount: 1 }] },
  ])
})
