import { updateFloorPlanNodes, updateShot } from '@/core/preproduction'
import { inOneStep } from '@/core/records'
import { allLenses } from '@/data/preproduction'
import { lensRangeOf } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import type { SelectedLens } from '@/types'
import { useCameraSetup } from './useCameraSetup'

/** What a set usually has, where the project has not chosen its lenses yet. */
const usualLengths = [18, 25, 35, 50, 75, 100]

export interface LensChoice {
  /** The id of the lens; null for a mere length. */
  lensId: string | null
  millimetres: number
}

/** The lens of a camera: one of the project on its shot, else a length that the camera itself keeps. */
export function useCameraLens(node: FloorPlanNode) {
  const { t } = useTranslation()
  const { project, shot, setup } = useCameraSetup(node)
  const lenses = allLenses(project ?? {}).filter((lens): lens is SelectedLens & { id: string } => !!lens.id)
  const step = { description: t('plan.lensChanged', 'Change the lens') }
  const primes = lenses.flatMap((lens): LensChoice[] => {
    const range = lensRangeOf(lens)
    return range && range.from === range.to ? [{ lensId: lens.id, millimetres: range.from }] : []
  })
  const current = lensRangeOf(lenses.find(({ id }) => id === shot?.lens_gear_id) ?? {})
  const isInZoom = (length: number) =>
    !!current && current.from < current.to && length >= current.from && length <= current.to
  const setLens = (lensId: string | null) => shot && updateShot(shot.id, { lens_gear_id: lensId }, step)
  return {
    project,
    shot,
    setup,
    lenses,
    setLens,
    /** Lenses for a quick change: the primes of the project, shortest first, else the usual lengths. */
    choices:
      shot && primes.length
        ? primes.sort((first, second) => first.millimetres - second.millimetres)
        : usualLengths.map((millimetres): LensChoice => ({ lensId: null, millimetres })),
    choose({ lensId, millimetres }: LensChoice) {
      if (lensId) return void setLens(lensId)
      inOneStep(() => {
        // Another lens of the shot would win over what is chosen here.
        if (shot?.lens_gear_id && !isInZoom(millimetres)) updateShot(shot.id, { lens_gear_id: null })
        updateFloorPlanNodes(
          new Map([[node.id, { properties: { ...node.properties, focalLengthMm: millimetres } }]]),
        )
      }, step)
    },
  }
}
