/*
 * Finds the scenes without a shot and, when `fill` is called, adds one shot for each in a single
 * `addShots` call, then tells how many were made. Rendering only works out the list; nothing is
 * written before `fill`.
 */
import { useMemo } from 'react'
import { addShots } from '@/core/preproduction'
import { freeId } from '@/core/records'
import { sceneShotOf } from '@/data/preproduction'
import type { Scene } from '@/data/records/scenes'
import { type Shot, shots as shotKind } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Which of some scenes have no shot yet, and gives each of them one. */
export function useEmptyScenes(scenes: readonly Scene[], shots: readonly Shot[]) {
  const { t, tPlural } = useTranslation()
  const empty = useMemo(() => {
    const filled = new Set(shots.map(({ scene_id }) => scene_id))
    // Omitted scenes are passed over. Only `scene_id` counts as belonging: of scenes 1, 2 and an
    // omitted 3, with a shot in 1, just 2 is left.
    return scenes.filter(({ id, is_omitted }) => !is_omitted && !filled.has(id))
  }, [scenes, shots])
  const fill = () => {
    if (!empty.length) {
      showToast({
        message: t('preproduction.shots.allHave', 'All scenes already have at least one shot.'),
      })
      return
    }
    // The last of `shots` is given as the place to add behind, or null when there is none yet.
    const made = addShots(
      empty.map((scene) => ({ ...sceneShotOf(scene), id: freeId(shotKind, `shot of scene ${scene.id}`) })),
      { after: shots.at(-1)?.id ?? null },
      { description: t('preproduction.shots.generate', 'One shot for each empty scene') },
    )
    showToast({
      type: 'success',
      message: tPlural('preproduction.shots.generated', made.length, {
        one: 'Generated {count} shot from scenes',
        other: 'Generated {count} shots from scenes',
      }),
    })
  }
  return { empty, fill }
}
