import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import { isShot } from './dayPlan'

/** Kept by their shots: what is drawn for a day stays as long as its shots do. */
const leftOut = new WeakMap<Shot, Shot>()

function leaveOut(shot: Shot): Shot {
  const known = leftOut.get(shot) ?? { ...shot, shot_status: 'omitted' as const }
  leftOut.set(shot, known)
  return known
}

/**
 * Leaves out the shots of scenes that the script has dropped. They keep their day and status, as its next version may
 * bring the scene back; and what was shot already stays in its day.
 */
export function heedOmittedScenes(
  shots: readonly Shot[],
  sceneOf: (shot: Shot) => Scene | undefined,
): readonly Shot[] {
  const isDropped = (shot: Shot) =>
    isShot(shot) && shot.shot_status !== 'completed' && Boolean(sceneOf(shot)?.is_omitted)
  return shots.some(isDropped) ? shots.map((shot) => (isDropped(shot) ? leaveOut(shot) : shot)) : shots
}
