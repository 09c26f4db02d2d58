/*
 * Runs the strip actions against the project and shot stores and checks the order that the planner
 * then gives. Shots of two scenes start on the only day, while another shot of the first scene and
 * one of a third scene wait without a day.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addScenes, addShots, getScenes, getShots } from '@/core/preproduction'
import { createProject, findProject, updateProject } from '@/core/projects'
import type { Project } from '@/types'
import { createSchedulePlanner, unscheduledStrips } from './scheduleDays'
import { useStripActions } from './useStripActions'

it('puts shots that join a scene on its day with the rest of it, and others at the end', () => {
  const { id: project_id } = createProject({ name: 'Ferry' })
  const shootingPeriods = [{ id: 'a', start: '2026-03-02', end: '2026-03-02' }]
  updateProject(project_id, (current) => ({
    ...current,
    shootSchedule: { prepPeriods: [], returnDays: [], shootingPeriods },
  }))
  const scenes = addScenes(
    ['4', '5', '6'].map((scene_number) => ({ project_id, scene_number, heading: scene_number })),
  )
  const [deck, cabin, pier] = scenes.map(({ id }) => id)
  // Without a shoot_day, the shot has no day and waits.
  const shotIn = (scene_id = '', shoot_day?: number) => ({ project_id, scene_id, shoot_day })
  addShots([shotIn(deck, 1), shotIn(cabin, 1), shotIn(deck), shotIn(pier)])
  const plan = () => {
    const project = findProject(project_id) as Project
    const source = { project, scenes: getScenes(project_id), shots: getShots(project_id), characters: [] }
    return { days: createSchedulePlanner()(source), waiting: unscheduledStrips(source) }
  }
  // Plans anew for each of the two waiting strips, since placing one changes both the day and the
  // list of those waiting.
  for (let left = 2; left; left--) {
    const { days, waiting } = plan()
    const { result } = renderHook(() => useStripActions(project_id, days))
    act(() => waiting[0] && days[0] && result.current.toDay(waiting[0], days[0]))
  }
  // The second deck shot joins scene 4 ahead of the cabin, which makes two shots there. The pier
  // has no strip on the day yet, so it comes last.
  const strips = plan().days[0]?.strips.map(({ scene, shots }) => `${scene?.scene_number}: ${shots.length}`)
  expect(strips).toEqual(['4: 2', '5: 1', '6: 1'])
})
