/*
 * Two small controls that each write one field of a shot: its status, or whether it is optional.
 * Neither keeps state; they show what the shot holds and call the `updateShot` handed in, which is
 * imported here as a type only. Pointer and click events are both stopped at the button, so the
 * row around it does not react to either.
 */
import type { updateShot } from '@/core/preproduction'
import { type Shot, shotStatuses } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { StatusMark } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { statusLabel, statusLevels } from './shotWords'
import './ShotStatusButton.css'

interface ControlProps {
  shot: Shot
  updateShot: typeof updateShot
  size?: 'sm' | 'xs'
}

/** A press on a control neither selects its row nor begins to drag it. */
const staysHere = { onPointerDown: (event: { stopPropagation: () => void }) => event.stopPropagation() }

/** Planned, shot, omitted: each press goes on to the next. */
export function ShotStatusButton({ shot, updateShot, size = 'sm' }: ControlProps) {
  const { t } = useTranslation()
  const { shot_status = 'planned' } = shot
  const status = statusLabel(t, shot_status)
  const title = t('preproduction.status.change', 'Status: {status} — click to change', { status })
  // Wraps round: with three statuses the last has index 2, and (2 + 1) % 3 is 0, the first again.
  // A status not in the list has index -1 and so leads to the first as well.
  const next = shotStatuses[(shotStatuses.indexOf(shot_status) + 1) % shotStatuses.length]
  return (
    <button
      type="button"
      className={classNames('shot-status', `is-${shot_status}`, size)}
      title={title}
      aria-label={title}
      {...staysHere}
      onClick={(event) => {
        // Stopping the pointer press does not stop the click, which is an event of its own.
        event.stopPropagation()
        updateShot(shot.id, 'shot_status', next)
      }}
    >
      <StatusMark level={statusLevels[shot_status]} />
      <span>{status}</span>
    </button>
  )
}

export function ShotOptionalToggle({ shot, updateShot, size = 'sm' }: ControlProps) {
  const { t } = useTranslation()
  // Undefined becomes false, so `aria-pressed` is always set and the first press writes true.
  const isOptional = !!shot.is_optional
  const title = isOptional
    ? t('preproduction.optional.on', 'Optional')
    : t('preproduction.optional.off', 'Mark optional')
  return (
    <button
      type="button"
      className={classNames('shot-optional', size)}
      aria-pressed={isOptional}
      title={title}
      aria-label={title}
      {...staysHere}
      onClick={(event) => {
        event.stopPropagation()
        updateShot(shot.id, 'is_optional', !isOptional)
      }}
    >
      {t('preproduction.optional.short', 'Opt')}
    </button>
  )
}
