/*
 * Lists the chosen lenses, a row for each with the cameras it is for, and above them toggles that
 * act on all lenses at once. The rows and those toggles share the change function, which takes an
 * updater from the old list to the new one.
 */
import { camerasOfLens, withLensCamera } from '@/data/projects'
import { useTranslation } from '@/i18n'
import type { DatePeriod, LensRequirements } from '@/types'
import { CameraToggles, type ProjectCamera } from './controls/CameraToggles'
import { type ChangeLenses, LensRow } from './LensRow'
import './LensList.css'

interface LensListProps {
  lenses: LensRequirements
  cameras: readonly ProjectCamera[]
  shootingPeriods: readonly DatePeriod[] | undefined
  change: ChangeLenses
}

/** The chosen lenses with the cameras that they are for. */
export function LensList({ lenses, cameras, shootingPeriods, change }: LensListProps) {
  const { t, tPlural } = useTranslation()
  const selected = lenses.selectedLenses ?? []
  // Returning here also keeps the check below honest, as "every" is true for an empty list and
  // would mark all cameras as chosen.
  if (!selected.length)
    return <p className="muted">{t('project.requirements.lenses.empty', 'No lenses chosen yet.')}</p>
  // Cameras that all lenses are for: with one lens on A and B and another on B, just B shows as
  // chosen. Switching A on then adds it to both.
  const ofAll = cameras
    .map(({ id }) => id)
    .filter((id) => selected.every((lens) => camerasOfLens(lenses, lens).includes(id)))
  return (
    <div className="req-lenses">
      <div className="all">
        <b>
          {tPlural('project.requirements.lenses.count', selected.length, {
            one: '{count} lens',
            other: '{count} lenses',
          })}
        </b>
        {cameras.length > 1 && selected.length > 1 && (
          <CameraToggles
            label={t('project.requirements.lenses.all', 'all lenses')}
            cameras={cameras}
            chosenIds={ofAll}
            onChange={(id, isChosen) =>
              change((list) => list.map((lens) => withLensCamera(lens, id, isChosen)))
            }
          />
        )}
      </div>
      <ul>
        {selected.map((lens, index) => (
          <LensRow
            key={lens.id ?? `${index}-${lens.name}`}
            lens={lens}
            cameras={cameras}
            chosenIds={camerasOfLens(lenses, lens)}
            shootingPeriods={shootingPeriods}
            change={change}
          />
        ))}
      </ul>
    </div>
  )
}
