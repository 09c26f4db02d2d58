/*
 * Edits a new or existing contact in a form whose draft, errors and saving are managed by
 * useDraft. The stored record becomes the draft's starting values, the fields write to the draft
 * through field or set, and save receives both the changed fields and the whole record. It updates
 * a contact that still exists and adds one otherwise, then starts the picture upload and reports
 * the id. Whether the contact is a person or a company decides which fields are drawn, and new
 * contacts are compared with the known ones while typing.
 */
import { useMemo } from 'react'
import { addContact, findContact, updateContact, useContact, useContacts } from '@/core/contacts'
import { CREW_DEPARTMENT_ORDER, departmentLabel, departmentOfPerson } from '@/data/collab'
import { emailsOf, isCompany, looksLikeEmail, phoneKey, phonesOf, plainEmail } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice, Segmented, Select, SuggestField, TextArea, TextField } from '@/shared/components'
import { departmentColor } from '@/shared/components/departmentColor'
import { findTooLong } from '@/shared/components/findTooLong'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { countryName } from '@/shared/utils/countries'
import { AddressFields } from './AddressFields'
import { CustomerFields } from './CustomerFields'
import { draftOf, fieldsOf } from './contactDraft'
import { PersonFields, RoleField } from './PersonFields'
import { PictureField } from './PictureField'
import { SeveralFields } from './SeveralFields'
import { uploadContactPicture } from './uploadContactPicture'
import './ContactEditorPanel.css'

interface ContactEditorProps {
  /** A contact without an id is a new one. */
  contact: Partial<Contact>
  /**
   * Gets the id under which the contact is stored, which for an added one comes from addContact
   * and may be new to the caller.
   */
  onSaved: (id: string) => void
  onClose: () => void
}

export function ContactEditorPanel({ contact: opened, onSaved, onClose }: ContactEditorProps) {
  const { t, locale } = useTranslation()
  const contacts = useContacts()
  // Follows the stored record while the panel is open. Without one, for a new contact or after a
  // deletion, the values it was opened with stand in.
  const contact = useContact(opened.id) ?? opened
  // The memo keeps the starting values the same object while typing draws the panel again; they
  // are worked out anew when the record or the language changes. The draft is named after the id,
  // so drafts of new contacts share the name "contact:".
  const form = useDraft(
    useMemo(() => draftOf(contact, locale), [contact, locale]),
    {
      name: `contact:${contact.id ?? ''}`,
      // Turns draft values into record fields, with the country's name taken from its code. It
      // closes over the contact of this render, so its result fits the newest stored record.
      fieldsOf: (values) => fieldsOf(values, contact, countryName(values.countryCode, locale)),
      // Each key belongs to the field that shows the message, and false means that there is
      // nothing to say. Blank e-mail rows are passed over.
      check: ({ name, emails, notes }) => ({
        name: !name.trim() && t('contacts.needsName', 'Write the name: everything else can wait.'),
        emails:
          emails.some((email) => email.trim() && !looksLikeEmail(email)) &&
          t('contacts.badEmail', 'An address looks like name@example.com.'),
        notes: findTooLong(t, notes),
      }),
      // Existing contacts get just the changes, so fields that nobody touched here are not written
      // back over newer values. An added contact needs the whole.
      save: (changes, whole) => {
        // An address that was read out of an older text is kept as a whole.
        const { street, houseNumber, zip, city, state, countryCode, country } = whole
        // False where the address was already stored in parts, and spreading false adds nothing.
        // Otherwise all seven fields are written even if just the street was corrected; with the
        // changes alone, the other six would be missing from the update. The draft is declared
        // below, so save must not be called while useDraft is still running.
        const address = draft.isAddressRead && { street, houseNumber, zip, city, state, countryCode, country }
        // Looks the contact up at the moment of saving and does not trust the id of the last
        // render. It is falsy for a new contact as well as for one that is no longer found, and
        // both lead to addContact.
        const known = contact.id && findContact(contact.id)?.id
        if (known) updateContact(known, { ...changes, ...address })
        // Somebody who was deleted meanwhile is there again: what was typed counts more.
        const id = known || addContact({ ...contact, ...whole }).id
        // Comes after storing because it needs the final id. It is not waited for, so onSaved is
        // called while the upload may still be going on.
        void uploadContactPicture(id)
        onSaved(id)
      },
    },
  )
  // Field serves inputs that edit a single value, with its error; set takes several fields at once
  // and suits the parts that pass on partial drafts.
  const { values: draft, set, field } = form
  // A contact with an id is not compared, since it would match its own entry. The result is a
  // warning and has no part in check, so saving stays possible.
  const twin = contact.id
    ? undefined
    : contacts.find((other) => {
        // Compares keys instead of the typed texts, and drops empty keys so that a blank row
        // matches nobody.
        const has = (known: readonly string[], typed: readonly string[], keyOf: (text: unknown) => string) =>
          typed.map(keyOf).some((key) => key && known.map(keyOf).includes(key))
        return has(emailsOf(other), draft.emails, plainEmail) || has(phonesOf(other), draft.phones, phoneKey)
      })
  // Follows the roles as they are edited and ignores the chosen department. It names the empty
  // option of the department list, or leaves the general wording where the roles give none.
  const ownDepartment = departmentOfPerson({ roles: draft.roles })
  return (
    <FormDialog
      form={form}
      keepsKeyboardClosed={Boolean(contact.id)}
      width={680}
      title={contact.id ? t('contacts.editTitle', 'Edit contact') : t('contacts.new', 'New contact')}
      onClose={onClose}
    >
      <div className="contact-editor">
        <div className="who">
          <Segmented
            label={t('contacts.kind', 'Kind')}
            value={draft.isCompany ? 'company' : 'person'}
            onChange={(kind) => set({ isCompany: kind === 'company' })}
            segments={[
              { value: 'person', label: t('contacts.person', 'Person') },
              { value: 'company', label: t('contacts.company', 'Company') },
            ]}
          />
          {/* Before the name: Tab leads from there to the phone, and nobody types into a button. */}
          <PictureField
            name={draft.name}
            color={departmentColor({
              type: draft.isCompany ? 'company' : 'person',
              department: draft.department,
              roles: draft.roles,
            })}
            photoUrl={draft.photoUrl}
            onChange={(photoUrl) => set({ photoUrl })}
          />
          <TextField
            label={t('contacts.name', 'Name')}
            {...field('name')}
            autoComplete="off"
            autoFocus={!contact.id}
          />
        </div>
        <SeveralFields
          type="tel"
          label={t('contacts.phone', 'Phone')}
          addLabel={t('contacts.addPhone', 'Another number')}
          removeLabel={(value) => t('contacts.removeWord', 'Remove {word}', { word: value })}
          {...field('phones')}
        />
        <SeveralFields
          type="email"
          label={t('contacts.email', 'Email')}
          addLabel={t('contacts.addEmail', 'Another address')}
          removeLabel={(value) => t('contacts.removeWord', 'Remove {word}', { word: value })}
          {...field('emails')}
        />
        {twin && (
          <div className="wide">
            <Notice tone="warning">
              {t('contacts.known', '{name} is in your contacts with this number or address.', {
                name: twin.name,
              })}
            </Notice>
          </div>
        )}
        {!draft.isCompany && (
          <>
            <div className="wide">
              <RoleField
                roles={draft.roles}
                department={draft.department}
                onChange={(roles) => set({ roles })}
              />
            </div>
            <Select
              label={t('contacts.departments', 'Department')}
              {...field('department')}
              options={[
                {
                  value: '',
                  label: ownDepartment
                    ? t('contacts.departmentOfRole', '{department}, from the role', {
                        department: departmentLabel(t, ownDepartment),
                      })
                    : t('contacts.noDepartment', 'From the role'),
                },
                ...CREW_DEPARTMENT_ORDER.map((key) => ({
                  value: key as string,
                  label: departmentLabel(t, key),
                })),
              ]}
            />
            <SuggestField
              label={t('contacts.worksAt', 'Works at')}
              value={draft.company}
              options={contacts.filter(isCompany).map(({ name }) => name)}
              onChange={(company) => set({ company })}
            />
          </>
        )}
        <AddressFields draft={draft} onChange={set} />
        {!draft.isCompany && <PersonFields draft={draft} onChange={set} />}
        <TextField label={t('contacts.vatId', 'VAT ID')} {...field('vatId')} autoComplete="off" />
        <TextField label={t('contacts.taxId', 'Tax number')} {...field('taxId')} autoComplete="off" />
        <CustomerFields draft={draft} onChange={set} />
        <TextArea className="wide" label={t('contacts.notes', 'Notes')} {...field('notes')} />
      </div>
    </FormDialog>
  )
}
