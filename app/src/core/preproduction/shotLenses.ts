import { findShotLens, shotLenses } from '@/data/preproduction'
import { type Shot, shots, withEquipmentIds } from '@/data/records/shots'
import type { Project } from '@/types'
import { patchRecords } from '../records'
import { getShots } from './parts'

/**
 * Keeps the shots in line with the lenses that a project has chosen. One that only names a lens, such as "40 mm" from the
 * director's table, gets it once it is there. Where a lens has left, its shots go on naming it, and so find the one that
 * takes its place. What is shot already gets no other lens.
 */
export function followLenses(before: Project, after: Project): void {
  if (before.projectRequirements?.lenses === after.projectRequirements?.lenses) return
  const old = shotLenses(before)
  const lenses = shotLenses(after)
  const patches = getShots(after.id).flatMap((shot): [string, Partial<Shot>][] => {
    const id = shot.lens_gear_id ?? ''
    if (lenses.has(id)) return []
    const lost = old.get(id)
    const named = [...(lost ? [{ name: lost.short }] : []), ...(shot.equipment ?? [])]
    const place =
      shot.shot_status === 'completed' ? -1 : named.findIndex(({ name }) => findShotLens(lenses, name))
    if (!lost && place < 0) return []
    return [
      [
        shot.id,
        {
          lens_gear_id: findShotLens(lenses, named[place]?.name)?.id ?? null,
          equipment: withEquipmentIds(named.filter((_, index) => index !== place)),
        },
      ],
    ]
  })
  patchRecords(shots, new Map(patches))
}
