import type { Shot } from '@/data/records/shots'
import { byPlace } from './order'

export const isSceneChange = (shot: Shot | undefined): boolean =>
  !!shot?.is_padding_block && shot.padding_type === 'scene_change'

/** Each episode has a scene 1: the number decides only where the id is missing. */
export const sceneKeyOf = ({ scene_id, scene_number }: Pick<Shot, 'scene_id' | 'scene_number'>): string =>
  scene_id || scene_number

const parts = (before: Shot | undefined, after: Shot | undefined) => {
  const [one, other] = [before, after].map((shot) => shot && sceneKeyOf(shot))
  return !!one && !!other && one !== other
}

/** The scene-change blocks beside a shot that part nothing any more once it is gone from there. */
export function findRedundantSceneChangeBlocks(
  shot: Shot | null | undefined,
  shots: readonly Shot[],
): Shot[] {
  if (!shot || shot.is_padding_block) return []
  const day = shots
    .filter((other) => !other.deleted && (other.shoot_day ?? null) === (shot.shoot_day ?? null))
    .sort(byPlace)
  const place = day.findIndex(({ id }) => id === shot.id)
  if (place < 0) return []
  const [secondLast, last, next, second] = [-2, -1, 1, 2].map((step) => day[place + step])
  const redundant: Shot[] = []
  if (last && isSceneChange(last) && (!parts(secondLast, next) || next?.is_padding_block))
    redundant.push(last)
  if (next && isSceneChange(next) && (!parts(last, second) || last?.is_padding_block)) redundant.push(next)
  return redundant
}
