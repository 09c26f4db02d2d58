import { useTranslation } from '@/i18n'
import { DeleteButton } from '@/shared/components'
import type { DatePeriod, LensRequirements, SelectedLens } from '@/types'
import { camerasOfLens, withCamera } from '../../utils/lensChoices'
import { CameraToggles, type ProjectCamera } from './controls/CameraToggles'
import { LensDates } from './LensDates'

interface LensListProps {
  lenses: LensRequirements
  cameras: readonly ProjectCamera[]
  shootingPeriods: readonly DatePeriod[]
  change: (update: (lenses: SelectedLens[]) => SelectedLens[]) => void
}

/** The chosen lenses with the cameras that they are for. */
export function LensList({ lenses, cameras, shootingPeriods, change }: LensListProps) {
  const { t, tPlural } = useTranslation()
  const selected = lenses.selectedLenses ?? []
  if (!selected.length)
    return <p className="muted">{t('project.requirements.lenses.empty', 'No lenses chosen yet.')}</p>
  const changeOne = (index: number, update: (lens: SelectedLens) => SelectedLens) =>
    change((list) => list.map((lens, place) => (place === index ? update(lens) : lens)))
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
            onChange={(id, isChosen) => change((list) => list.map((lens) => withCamera(lens, id, isChosen)))}
          />
        )}
      </div>
      <ul>
        {selected.map((lens, index) => {
          const name = lens.name ?? ''
          return (
            <li key={lens.id ?? `${index}-${name}`}>
              <span className="grow clip" title={name}>
                {name} <small className="muted">{lens.mount}</small>
              </span>
              <LensDates
                lensName={name}
                periods={lens.datePeriods}
                shootingPeriods={shootingPeriods}
                onChange={(datePeriods) => changeOne(index, (one) => ({ ...one, datePeriods }))}
              />
              {cameras.length > 1 && (
                <CameraToggles
                  label={name}
                  cameras={cameras}
                  chosenIds={camerasOfLens(lenses, lens)}
                  onChange={(id, isChosen) => changeOne(index, (one) => withCamera(one, id, isChosen))}
                />
              )}
              <DeleteButton
                label={t('project.requirements.lenses.delete', 'Delete {name}', { name })}
                onDelete={() => change((list) => list.toSpliced(index, 1))}
              />
            </li>
          )
        })}
      </ul>
    </div>
  )
}
