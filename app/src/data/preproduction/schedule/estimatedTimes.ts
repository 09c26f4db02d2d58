import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import { isShot } from './dayPlan'
import { heedOmittedScenes } from './omittedScenes'
import type { SceneLookup } from './scheduleDayCalcs'

/** A shot as the schedule counts it. */
export interface TimedShot extends Shot {
  /** Nobody has said yet how long it takes. */
  isEstimated?: boolean
}

/** Five pages make a day. */
const minutesPerEighth = 15
const usualMinutes = 15

/** Whether a shot has a time of its own; others are shot along with one. */
const isCounted = (shot: Shot) => isShot(shot) && !shot.is_subshot && !shot.linked_to_shot_id

function countByScene(shots: readonly Shot[], sceneOf: SceneLookup): Map<Scene | undefined, number> {
  const counts = new Map<Scene | undefined, number>()
  for (const shot of shots.filter(isCounted)) {
    const scene = sceneOf(shot)
    counts.set(scene, (counts.get(scene) ?? 0) + 1)
  }
  return counts
}

/** Kept by their shots: what is drawn or counted for a day stays as long as its shots do. */
const estimates = new WeakMap<Shot, TimedShot>()

function withMinutes(shot: Shot, minutes: number): TimedShot {
  const known = estimates.get(shot)
  if (known?.expected_duration_secs === minutes * 60) return known
  const estimated = { ...shot, expected_duration_secs: minutes * 60, isEstimated: true }
  estimates.set(shot, estimated)
  return estimated
}

/** Shots that nobody has given a duration share the time that the pages of their scene usually take. */
export function withEstimates(all: readonly Shot[], sceneOf: SceneLookup): readonly TimedShot[] {
  const shots = heedOmittedScenes(all, sceneOf)
  if (shots.every((shot) => shot.is_padding_block || shot.expected_duration_secs)) return shots
  const counts = countByScene(shots, sceneOf)
  return shots.map((shot) => {
    if (shot.is_padding_block || shot.expected_duration_secs) return shot
    const scene = sceneOf(shot)
    const ofScene = (scene?.page_eighths ?? 0) * minutesPerEighth
    const share = ofScene ? ofScene / (counts.get(scene) || 1) : usualMinutes
    return withMinutes(shot, Math.max(5, Math.round(share / 5) * 5))
  })
}

/** How many eighths of a page some shots stand for: a scene that takes several days counts on each by its share. */
export function pageCounter(all: readonly Shot[], sceneOf: SceneLookup): (some: readonly Shot[]) => number {
  const counts = countByScene(all, sceneOf)
  return (some) =>
    some.filter(isCounted).reduce((sum, shot) => {
      const scene = sceneOf(shot)
      return sum + (scene?.page_eighths ?? 0) / (counts.get(scene) || 1)
    }, 0)
}
