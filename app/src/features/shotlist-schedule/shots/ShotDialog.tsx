import { useEffect, useEffectEvent, useState } from 'react'
import { updateShots, useCharacters, useScenes, useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { listShootingDays } from '@/data/projects'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import {
  Button,
  Checkbox,
  Dialog,
  Select,
  SuggestField,
  Tape,
  TextArea,
  TextField,
} from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { EquipmentField } from './EquipmentField'
import { FramesField } from './FramesField'
import { minutesOf } from './ShotRow'
import { useShotList } from './shotList'
import { shotWord, toStoredWord, type WordField, wordsFor } from './shotWords'
import './ShotDialog.css'

type Patch = Partial<Omit<Shot, 'id' | 'project_id'>>
type TimeField = 'setup_time_camera_mins' | 'setup_time_lighting_mins' | 'setup_time_other_mins'

const none = '-'
const fewRoles = 12
const toNumber = (text: string) => Math.max(0, Number.parseFloat(text.replace(',', '.')) || 0)

/** Somebody else has deleted what was open here. */
function Gone({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const leave = useEffectEvent(() => {
    showToast({ message: t('preproduction.shot.gone', 'This shot was deleted meanwhile.') })
    onClose()
  })
  useEffect(() => leave(), [])
  return null
}

interface ShotDialogProps {
  projectId: string
  ids: readonly string[]
  onClose: () => void
}

/** All that can be said of a shot. Of several it writes only what somebody changes here. */
export function ShotDialog({ projectId, ids, onClose }: ShotDialogProps) {
  const { t, tPlural } = useTranslation()
  const project = useProject(projectId)
  const characters = useCharacters(projectId)
  const scenes = useScenes(projectId)
  const { cameras, lenses, columns } = useShotList()
  const shots = useShots(projectId).filter(({ id }) => ids.includes(id))
  const [patch, setPatch] = useState<Patch>({})
  const [typed, setTyped] = useState<Record<string, string>>({})
  /** Of the project's own columns and of the cast only what was changed here, since the rest may differ. */
  const [own, setOwn] = useState<Record<string, string>>({})
  const [cast, setCast] = useState<Record<string, boolean>>({})
  const [showsAllCast, setShowsAllCast] = useState(false)
  const [first] = shots
  if (!first) return <Gone onClose={onClose} />
  const isOne = shots.length === 1

  const set = (changes: Patch) => setPatch((current) => ({ ...current, ...changes }))
  const isMixed = (field: keyof Patch) =>
    !(field in patch) && shots.some((shot) => (shot[field] || null) !== (first[field] || null))
  const shownOf = <Field extends keyof Patch>(field: Field): Patch[Field] =>
    field in patch ? patch[field] : isMixed(field) ? undefined : first[field]
  const several = t('preproduction.shot.several', 'Several')

  const word = (field: WordField, label: string) => (
    <SuggestField
      label={label}
      value={shotWord(t, shownOf(field))}
      placeholder={isMixed(field) ? several : undefined}
      options={wordsFor(t, field)}
      onChange={(text) => set({ [field]: toStoredWord(t, field, text) })}
    />
  )
  const number = (
    name: string,
    label: string,
    stored: number | undefined,
    mixed: boolean,
    change: (value: number) => Patch,
  ) => (
    <TextField
      label={label}
      suffix={t('preproduction.minutes', 'min')}
      inputMode="decimal"
      autoComplete="off"
      placeholder={mixed ? several : undefined}
      value={typed[name] ?? String(stored || '')}
      onChange={(text) => {
        setTyped((current) => ({ ...current, [name]: text }))
        set(change(toNumber(text)))
      }}
    />
  )
  const setup = (field: TimeField, label: string) =>
    number(field, label, shownOf(field), isMixed(field), (value) => ({ [field]: value }))
  const ownValue = (id: string) => {
    const values = new Set(shots.map(({ custom_fields }) => String(custom_fields?.[id] ?? '')))
    return values.size === 1 ? [...values][0] : undefined
  }
  // A series has a hundred roles: at first those of the scene.
  const likely = new Set(
    shots.flatMap(({ scene_id, cast_ids = [] }) => [
      ...cast_ids,
      ...(scenes.find(({ id }) => id === scene_id)?.cast_ids ?? []),
    ]),
  )
  const shownCast =
    showsAllCast || characters.length <= fewRoles ? characters : characters.filter(({ id }) => likely.has(id))
  const countWith = (id: string) => shots.filter(({ cast_ids }) => cast_ids?.includes(id)).length
  const save = () => {
    const [hasOwn, hasCast] = [own, cast].map((changes) => Object.keys(changes).length > 0)
    if (hasOwn || hasCast || Object.keys(patch).length)
      updateShots(
        ids,
        (shot) => ({
          ...patch,
          ...(hasOwn && { custom_fields: { ...shot.custom_fields, ...own } }),
          ...(hasCast && {
            cast_ids: characters.flatMap(({ id }) => ((cast[id] ?? shot.cast_ids?.includes(id)) ? id : [])),
          }),
        }),
        { description: t('preproduction.shot.edit', 'Edit shot') },
      )
    onClose()
  }
  const days = listShootingDays(project)
  const dayOf = shownOf('shoot_day')

  return (
    <Dialog
      isOpen
      width={640}
      className="shot-dialog"
      keepOpenOutside
      keepsKeyboardClosed
      title={
        isOne
          ? t('preproduction.shot.title', 'Shot {number}', { number: first.shot_number })
          : tPlural('preproduction.shot.many', shots.length, {
              one: 'Edit {count} shot',
              other: 'Edit {count} shots',
            })
      }
      onClose={onClose}
      onSubmit={save}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit">
            {t('preproduction.shot.save', 'Save shot')}
          </Button>
        </>
      }
    >
      <CoEdited id={isOne ? entityIds.shot(first.id) : null} className="stack">
        {isOne && (
          <TextArea
            label={t('preproduction.shots.what', 'What happens')}
            rows={2}
            value={shownOf('action_description') ?? ''}
            onChange={(action_description) => set({ action_description })}
          />
        )}
        <div className="fields">
          {word('shot_size', t('preproduction.shot.size', 'Size'))}
          {word('camera_angle', t('preproduction.shot.angle', 'Angle'))}
          {word('movement', t('preproduction.shot.movement', 'Movement'))}
          <Select
            label={t('preproduction.shot.camera', 'Camera')}
            value={isMixed('camera_gear_id') ? null : shownOf('camera_gear_id') || none}
            placeholder={several}
            onChange={(id) => set({ camera_gear_id: id === none ? null : id })}
            options={[
              { value: none, label: t('preproduction.shot.noCamera', 'None') },
              ...[...cameras.values()].map(({ id, index, letter, model }) => ({
                value: id,
                label: model || letter,
                icon: <Tape camera={index} letter={letter} decorative />,
              })),
            ]}
          />
          <Select
            label={t('preproduction.shot.lens', 'Lens')}
            value={isMixed('lens_gear_id') ? null : shownOf('lens_gear_id') || none}
            placeholder={several}
            onChange={(id) => set({ lens_gear_id: id === none ? null : id })}
            options={[
              { value: none, label: t('preproduction.shot.noLens', 'None') },
              ...[...lenses.values()].map(({ id, name }) => ({ value: id, label: name })),
            ]}
          />
          <Select
            label={t('preproduction.shot.day', 'Shooting day')}
            value={isMixed('shoot_day') ? null : String(dayOf || none)}
            placeholder={several}
            onChange={(day) => set({ shoot_day: day === none ? null : Number(day) })}
            options={[
              { value: none, label: t('preproduction.shot.noDay', 'None yet') },
              ...days.map((day, index) => ({
                value: String(index + 1),
                label: t('preproduction.shot.dayName', 'Day {number}', { number: index + 1 }),
                detail: formatDate(day),
              })),
              ...(dayOf && dayOf > days.length
                ? [
                    {
                      value: String(dayOf),
                      label: t('preproduction.shot.dayName', 'Day {number}', { number: dayOf }),
                    },
                  ]
                : []),
            ]}
          />
          {number(
            'minutes',
            t('preproduction.shot.duration', 'Duration'),
            shownOf('expected_duration_secs') === undefined
              ? undefined
              : minutesOf({ ...first, expected_duration_secs: shownOf('expected_duration_secs') }),
            isMixed('expected_duration_secs'),
            (value) => ({ expected_duration_secs: Math.round(value * 60) }),
          )}
          {setup('setup_time_camera_mins', t('preproduction.scene.cameraSetup', 'Camera setup'))}
          {setup('setup_time_lighting_mins', t('preproduction.scene.lightSetup', 'Light setup'))}
          {setup('setup_time_other_mins', t('preproduction.shot.otherSetup', 'Other setup'))}
          {columns.map(({ id, name }) => (
            <TextField
              key={id}
              label={name}
              autoComplete="off"
              placeholder={ownValue(id) === undefined ? several : undefined}
              value={own[id] ?? ownValue(id) ?? ''}
              onChange={(value) => setOwn((current) => ({ ...current, [id]: value }))}
            />
          ))}
        </div>
        {characters.length > 0 && (
          <fieldset className="cast">
            <legend>{t('preproduction.shot.cast', 'Cast')}</legend>
            {shownCast.map(({ id, name }) => (
              <Checkbox
                key={id}
                checked={cast[id] ?? countWith(id) === shots.length}
                indeterminate={cast[id] === undefined && countWith(id) % shots.length > 0}
                onChange={(isIn) => setCast((current) => ({ ...current, [id]: isIn }))}
              >
                {name}
              </Checkbox>
            ))}
            {shownCast.length < characters.length && (
              <Button variant="quiet" size="sm" onClick={() => setShowsAllCast(true)}>
                {t('preproduction.shot.allCast', 'Show all {count}', { count: characters.length })}
              </Button>
            )}
          </fieldset>
        )}
        {isOne && (
          <>
            <EquipmentField
              projectId={projectId}
              equipment={shownOf('equipment') ?? []}
              onChange={(equipment) => set({ equipment })}
            />
            <FramesField
              frames={shownOf('media_assets') ?? []}
              onChange={(media_assets) => set({ media_assets })}
            />
            <TextArea
              label={t('preproduction.shot.notes', 'Notes')}
              rows={2}
              value={shownOf('notes') ?? ''}
              onChange={(notes) => set({ notes })}
            />
          </>
        )}
      </CoEdited>
    </Dialog>
  )
}
