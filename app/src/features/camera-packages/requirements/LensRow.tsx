/*
 * Shows one chosen lens with its dates, its cameras and a button to delete it. The row keeps no
 * state of its own: an edit goes up as a function from the old list to the new one, and the result
 * comes back as props.
 */
import { memo } from 'react'
import { withLensCamera } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { DeleteButton } from '@/shared/components'
import type { DatePeriod, SelectedLens } from '@/types'
import { CameraToggles, type ProjectCamera } from './controls/CameraToggles'
import { LensDates } from './LensDates'

/**
 * Takes a function and not a finished list, so that an edit builds on the list it is given and not
 * on the one a row was last drawn with.
 */
export type ChangeLenses = (update: (lenses: SelectedLens[]) => SelectedLens[]) => void

interface LensRowProps {
  lens: SelectedLens
  cameras: readonly ProjectCamera[]
  chosenIds: readonly string[]
  shootingPeriods: readonly DatePeriod[] | undefined
  change: ChangeLenses
}

export const LensRow = memo(function LensRow({
  lens,
  cameras,
  chosenIds,
  shootingPeriods,
  change,
}: LensRowProps) {
  const { t } = useTranslation()
  const { id, name = '', mount } = lens
  // Lenses of older projects have no id.
  const isThis = (other: SelectedLens) => (id ? other.id === id : other.name === name)
  // Replaces the matching entry and passes the others on as the same objects. Where the name has
  // to decide, two lenses of one name without ids are edited and deleted together.
  const changeThis = (update: (lens: SelectedLens) => SelectedLens) =>
    change((list) => list.map((other) => (isThis(other) ? update(other) : other)))
  // With a single camera there is nothing to assign, so the toggles appear from two cameras on.
  return (
    <li>
      <span className="grow clip" title={name}>
        {name} <small className="muted">{mount}</small>
      </span>
      <LensDates
        lensName={name}
        periods={lens.datePeriods}
        shootingPeriods={shootingPeriods}
        onChange={(datePeriods) => changeThis((one) => ({ ...one, datePeriods }))}
      />
      {cameras.length > 1 && (
        <CameraToggles
          label={name}
          cameras={cameras}
          chosenIds={chosenIds}
          onChange={(camera, isChosen) => changeThis((one) => withLensCamera(one, camera, isChosen))}
        />
      )}
      <DeleteButton
        label={t('project.requirements.lenses.delete', 'Delete {name}', { name })}
        onDelete={() => change((list) => list.filter((other) => !isThis(other)))}
      />
    </li>
  )
})
