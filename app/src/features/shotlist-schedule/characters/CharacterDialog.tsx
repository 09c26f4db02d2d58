/*
 * Edits one character, or a new one, as a draft that reaches the records when the form is saved.
 * The fields read from the draft and write partial changes back into it, and the lists, skills,
 * diet and photo go the same way through their own components. On saving, an existing character
 * gets the changes and a new one is added from the draft's fields. Deleting goes past the draft
 * and straight to the record, with an undo.
 */
import { ImagePlus, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useMemo } from 'react'
import { addCharacter, deleteCharacter, updateCharacter } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { type CharacterDraft, readCharacterDraft } from '@/data/preproduction/cast'
import { numberedNotes } from '@/data/projects'
import type { Character } from '@/data/records/characters'
import { useTranslation } from '@/i18n'
import {
  Avatar,
  DeleteButton,
  FormDialog,
  IconButton,
  InlineErrorMessage,
  pictureFiles,
  TextArea,
  TextField,
} from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { DietaryFields } from '@/shared/components/DietaryFields'
import { HoldForm } from '@/shared/components/HoldForm'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { EntryList } from './EntryList'
import { SkillsField } from './SkillsField'
import { useCharacterPhoto } from './useCharacterPhoto'
import './CharacterDialog.css'

/**
 * What a draft yields once it can be read; the null of an unreadable draft is taken out here and
 * replaced by an empty object in fieldsOf.
 */
type CharacterFields = NonNullable<ReturnType<typeof readCharacterDraft>>
/**
 * Kept outside the component so that the draft of a new character starts from the same object on
 * each render, not from a fresh one.
 */
const newCharacter: CharacterDraft = {}

/**
 * The parent decides when the dialog is shown; it holds no open state of its own.
 */
interface CharacterDialogProps {
  /**
   * The project a new character is added to. It also supplies the shooting days for the note
   * numbers and the other roles' skills.
   */
  projectId: string
  /** The character to edit; null adds a new one. */
  character: Character | null
  /** Somebody else has deleted the character. */
  isGone?: boolean
  /**
   * Also called ahead of a deletion, so it must not rely on the character having been saved.
   */
  onClose: () => void
}

/** What wardrobe asks every actor. */
const measurements = ['height', 'chest', 'waist', 'hips', 'shoes', 'head'] as const

/**
 * The two ends of a period push each other, compared as text, which works because year-month-day
 * strings sort by date. With 2026-03-12 to 2026-03-15, setting From to 2026-03-20 moves To to the
 * 20th, and setting To to 2026-03-10 instead moves From to the 10th. Clearing one end leaves the
 * other as it is. A shooting day that is no number becomes 0, which its field shows as empty;
 * "12a" is read as 12.
 */
export function CharacterDialog({ projectId, character, isGone = false, onClose }: CharacterDialogProps) {
  const { t } = useTranslation()
  // Also the description of the step that saving records, so the heading and that description stay
  // the same words.
  const title = character ? t('cast.edit', 'Edit character') : t('cast.add', 'Add character')
  // May be undefined; the notes then keep the day numbers they were stored with.
  const project = useProject(projectId)
  // A day may have got another number since its note was written.
  const known = useMemo(
    () =>
      character?.dayNotes?.length && project
        ? { ...character, dayNotes: numberedNotes(project, character.dayNotes) }
        : character,
    [character, project],
  )
  // The draft starts from the renumbered notes, not from the stored ones. The memo above keeps
  // that starting object the same until the character or the project changes.
  const form = useDraft<CharacterDraft, Partial<CharacterFields>>(known ?? newCharacter, {
    name: 'character',
    // A draft that cannot be read counts as having no fields, so the form can still compare and
    // render it.
    fieldsOf: (draft) => readCharacterDraft(draft) ?? {},
    // An existing character is updated with the changes alone, so fields left untouched here are
    // not written back over someone else's edit. A new character needs the full set of fields,
    // with the name split off because it may be missing from their partial type. Saving a
    // character that has been deleted meanwhile also sets deleted to false, which brings it back.
    save: (changes, { name = '', ...fields }) => {
      if (character)
        updateCharacter(
          character.id,
          { ...changes, ...(isGone && { deleted: false }) },
          { description: title },
        )
      else addCharacter({ ...fields, name, project_id: projectId }, { description: title })
    },
  })
  // Setting takes a partial draft: a handler names the fields it changes and leaves out the rest.
  const { values: draft, set: change } = form
  // An empty reference means no photo: it hides the remove button and turns the label back to
  // adding one. The upload holds the form through HoldForm, so that it is not saved before the
  // reference has arrived.
  const photo = useCharacterPhoto((reference) => change({ photo: reference }))
  // Shared props of the plain text fields. A field the draft lacks shows as an empty string, which
  // keeps the input controlled from the first render.
  const text = (name: 'name' | 'actor' | 'phone' | 'email') => ({
    value: draft[name] ?? '',
    // The computed key makes one handler serve the four names: typing in the phone field changes
    // only phone.
    onChange: (value: string) => change({ [name]: value }),
    autoComplete: 'off',
  })
  // Labels by the names in the measurements list. A name added there needs its label here as well,
  // or the lookup while rendering no longer type-checks. They are built within the component
  // because they need the current translation.
  const measure = {
    height: t('cast.measure.height', 'Height'),
    chest: t('cast.measure.chest', 'Chest'),
    waist: t('cast.measure.waist', 'Waist'),
    hips: t('cast.measure.hips', 'Hips'),
    shoes: t('cast.measure.shoes', 'Shoes'),
    head: t('cast.measure.head', 'Head'),
  }
  return (
    <FormDialog
      form={form}
      isGone={isGone}
      width={640}
      title={title}
      action={t('cast.save', 'Save character')}
      disabledReason={draft.name?.trim() ? undefined : t('cast.needsName', 'Write the name first.')}
      onClose={onClose}
      summary={
        character && (
          <DeleteButton
            label={t('cast.delete', 'Delete character')}
            onDelete={() => {
              // Closing comes first, so that the dialog does not stay open on a character that is
              // just being deleted. The message uses the stored name, not one typed into the draft
              // and never saved.
              onClose()
              stepWithUndo(t('cast.deleted', '{name} deleted', { name: character.name }), () =>
                deleteCharacter(character.id),
              )
            }}
          />
        )
      }
    >
      <div className="character-fields">
        <div className="photo whole">
          <Avatar src={draft.photo} alt={t('cast.photo.alt', 'Photo')} />
          <label className="ui-button">
            <ImagePlus />
            {draft.photo ? t('cast.photo.replace', 'Replace photo') : t('cast.photo.add', 'Add photo')}
            <input
              type="file"
              className="sr-only"
              accept={pictureFiles}
              disabled={photo.isUploading}
              onChange={(event) => void photo.handleFileSelect(event)}
            />
          </label>
          {draft.photo && (
            <IconButton
              data-edits
              icon={X}
              label={t('cast.photo.remove', 'Remove photo')}
              onClick={photo.clearPhoto}
            />
          )}
          <InlineErrorMessage message={photo.error} />
          {photo.isUploading && <HoldForm />}
        </div>
        <TextField label={t('cast.name', 'Character')} {...text('name')} />
        <TextField label={t('cast.actor', 'Actor')} {...text('actor')} />
        <TextField label={t('cast.phone', 'Phone')} type="tel" {...text('phone')} />
        <TextField label={t('cast.emailField', 'Email')} type="email" {...text('email')} />
        <TextArea
          className="whole"
          label={t('cast.description', 'About the role')}
          rows={2}
          value={draft.description ?? ''}
          onChange={(description) => change({ description })}
        />
        <SkillsField
          projectId={projectId}
          skills={draft.skills ?? []}
          onChange={(skills) => change({ skills })}
        />
        <Group title={t('cast.cannot', 'Cannot work')}>
          <EntryList
            entries={draft.availability ?? []}
            empty={{ from: '', to: '', status: 'unavailable' }}
            addLabel={t('cast.addPeriod', 'Add period')}
            removeLabel={t('cast.removePeriod', 'Remove period')}
            onChange={(availability) => change({ availability })}
          >
            {(entry, set) => (
              <>
                <DayField
                  aria-label={t('cast.from', 'From')}
                  value={entry.from}
                  // A period that ends before it begins would block no day.
                  onChange={(from) => set({ from, to: [from, entry.to].sort().at(-1) ?? from })}
                />
                <DayField
                  aria-label={t('cast.to', 'To')}
                  value={entry.to}
                  onChange={(to) => set({ to, from: to && entry.from > to ? to : entry.from })}
                />
                <TextField
                  aria-label={t('cast.reason', 'Reason')}
                  placeholder={t('cast.reason', 'Reason')}
                  value={entry.reason ?? ''}
                  onChange={(reason) => set({ reason })}
                />
              </>
            )}
          </EntryList>
        </Group>
        <Group title={t('cast.dayNotes', 'Notes for shooting days')}>
          <EntryList
            entries={draft.dayNotes ?? []}
            empty={{ day: 1, note: '' }}
            addLabel={t('cast.addNote', 'Add note')}
            removeLabel={t('cast.removeNote', 'Remove note')}
            onChange={(dayNotes) => change({ dayNotes })}
          >
            {(entry, set) => (
              <>
                <TextField
                  className="short"
                  aria-label={t('cast.day', 'Shooting day')}
                  prefix={t('cast.dayShort', 'Day')}
                  inputMode="numeric"
                  value={entry.day ? String(entry.day) : ''}
                  onChange={(day) => set({ day: Number.parseInt(day, 10) || 0 })}
                />
                <TextField
                  aria-label={t('cast.note', 'Note')}
                  value={entry.note}
                  onChange={(note) => set({ note })}
                />
              </>
            )}
          </EntryList>
        </Group>
        <Group title={t('cast.diet', 'Diet and allergies')}>
          <div className="diet">
            <DietaryFields profile={draft.dietary} onChange={(dietary) => change({ dietary })} />
          </div>
        </Group>
        <Group title={t('cast.measurements', 'Measurements')}>
          <div className="measures">
            {measurements.map((name) => (
              <TextField
                key={name}
                label={measure[name]}
                value={draft.measurements?.[name] ?? ''}
                onChange={(value) => change({ measurements: { ...draft.measurements, [name]: value } })}
              />
            ))}
          </div>
        </Group>
        <Group title={t('cast.correspondence', 'Correspondence')}>
          <EntryList
            entries={draft.correspondence ?? []}
            empty={{ type: 'email' }}
            addLabel={t('cast.addContact', 'Add entry')}
            removeLabel={t('cast.removeContact', 'Remove entry')}
            onChange={(correspondence) => change({ correspondence })}
          >
            {(entry, set) => (
              <>
                <DayField
                  aria-label={t('cast.date', 'Date')}
                  value={entry.date ?? ''}
                  onChange={(date) => set({ date })}
                />
                <TextField
                  aria-label={t('cast.subject', 'Subject')}
                  placeholder={t('cast.subject', 'Subject')}
                  value={entry.subject ?? ''}
                  onChange={(subject) => set({ subject })}
                />
                <TextField
                  aria-label={t('cast.notes', 'Notes')}
                  placeholder={t('cast.notes', 'Notes')}
                  value={entry.notes ?? ''}
                  onChange={(notes) => set({ notes })}
                />
              </>
            )}
          </EntryList>
        </Group>
      </div>
    </FormDialog>
  )
}

/**
 * Names a set of fields through its legend, which matters for the list entries, whose fields carry
 * no visible label of their own. It stands outside the dialog component on purpose: defined
 * inside, it would be a new component type on each render, and React would remount the fields and
 * drop the focus while somebody types.
 */
const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <fieldset className="whole">
    <legend>{title}</legend>
    {children}
  </fieldset>
)
