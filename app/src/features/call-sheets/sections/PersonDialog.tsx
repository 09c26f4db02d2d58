/*
 * Collects the details of one crew member in a draft and hands them to the caller through onSave,
 * both for changing a person and for adding one. Nothing is written to the project here. Whether a
 * person was passed decides the title, the button, the co-editing id and whether the switch for a
 * single day is shown. The address book entry is read just to show the diet that applies when the
 * person has no answer of their own.
 */
import { useContact } from '@/core/contacts'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField, ToggleSwitch } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { DietaryFields } from '@/shared/components/DietaryFields'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'
import type { CrewMember, DietaryProfile } from '@/types'

interface PersonDialogProps {
  /** The person to change; without one the dialog adds somebody. */
  person?: CrewMember
  /** Whether somebody who is added begins as a guest of this day. */
  isGuest: boolean
  /**
   * The person comes without an id, since the caller knows or makes it. A missing dietary key
   * means that the answer was not touched, which is different from a key that is there and holds
   * undefined. The flag for the day travels separately because it is not part of the crew record.
   */
  onSave: (person: Omit<CrewMember, 'id'>, isOnlyToday: boolean) => void
  onClose: () => void
}

/** Somebody of the crew: how to reach them, and what they eat. */
export function PersonDialog({ person, isGuest, onSave, onClose }: PersonDialogProps) {
  const { t } = useTranslation()
  // The hook has to run on every render, so it is also called without an id, for somebody new or a
  // person with no linked contact.
  const contact = useContact(person?.contactId)
  // Missing texts start as empty strings so that the inputs have a value from the beginning. A
  // diet that normalizes to null becomes undefined, the form in which DietaryFields gets "no
  // answer". For an existing person nothing in the dialog changes isOnlyToday, so it starts from
  // isGuest and stays there.
  const form = useDraft(
    {
      name: person?.name ?? '',
      role: person?.role ?? '',
      phone: person?.phone ?? '',
      email: person?.email ?? '',
      dietary: (normalizeDietaryProfile(person?.dietary) ?? undefined) as DietaryProfile | undefined,
      isOnlyToday: isGuest,
    },
    {
      name: `person:${person?.id ?? ''}`,
      // Texts are trimmed on saving and not while typing, so " Ada " is stored as "Ada". A name of
      // nothing but spaces doesn't get this far by the button, which is disabled while the trimmed
      // name is empty.
      save: (changes, { name, role, phone, email, dietary, isOnlyToday }) =>
        onSave(
          {
            name: name.trim(),
            role: role.trim(),
            phone: phone.trim(),
            email: email.trim(),
            // Without an answer of their own, that of the address book counts, also once it changes.
            ...('dietary' in changes && { dietary }),
          },
          isOnlyToday,
        ),
    },
  )
  const { field, values } = form
  const title = person ? t('callSheet.crew.edit', 'Edit person') : t('callSheet.crew.add', 'Add person')
  // Keeps the browser from offering the user's own name, phone or email for somebody else.
  const plain = { autoComplete: 'off' }
  return (
    <FormDialog
      form={form}
      action={person ? t('callSheet.crew.save', 'Save') : t('callSheet.crew.addShort', 'Add')}
      disabledReason={values.name.trim() ? undefined : t('callSheet.crew.needsName', 'Write the name first.')}
      title={title}
      onClose={onClose}
    >
      <CoEdited id={person ? entityIds.crewMember(person.id) : null}>
        <div className="sheet-fields is-wide">
          <TextField label={t('callSheet.crew.name', 'Name')} {...field('name')} {...plain} />
          <TextField label={t('callSheet.crew.role', 'Role')} {...field('role')} {...plain} />
          <TextField label={t('callSheet.crew.phone', 'Phone')} type="tel" {...field('phone')} {...plain} />
          <TextField label={t('callSheet.crew.email', 'Email')} type="email" {...field('email')} {...plain} />
          <DietaryFields
            profile={values.dietary}
            inherited={contact?.dietary}
            onChange={(dietary) => form.set({ dietary })}
          />
        </div>
      </CoEdited>
      {!person && (
        <ToggleSwitch
          label={t('callSheet.crew.onlyToday', 'Only on this day')}
          checked={values.isOnlyToday}
          onChange={() => form.set({ isOnlyToday: !values.isOnlyToday })}
        />
      )}
    </FormDialog>
  )
}
