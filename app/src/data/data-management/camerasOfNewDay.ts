import { compareTexts } from '@/shared/utils/compareTexts'
import { isEqual } from '@/shared/utils/difference'
import { isSameLetter } from '../allNotes'
import type { DayCamera, ShootingDay } from '../records/shootingDays'

interface CameraPlan {
  /** The cameras that the project has on the new day. */
  planned: readonly DayCamera[]
  /** The ids of its camera packages on all days. */
  packageIds: ReadonlySet<string>
  /** The days before, the latest last. */
  earlier: readonly Pick<ShootingDay, 'cameraPackages' | 'plannedCameras'>[]
}

const planOf = (cameras: readonly DayCamera[] | null | undefined, { packageRef }: DayCamera) =>
  cameras?.find((camera) => packageRef && camera.packageRef === packageRef)

/** What somebody noted otherwise than it was planned stays; the rest is as it is planned now. */
function follow<T extends object>(own: T, then: T, now: T): T {
  const fields = Object.keys({ ...own, ...now }) as (keyof T)[]
  const values = fields.map((field) => [field, isEqual(own[field], then[field]) ? now[field] : own[field]])
  return Object.fromEntries(values.filter(([, value]) => value !== undefined)) as T
}

/**
 * The cameras of the day before, with what the project has changed since: one that joins the shoot has cards, too, and
 * nobody would miss them.
 */
export function camerasOfNewDay(
  carried: readonly DayCamera[],
  { planned, packageIds, earlier }: CameraPlan,
): DayCamera[] {
  const before = earlier.at(-1)
  if (!before) return [...carried]
  // Days of older versions don't tell what was planned then.
  const known = before.plannedCameras ?? earlier.flatMap(({ cameraPackages }) => cameraPackages)
  const joined = planned.filter((camera) => !planOf(known, camera))
  const hasLeft = (camera: DayCamera) =>
    packageIds.has(camera.packageRef ?? '')
      ? !planOf(planned, camera)
      : !!camera.packageRef && joined.some((other) => isSameLetter(other, camera))
  const stay = carried
    .filter((camera) => !hasLeft(camera))
    .map((camera) => {
      const then = planOf(before.plannedCameras, camera)
      const now = planOf(planned, camera)
      if (!then || !now) return camera
      const { name, metadata = {} } = camera
      return {
        ...camera,
        name: name === then.name ? now.name : name,
        metadata: follow(metadata, then.metadata ?? {}, now.metadata ?? {}),
      }
    })
  const added = joined.filter((camera) => !stay.some((other) => isSameLetter(other, camera)))
  return added.length ? [...stay, ...added].sort((a, b) => compareTexts(a.letter, b.letter)) : stay
}
