import { groupBy } from '@common/groupBy'
import { sceneFinder } from '@/data/preproduction'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'

/** The row for adding to a scene: it stands in the list like a shot, so that 400 scenes need not draw 400 of them. */
export interface AddLine {
  id: string
  scene: Scene | null
  project_id: string
  isAdding: true
}

export type ShotLine = Shot | AddLine
export const isAddLine = (line: ShotLine): line is AddLine => 'isAdding' in line

export interface ShotGroup {
  id: string
  /** Null for shots without a scene. */
  scene: Scene | null
  shots: readonly Shot[]
  lines: readonly ShotLine[]
}

const adding = new Map<string, AddLine>()

/** The line that adds shots to a scene. It stays the same object, so that the row is not drawn anew. */
function addLineOf(projectId: string, scene: Scene | null): AddLine {
  const id = `add ${scene?.id ?? projectId}`
  const known = adding.get(id)
  if (known?.scene === scene) return known
  const line: AddLine = { id, scene, project_id: projectId, isAdding: true }
  adding.set(id, line)
  return line
}

interface GroupOptions {
  projectId: string
  /** All scenes of the project: they say where a shot belongs. */
  scenes: readonly Scene[]
  /** The scenes on screen. */
  shown: readonly Scene[]
  shots: readonly Shot[]
  /** Whether all scenes of the project are on screen: then shots without one are too. */
  isWhole: boolean
  fits?: ((shot: Shot) => boolean) | null
  withAddLines?: boolean
}

/** The shots of each scene, in the order of the scenes. A search leaves out what does not fit. */
export function groupShots({
  projectId,
  scenes,
  shown,
  shots,
  isWhole,
  fits,
  withAddLines = true,
}: GroupOptions): ShotGroup[] {
  const sceneOf = sceneFinder(scenes)
  const byScene = groupBy(
    shots.filter((shot) => !shot.is_padding_block && (!fits || fits(shot))),
    (shot) => sceneOf(shot)?.id ?? '',
  )
  const groupOf = (scene: Scene | null): ShotGroup => {
    const own = byScene.get(scene?.id ?? '') ?? []
    const lines = fits || !withAddLines ? own : [...own, addLineOf(projectId, scene)]
    return { id: scene?.id ?? 'none', scene, shots: own, lines }
  }
  const groups = shown.map(groupOf)
  if (isWhole && byScene.has('')) groups.push(groupOf(null))
  return fits ? groups.filter((group) => group.shots.length) : groups
}

/**
 * The shot behind which others join the end of a scene. One without shots follows the scene before it, as in the script:
 * on a shooting day, too.
 */
export const lastUpTo = (
  groups: readonly ShotGroup[],
  group: ShotGroup,
  without: readonly string[] = [],
): Shot | undefined =>
  groups
    .slice(0, groups.indexOf(group) + 1)
    .flatMap(({ shots }) => shots)
    .findLast((shot) => !shot.is_subshot && !without.includes(shot.id))
