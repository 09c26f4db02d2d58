/*
 * Measures how long the board is busy when a waiting scene is given a day. wholeFilm replaces the
 * scenes and shots of the sample with those of a full film, and run seeds it, opens the schedule
 * and moves one scene after another through its menu.
 */
import { seedState } from '../e2e/support/seed'
import type { AppState } from '../src/types'
import { samplePreproduction } from '../test/samplePreproduction'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

/**
 * Of these, 170 have a day, which at eight a day makes 22 days, the last with two scenes.
 */
const scenes = 190
const perDay = 8
/** These wait for their day. */
const waiting = 20

/** A feature film: each scene with three shots, eight scenes a day. */
function wholeFilm(): Partial<AppState> {
  const state = samplePreproduction()
  const [project] = state.projects ?? []
  const ofScene = (index: number) => ({
    id: `film-scene-${index}`,
    project_id: project?.id ?? '',
    scene_number: String(index + 1),
    heading: `INT. ROOM ${index + 1} - DAY`,
  })
  const shots = Array.from({ length: scenes * 3 }, (_, index) => {
    const scene = Math.floor(index / 3)
    // Shot 7 belongs to scene index 2, numbered "3", as its shot "2", with sort index "k0007". The
    // padding makes the order of the strings that of the numbers: shot 569 gets "k00ft". Scene
    // index 169 is the last with a day, day 22; from 170 on it is null.
    return {
      id: `film-shot-${index}`,
      project_id: project?.id ?? '',
      scene_id: `film-scene-${scene}`,
      scene_number: String(scene + 1),
      shot_number: String((index % 3) + 1),
      expected_duration_secs: 900,
      sort_index: `k${index.toString(36).padStart(4, '0')}`,
      shoot_day: scene < scenes - waiting ? 1 + Math.floor(scene / perDay) : null,
    }
  })
  return { ...state, scenes: Array.from({ length: scenes }, (_, index) => ofScene(index)), shots }
}

/** The stripboard of a feature film: a scene goes to its day. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, wholeFilm())
    await page.goto('/project/kaltes-ufer?tab=preproduction&view=schedule')
    await page.locator('.waiting .scene-strip').first().waitFor()
    await page.waitForTimeout(1500)
    const moves: number[] = []
    // Each move takes the topmost strip out of the waiting list, so the next round finds another.
    // Seven rounds stay well below the 20 that wait.
    for (let round = 0; round < 7; round++) {
      await page.locator('.waiting .scene-strip').first().click()
      const toDay = page.getByRole('menuitem', { name: /^To day/ }).first()
      await toDay.waitFor()
      // Lets the menu finish opening, so that its drawing does not fall into the measured change.
      await page.waitForTimeout(300)
      moves.push(await measureChange(page, () => toDay.click()))
    }
    return [{ name: `a scene moved on a board of ${scenes}`, value: median(moves), unit: 'ms', target: 50 }]
  })
