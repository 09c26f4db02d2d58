/*
 * Checks which sections and warnings the preview shows for a given revision. Each test builds
 * plain scene records, puts the old ones into the app state and lets planRevision compare them
 * with the new ones. The state matters besides the props, because the preview looks up shots
 * there. Where a test renders more than once, it cleans up in between, or texts of the earlier
 * preview would still be found.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { planRevision } from '@/data/preproduction/script'
import { ScriptPreview } from './ScriptPreview'

it('names an omitted scene only where a new version brings it back, with the day that gets longer', () => {
  const text = {
    heading: 'INT. SHED - DAY',
    setting: 'INT.',
    time_of_day: 'DAY',
    body_text: '<div>Rain.</div>',
  }
  const before = { ...text, id: 's', project_id: 'p', scene_number: '12', is_omitted: true }
  const shot = {
    id: 'a',
    project_id: 'p',
    scene_id: 's',
    scene_number: '12',
    shot_number: '1',
    sort_index: 'a',
  }
  // The shot ties shooting day 15 to the scene, which is where “Was planned for day 15” comes
  // from.
  replaceAppState({ ...getAppState(), scenes: [before], shots: [{ ...shot, shoot_day: 15 }] })
  const script = {
    scenes: [{ ...text, scene_number: '12', page_eighths: 1, characters: [] }],
    omitted: [],
  }
  render(<ScriptPreview script={script} revision={planRevision(script.scenes, [before])} isFirst={false} />)
  expect(screen.getByText('Back in the script (1)')).toBeVisible()
  expect(screen.getByText('Was planned for day 15')).toBeVisible()
  expect(screen.queryByText('All scenes are as they were.')).toBeNull()
  cleanup()

  // Now the script lacks the scene that was omitted before. It must not be listed as removed: with
  // 0 scenes the same out of 0 and nothing removed, the preview reports no change.
  const omittedStill = planRevision([], [before])
  render(<ScriptPreview script={{ scenes: [], omitted: [] }} revision={omittedStill} isFirst={false} />)
  expect(screen.getByText('All scenes are as they were.')).toBeVisible()
})

it('warns where a file holds only the changed pages, as all other scenes would count as dropped', () => {
  const scenes = Array.from({ length: 8 }, (_, index) => ({
    id: `${index}`,
    project_id: 'p',
    scene_number: `${index}`,
    heading: `INT. ROOM ${index} - DAY`,
    setting: 'INT.',
    time_of_day: 'DAY',
    body_text: `<div>Rain in room ${index}.</div>`,
    page_eighths: 1,
    characters: [],
  }))
  replaceAppState({ ...getAppState(), scenes, shots: [] })
  const warnsOf = (count: number) => {
    cleanup()
    const script = { scenes: scenes.slice(0, count), omitted: [] }
    render(<ScriptPreview script={script} revision={planRevision(script.scenes, scenes)} isFirst={false} />)
    return screen.queryByText(/^Most scenes are missing here/) !== null
  }
  // With 2 of 8 scenes, 6 are dropped: at least 5, and more than the 2 that came, so it warns.
  // With 6 of 8, only 2 are dropped, which is too few to tell.
  expect([2, 6].map(warnsOf)).toEqual([true, false])
})

it('asks whether a script is that of another episode, also where a room comes back under its number', () => {
  // Scene 0 keeps room 0 whatever the shift, since 0 && … stays 0. With a shift of 1, scene 3 is
  // in room 4, so rooms come back but under other numbers, and only scene 0 matches in both.
  const scenesOf = (word: string, shift: number) =>
    Array.from({ length: 8 }, (_, index) => ({
      id: `${word} ${index}`,
      project_id: 'p',
      scene_number: `${index}`,
      heading: `INT. ROOM ${index && index + shift} - DAY`,
      setting: 'INT.',
      time_of_day: 'DAY',
      body_text: `<div>${word} ${word} ${word}.</div>`,
      page_eighths: 1,
      characters: [],
    }))
  const first = scenesOf('Rain', 0)
  const second = scenesOf('Fog', 1)
  replaceAppState({ ...getAppState(), scenes: first, shots: [] })
  const revision = planRevision(second, first)
  expect(revision.scenes.filter(({ before }) => before)).toHaveLength(1)
  cleanup()
  render(<ScriptPreview script={{ scenes: second, omitted: [] }} revision={revision} isFirst={false} />)
  // 7 of 8 scenes are new, above 8 × 0.66 = 5.28, and 7 old ones are dropped, at least the 5
  // needed.
  expect(screen.getByText(/^Hardly any of these scenes/)).toBeVisible()
})
