/*
 * Edits one shot or several through a single draft. The shots named by ids are picked from the
 * live list and handed to useDraft, the fields read its values and set changes, and save applies
 * the patch to each shot through updateShots. Where several shots differ, a field shows a
 * placeholder in place of a value. The project's own columns and the cast are kept as maps of
 * changes and merged per shot on saving, so what wasn't touched stays different. If no shot is
 * left, the dialog closes itself with a message.
 */
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { updateShots, useCharacters, useScenes, useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { listShootingDays } from '@/data/projects'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import {
  Button,
  Checkbox,
  FormDialog,
  Select,
  SuggestField,
  Tape,
  TextArea,
  TextField,
} from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { EquipmentField } from './EquipmentField'
import { FramesField } from './FramesField'
import { minutesOf } from './ShotRow'
import { useShotList } from './shotList'
import { shotWord, toStoredWord, type WordField, wordsFor } from './shotWords'
import './ShotDialog.css'

/**
 * What a number field may put into the draft; the ids of the shot and its project are kept out.
 */
type Patch = Partial<Omit<Shot, 'id' | 'project_id'>>
/**
 * These fields are stored in minutes, so setup passes the number on as it is. The duration is
 * stored in seconds and converts on its own: 1.5 typed becomes 90.
 */
type TimeField = 'setup_time_camera_mins' | 'setup_time_lighting_mins' | 'setup_time_other_mins'

/**
 * The option for no choice, stored as null. It needs a value of its own because null already tells
 * a Select that the shots differ.
 */
const none = '-'
/**
 * Up to 12 characters are all listed; from 13 on the list starts with the likely ones.
 */
const fewRoles = 12
/**
 * Accepts a decimal comma: "1,5" gives 1.5. Empty text and words give 0, and so does a negative
 * number.
 */
const toNumber = (text: string) => Math.max(0, Number.parseFloat(text.replace(',', '.')) || 0)

/** Somebody else has deleted what was open here. */
function Gone({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  // Reads the current t and onClose although the effect below has no dependencies, so a new
  // onClose from the parent doesn't show the message again.
  const leave = useEffectEvent(() => {
    showToast({ message: t('preproduction.shot.gone', 'This shot was deleted meanwhile.') })
    onClose()
  })
  // Done in an effect, because a toast and the parent's state mustn't be changed while rendering.
  useEffect(() => leave(), [])
  return null
}

/** Of the project's own columns and of the cast only what was changed here: among several shots the rest may differ. */
const unchanged = { own: {} as Record<string, string>, cast: {} as Record<string, boolean> }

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
  const all = useShots(projectId)
  // Follows the order of the full list, not of ids. Deleted shots simply drop out, so the dialog
  // goes on with the others. The memo keeps the array the same between renders, and with it the
  // starting values of the draft.
  const shots = useMemo(() => {
    const wanted = new Set(ids)
    return all.filter(({ id }) => wanted.has(id))
  }, [all, ids])
  // Each shot gets the same two empty maps, so own and cast start out alike for all of them and
  // hold only what is changed here.
  const form = useDraft(
    useMemo(() => shots.map((shot) => ({ ...shot, ...unchanged })), [shots]),
    {
      name: 'shot',
      // A function per shot, as the merge depends on what each one has. For the cast, a changed
      // box wins and the shot's own list decides the rest: if one shot has Ann and another Ben,
      // ticking Cem gives Ann and Cem, and Ben and Cem. The new list follows the order of the
      // characters and leaves out ids that aren't among them. Without a change in own or cast, the
      // stored field isn't written.
      save: ({ own, cast, ...patch }) =>
        updateShots(
          ids,
          (shot) => ({
            ...patch,
            ...(own && { custom_fields: { ...shot.custom_fields, ...own } }),
            ...(cast && {
              cast_ids: characters.flatMap(({ id }) => ((cast[id] ?? shot.cast_ids?.includes(id)) ? id : [])),
            }),
          }),
          { description: t('preproduction.shot.edit', 'Edit shot') },
        ),
    },
  )
  const { set, field, isMixed, values } = form
  const { own = {}, cast = {} } = values
  // The text as typed, by field name. Without it, "1," would be read as 1 and shown as "1", and
  // the comma could never be entered.
  const [typed, setTyped] = useState<Record<string, string>>({})
  const [showsAllCast, setShowsAllCast] = useState(false)
  const [first] = shots
  // Must stay below all hooks, since React needs the same ones in each render. From here on first
  // exists and shots isn't empty, which the remainder in the cast boxes relies on.
  if (!first) return <Gone onClose={onClose} />
  const isOne = shots.length === 1

  const several = t('preproduction.shot.several', 'Several')

  // The field shows the word in the user's language, while the draft holds the stored form;
  // toStoredWord turns typed text back.
  const word = (field: WordField, label: string) => (
    <SuggestField
      label={label}
      value={shotWord(t, values[field])}
      placeholder={isMixed(field) ? several : undefined}
      options={wordsFor(t, field)}
      onChange={(text) => set({ [field]: toStoredWord(t, field, text) })}
    />
  )
  // A stored 0 is shown as an empty field, and emptying the field stores 0. The typed text goes
  // before the stored number for as long as the dialog is open.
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
        // Both are needed: the text for the field, the parsed number for the draft.
        setTyped((current) => ({ ...current, [name]: text }))
        set(change(toNumber(text)))
      }}
    />
  )
  const setup = (field: TimeField, label: string) =>
    number(field, label, values[field], isMixed(field), (value) => ({ [field]: value }))
  // The value all shots share, or undefined if they differ. A missing value counts as empty text:
  // "Dolly" and nothing differ, while nothing in all of them gives an empty field without the
  // placeholder.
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
  // Likely are those already in the shots and those of their scenes. The full list appears for a
  // small cast or once the button was pressed.
  const shownCast =
    showsAllCast || characters.length <= fewRoles ? characters : characters.filter(({ id }) => likely.has(id))
  // Gives a box its three states. Of 3 shots, 3 with the character tick it, 1 or 2 leave a
  // remainder and make it indeterminate, and 0 leave it empty. Once changed here, the box follows
  // the change instead.
  const countWith = (id: string) => shots.filter(({ cast_ids }) => cast_ids?.includes(id)).length
  const days = listShootingDays(project)
  // May lie beyond the planned days, such as 7 when 5 are listed. It then gets an option of its
  // own without a date, or the Select would have none for its value.
  const dayOf = values.shoot_day

  // Description, equipment, frames and notes appear for a single shot only. Co-editing is likewise
  // tied to one shot, so with several its id is null.
  return (
    <FormDialog
      form={form}
      width={640}
      className="shot-dialog"
      keepsKeyboardClosed
      action={t('preproduction.shot.save', 'Save shot')}
      title={
        isOne
          ? t('preproduction.shot.title', 'Shot {number}', { number: first.shot_number })
          : tPlural('preproduction.shot.many', shots.length, {
              one: 'Edit {count} shot',
              other: 'Edit {count} shots',
            })
      }
      onClose={onClose}
    >
      <CoEdited id={isOne ? entityIds.shot(first.id) : null} className="stack">
        {isOne && (
          <TextArea
            label={t('preproduction.shots.what', 'What happens')}
            rows={2}
            {...field('action_description')}
          />
        )}
        <div className="fields">
          {word('shot_size', t('preproduction.shot.size', 'Size'))}
          {word('camera_angle', t('preproduction.shot.angle', 'Angle'))}
          {word('movement', t('preproduction.shot.movement', 'Movement'))}
          <Select
            label={t('preproduction.shot.camera', 'Camera')}
            value={isMixed('camera_gear_id') ? null : values.camera_gear_id || none}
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
            value={isMixed('lens_gear_id') ? null : values.lens_gear_id || none}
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
            values.expected_duration_secs === undefined
              ? undefined
              : minutesOf({ ...first, expected_duration_secs: values.expected_duration_secs }),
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
              onChange={(value) => set({ own: { ...own, [id]: value } })}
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
                onChange={(isIn) => set({ cast: { ...cast, [id]: isIn } })}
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
              equipment={values.equipment ?? []}
              onChange={(equipment) => set({ equipment })}
            />
            <FramesField
              frames={values.media_assets ?? []}
              onChange={(change) => set(({ media_assets = [] }) => ({ media_assets: change(media_assets) }))}
            />
            <TextArea label={t('preproduction.shot.notes', 'Notes')} rows={2} {...field('notes')} />
          </>
        )}
      </CoEdited>
    </FormDialog>
  )
}
