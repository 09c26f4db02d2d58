/*
 * Draws a shot in two forms, as a row of the grid and as a card for phones, and turns its stored
 * fields into short texts. Both take cameras, lenses and columns from `useShotList`, which throws
 * without a provider, and both lock under the same entity id. Texts in the grid are saved field by
 * field through `updateShot`, while the plain buttons carry just a `data-part` and no handler of
 * their own. `useHow`, `minutesOf` and `castOf` do the wording and rounding for the row.
 */
import { findShot, updateShot } from '@/core/preproduction'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { Tape } from '@/shared/components'
import { WhoIsAt } from '@/shared/components/collab/WhoIsAt'
import { useFieldLock } from '@/shared/hooks/collab/useFieldLock'
import { classNames } from '@/shared/utils/classNames'
import { FrameCell } from './FrameCell'
import { GearBadge } from './GearBadge'
import { GridText } from './GridText'
import { ShotOptionalToggle, ShotStatusButton } from './ShotStatusButton'
import { type ShotListValue, useShotList } from './shotList'
import { howWords, shotWord } from './shotWords'
import './ShotRow.css'

/** "WS · Eye Level · Static" */
export const useHow = (shot: Shot) => {
  // This calls a hook, so a component must call it on every render, never behind a condition.
  const { t } = useTranslation()
  // A shot filmed with another names it at the end: size WS and a link to shot 4 give "WS · with
  // 4". If the linked shot is not found, that part is left out.
  const leader = shot.linked_to_shot_id && findShot(shot.project_id, shot.linked_to_shot_id)
  return [
    ...howWords(t, shot),
    ...(leader ? [t('preproduction.shots.with', 'with {number}', { number: leader.shot_number })] : []),
  ].join(' · ')
}

/**
 * Minutes to one decimal: six seconds are a tenth, so 100 seconds give 16.67, rounded to 17, and
 * then 1.7. Anything under 3 seconds becomes 0, for which the row shows no number, just a label
 * for screen readers.
 */
export const minutesOf = ({ expected_duration_secs = 0 }: Shot) => Math.round(expected_duration_secs / 6) / 10

/**
 * An id whose character is not in the map is skipped, so no gap or stray comma appears.
 */
const castOf = ({ cast_ids = [] }: Shot, cast: ShotListValue['cast']) =>
  cast_ids.flatMap((id) => cast.get(id) ?? []).join(', ')

/** A shot in the grid. What a press on its parts does is in `useShotEvents`. */
export function ShotRow({ shot }: { shot: Shot }) {
  const { t } = useTranslation()
  const { canEdit, cameras, lenses, cast, columns, shown } = useShotList()
  const how = useHow(shot)
  const camera = cameras.get(shot.camera_gear_id ?? '')
  const lens = lenses.get(shot.lens_gear_id ?? '')
  const minutes = minutesOf(shot)
  const equipment = shot.equipment?.map(({ name }) => name).join(', ')
  const lock = useFieldLock(entityIds.shot(shot.id))
  return (
    <>
      <WhoIsAt {...lock} />
      <div
        {...lock.lockProps}
        className={classNames(
          'shot-row',
          shot.is_subshot && 'is-sub',
          shot.shot_status === 'omitted' && 'is-omitted',
        )}
      >
        <span data-part="grip" className="grip" aria-hidden="true" />
        <button
          type="button"
          tabIndex={-1}
          data-part="select"
          className="no"
          aria-label={t('preproduction.shots.select', 'Select shot {number}', { number: shot.shot_number })}
        >
          {shot.shot_number}
        </button>
        {shown.has('frame') && <FrameCell shot={shot} />}
        <div className="what">
          <GridText
            isReadOnly={!canEdit}
            label={t('preproduction.shots.what', 'What happens')}
            value={shot.action_description ?? ''}
            onChange={(value) => updateShot(shot.id, 'action_description', value)}
          />
          <span className="how">
            <button type="button" tabIndex={-1} data-part="edit">
              {how || t('preproduction.shots.how', 'Size, angle, movement')}
            </button>
            <ShotOptionalToggle shot={shot} updateShot={updateShot} />
          </span>
        </div>
        {shown.has('camera') && (
          <div className="cam">
            <button type="button" tabIndex={-1} data-part="edit">
              <Tape camera={camera?.index ?? null} letter={camera?.letter} />
              <span className="clip">{lens?.short}</span>
            </button>
            <GearBadge shot={shot}>{equipment && <small className="clip">{equipment}</small>}</GearBadge>
          </div>
        )}
        {shown.has('cast') && <span className="cast clip">{castOf(shot, cast)}</span>}
        {columns.map(({ id, name }) => {
          // `String` turns whatever the field holds into text for `GridText`; a field never filled
          // in shows as empty.
          const value = String(shot.custom_fields?.[id] ?? '')
          // `custom_fields` is written as a whole, so the values of the other columns are spread
          // in first; without that, an edit in one column would drop the rest. Clearing a cell
          // stores undefined for its id.
          return (
            <span key={id} className="own">
              <GridText
                isReadOnly={!canEdit}
                label={name}
                value={value}
                onChange={(text) =>
                  updateShot(shot.id, 'custom_fields', { ...shot.custom_fields, [id]: text || undefined })
                }
              />
              {value && <small className="clip">{name}</small>}
            </span>
          )
        })}
        {shown.has('time') && (
          <button type="button" tabIndex={-1} data-part="edit" className="min">
            {minutes > 0 ? (
              <>
                {minutes} <small>{t('preproduction.minutes', 'min')}</small>
              </>
            ) : (
              <span className="sr-only">{t('preproduction.shot.duration', 'Duration')}</span>
            )}
          </button>
        )}
        {shown.has('status') && <ShotStatusButton shot={shot} updateShot={updateShot} />}
      </div>
    </>
  )
}

/** A shot on phones: the whole card opens it, and the mark at its end ticks it off. */
export function ShotCard({ shot }: { shot: Shot }) {
  const { t } = useTranslation()
  // `shown` is not read here: hiding a built-in column in the grid does not change what the card
  // tells.
  const { cameras, lenses, columns } = useShotList()
  const camera = cameras.get(shot.camera_gear_id ?? '')
  const lens = lenses.get(shot.lens_gear_id ?? '')
  // Own columns have no headings on a card, so each value brings the name of its column: "Mood"
  // holding "calm" reads "Mood calm". Columns without a value add nothing.
  const own = columns.flatMap(({ id, name }) => {
    const value = shot.custom_fields?.[id]
    return value ? `${name} ${value}` : []
  })
  // Missing parts are filtered out before joining, so no separator stands alone. Lens "35mm", size
  // "WS" and one own column give "35mm · WS · Mood calm".
  const facts = [lens?.short, shotWord(t, shot.shot_size), ...own].filter(Boolean).join(' · ')
  const lock = useFieldLock(entityIds.shot(shot.id))
  return (
    <>
      <WhoIsAt {...lock} />
      <div {...lock.lockProps} className={classNames('shot-card', shot.is_subshot && 'is-sub')}>
        {shot.media_assets?.length ? <FrameCell shot={shot} /> : null}
        <button type="button" tabIndex={-1} data-part="edit" className="body">
          <span className="text">
            <b>{shot.shot_number}</b> {shot.action_description}
          </span>
          <span className="facts">
            {camera && <Tape camera={camera.index} letter={camera.letter} />}
            <span className="clip">{facts}</span>
            {shot.is_optional && <small>{t('preproduction.optional.short', 'Opt')}</small>}
          </span>
        </button>
        <GearBadge shot={shot} isShort />
        <ShotStatusButton shot={shot} updateShot={updateShot} size="xs" />
      </div>
    </>
  )
}
