/*
 * Form for one take, used for logging a new one, editing a logged one and, with its fields
 * disabled, just reading. A draft starts from `initial`; the fields read their values from it and
 * write single changes back. On saving, the draft gives the changed fields and the whole take, and
 * both are trimmed before they go to `onSave`. Scene and slate take a detour through `setSlate`,
 * because changing them can also change the number of a new take.
 */
import type { ComponentProps } from 'react'
import type { CameraLogSuggestions } from '@/data/camera-logs'
import { cameraKey } from '@/data/camera-logs'
import type { TakeTexts } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { Checkbox, FormDialog, Select, SuggestField, TextArea, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { CameraMark } from './CameraMark'
import type { TakeValues } from './useCameraLogs'
import './TakeDialog.css'

interface TakeDialogProps {
  /** A take that is not logged yet. */
  isNew: boolean
  /** Somebody else has deleted the take. */
  isGone: boolean
  /** Whoever can't edit the take may read it. */
  canEdit: boolean
  /**
   * Fills the draft, and is also what `setSlate` compares with to tell whether the scene or slate
   * is another one.
   */
  initial: TakeValues
  /**
   * The cameras on offer; the take's own camera is added if it is missing here.
   */
  letters: readonly string[]
  suggestions: CameraLogSuggestions
  /** Gets the changed fields, and the whole take for one that isn't there. */
  onSave: (changes: TakeValues, whole: TakeValues) => void
  onClose: () => void
}

/**
 * These three are left out because they have controls of their own: a day field, a select and a
 * text area.
 */
type TextFieldName = Exclude<keyof TakeTexts, 'date' | 'camera' | 'notes'>

/** All that can be said of a take. */
export function TakeDialog({
  isNew,
  isGone,
  canEdit,
  initial,
  letters,
  suggestions,
  onSave,
  onClose,
}: TakeDialogProps) {
  const { t } = useTranslation()
  const form = useDraft(initial, {
    name: 'take',
    // Both are trimmed alike, so a take that is put back whole has the same texts as one that was
    // edited.
    save: (changes, whole) => onSave(trimmed(changes), trimmed(whole)),
  })
  const { values, set } = form
  /** Another scene or slate begins with its first take, unless somebody says otherwise. */
  const setSlate = (changes: TakeValues) =>
    set((current) => {
      // The new scene or slate must be merged in first, as the comparison below looks at the
      // result and not at the draft before the keystroke.
      const next = { ...current, ...changes }
      const isOther = next.scene !== initial.scene || next.slate !== initial.slate
      // Suppose the form opens with scene 12, take 4. Typing scene 13 sets take 1, and going back
      // to 12 restores take 4, since a "1" counts as untouched too. A take typed as 7 stays 7
      // whatever the scene becomes. For a logged take the number is never altered here.
      const isUntouched = current.take === initial.take || current.take === '1'
      return isNew && isUntouched ? { ...next, take: isOther ? '1' : initial.take } : next
    })
  // `rest` is spread last, so an `onChange` in it replaces the plain one; scene and slate depend
  // on that to reach `setSlate`.
  const text = (
    name: TextFieldName,
    label: string,
    rest: Partial<Omit<ComponentProps<typeof TextField>, 'ref'>> = {},
  ) => (
    <TextField
      label={label}
      value={values[name] ?? ''}
      onChange={(value) => set({ [name]: value })}
      autoComplete="off"
      {...rest}
    />
  )
  // The field's name also picks its suggestions, so this works only for names that
  // `CameraLogSuggestions` has.
  const suggested = (name: keyof CameraLogSuggestions, label: string) => (
    <SuggestField
      label={label}
      value={values[name]}
      options={suggestions[name]}
      onChange={(value) => set({ [name]: value })}
    />
  )
  const camera = cameraKey(values.camera)
  // A take may carry a letter that is not among the project's cameras. With letters A and B and a
  // take of camera D the choices are A, B, D, so its value can still be shown. The set removes the
  // letter if it is there already, and the filter drops the empty key of a take without a camera.
  const cameras = [...new Set([...letters, camera])].filter(Boolean)
  const take = values.take?.trim() ?? ''
  const action = isNew ? t('cameraLogs.next.log', 'Log take {take}', { take }) : t('cameraLogs.save', 'Save')
  return (
    <FormDialog
      form={form}
      isGone={isGone}
      action={canEdit ? action : null}
      title={
        isNew
          ? t('cameraLogs.next.title', 'Next take')
          : t('cameraLogs.editTitle', 'Take {take}', { take: initial.take ?? '' })
      }
      className="take-dialog"
      keepsKeyboardClosed
      onClose={onClose}
    >
      <fieldset className="contents" disabled={!canEdit}>
        <div className="take-fields">
          {text('scene', t('cameraLogs.columns.scene', 'Scene'), {
            onChange: (scene) => setSlate({ scene }),
          })}
          {text('slate', t('cameraLogs.columns.slate', 'Slate'), {
            onChange: (slate) => setSlate({ slate }),
          })}
          {text('take', t('cameraLogs.columns.take', 'Take'))}
          <Select
            label={t('cameraLogs.columns.camera', 'Camera')}
            value={camera || null}
            onChange={(letter) => set({ camera: letter })}
            options={cameras.map((letter) => ({
              value: letter,
              label: letter,
              icon: <CameraMark letter={letter} />,
            }))}
          />
          {text('roll', t('cameraLogs.columns.roll', 'Roll'))}
          {text('clip', t('cameraLogs.columns.clip', 'Clip'))}
        </div>
        <Checkbox checked={Boolean(values.circled)} onChange={(circled) => set({ circled })}>
          {t('cameraLogs.circledTake', 'Circled take')}
        </Checkbox>
        <TextArea
          label={t('cameraLogs.columns.notes', 'Notes')}
          rows={2}
          value={values.notes ?? ''}
          onChange={(notes) => set({ notes })}
        />
        <div className="take-fields is-optics">
          {suggested('lens', t('cameraLogs.columns.lens', 'Lens'))}
          {text('tStop', t('cameraLogs.columns.tStop', 'Stop'))}
          {suggested('filter', t('cameraLogs.columns.filter', 'Filter'))}
          {suggested('nd', t('cameraLogs.columns.nd', 'ND'))}
        </div>
        <div className="take-fields">
          {text('frameRate', t('cameraLogs.columns.frameRate', 'fps'), { inputMode: 'decimal' })}
          {text('shutter', t('cameraLogs.columns.shutter', 'Shutter'))}
          {text('iso', t('cameraLogs.columns.iso', 'EI'), { inputMode: 'numeric' })}
          {text('whiteBalance', t('cameraLogs.columns.whiteBalance', 'WB'))}
          {text('tint', t('cameraLogs.columns.tint', 'Tint'))}
          {text('media', t('cameraLogs.columns.media', 'Media'))}
          {text('timecodeIn', t('cameraLogs.columns.timecodeIn', 'TC in'))}
          {text('timecodeOut', t('cameraLogs.columns.timecodeOut', 'TC out'))}
          <DayField
            label={t('cameraLogs.columns.date', 'Date')}
            value={values.date ?? ''}
            onChange={(date) => set({ date })}
          />
        </div>
      </fieldset>
    </FormDialog>
  )
}

/**
 * Keeps each key, also when its text becomes empty: a cleared field must arrive as an empty string
 * to overwrite the old value. What is not a string, such as `circled`, passes through as it is.
 */
const trimmed = (values: TakeValues): TakeValues =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, typeof value === 'string' ? value.trim() : value]),
  )
