/*
 * Edits one contact, new or existing, in a dialog that works on a local draft. The record is
 * turned into a draft once, the fields change that draft through set, and save turns it back into
 * record fields and either updates or adds the contact. Errors and the warning about a known
 * number or address are worked out again on each render from the draft, so they need no state of
 * their own. Leaving compares the draft with its first state and asks before it discards changes.
 */
import { useState } from 'react'
import { addContact, updateContact, useContacts } from '@/core/contacts'
import { CREW_DEPARTMENT_ORDER, departmentLabel, departmentOfPerson } from '@/data/collab'
import { emailsOf, isCompany, looksLikeEmail, phoneKey, phonesOf, plainEmail } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import {
  Button,
  Dialog,
  DiscardDialog,
  Notice,
  Segmented,
  Select,
  SuggestField,
  TextArea,
  TextField,
} from '@/shared/components'
import { countryName } from '@/shared/utils/countries'
import { personColor } from '../personColor'
import { AddressFields } from './AddressFields'
import { type ContactDraft, draftOf, fieldsOf } from './contactDraft'
import { PersonFields, RoleField } from './PersonFields'
import { PictureField } from './PictureField'
import { SeveralFields } from './SeveralFields'
import { uploadContactPicture } from './uploadContactPicture'
import './ContactEditor.css'

interface ContactEditorProps {
  /** Without an id it is a new one. */
  contact: Partial<Contact>
  /**
   * Called with the id before onClose, for a new contact with the id that addContact gave it.
   */
  onSaved: (id: string) => void
  onClose: () => void
}

/**
 * What is typed lives in this component until save, so unmounting it loses the draft.
 */
export function ContactEditor({ contact, onSaved, onClose }: ContactEditorProps) {
  const { t, locale } = useTranslation()
  const contacts = useContacts()
  // The initializer runs on the first render alone. A contact or locale that changes later does
  // not touch the draft; another contact needs a newly mounted editor. This first draft stays
  // unchanged as the measure for leave.
  const [first] = useState(() => draftOf(contact, locale))
  const [draft, setDraft] = useState(first)
  const [isLeaving, setIsLeaving] = useState(false)
  // Stays false until the first attempt to save, so an empty new form does not greet anybody with
  // errors. After that the messages follow the typing.
  const [showsErrors, setShowsErrors] = useState(false)
  // Merges into the newest draft and not into the one of this render, so two calls in a row both
  // count.
  const set = (fields: Partial<ContactDraft>) => setDraft((before) => ({ ...before, ...fields }))

  // Either false or the message, which serves both as the condition in save and as the text at the
  // field. A name of spaces alone counts as missing.
  const nameError = !draft.name.trim() && t('contacts.needsName', 'Write the name: everything else can wait.')
  const emailError =
    draft.emails.some((email) => email.trim() && !looksLikeEmail(email)) &&
    t('contacts.badEmail', 'An address looks like name@example.com.')
  // Searched for new contacts only, as an existing one would find itself in the list. The first
  // match is shown as a warning and does not keep anybody from saving.
  const twin = contact.id
    ? undefined
    : contacts.find((other) => {
        // Both sides go through the same key function, so they are compared in one form. Empty
        // keys are skipped: without that, a blank row could match a contact that has an empty
        // entry.
        const has = (known: readonly string[], typed: readonly string[], keyOf: (text: unknown) => string) =>
          typed.map(keyOf).some((key) => key && known.map(keyOf).includes(key))
        // One shared e-mail address or one shared phone number is enough.
        return has(emailsOf(other), draft.emails, plainEmail) || has(phonesOf(other), draft.phones, phoneKey)
      })

  // The order matters: errors are made visible before the early return, otherwise a refused save
  // would give no sign of why.
  const save = () => {
    setShowsErrors(true)
    if (nameError || emailError) return
    // The name of the country is derived from its code in the current language and stored along
    // with the fields.
    const fields = fieldsOf(draft, contact, countryName(draft.countryCode, locale))
    if (contact.id) updateContact(contact.id, fields)
    // addContact runs only where there is no id. The fields of the draft come last and win over
    // what the new contact was opened with, while other given values are kept.
    const id = contact.id ?? addContact({ ...contact, ...fields }).id
    // Needs the id, so it comes after the contact is stored. Its result is not waited for, and the
    // editor closes meanwhile.
    void uploadContactPicture(id)
    onSaved(id)
    onClose()
  }
  // Compares contents, so a letter typed and deleted again counts as no change. This relies on set
  // keeping the order of the keys, as the texts are compared as they are written.
  const leave = () => (JSON.stringify(draft) === JSON.stringify(first) ? onClose() : setIsLeaving(true))
  // Asks with the roles alone and leaves out the chosen department, so the empty option can say
  // what would follow from the roles.
  const ownDepartment = departmentOfPerson({ roles: draft.roles })
  return (
    <>
      <Dialog
        isOpen
        keepOpenOutside
        keepsKeyboardClosed={Boolean(contact.id)}
        width={680}
        title={contact.id ? t('contacts.editTitle', 'Edit contact') : t('contacts.new', 'New contact')}
        onClose={leave}
        onSubmit={save}
        actions={
          <>
            <Button onClick={leave}>{t('ui.cancel', 'Cancel')}</Button>
            <Button type="submit" variant="primary">
              {t('contacts.save', 'Save')}
            </Button>
          </>
        }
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
            <TextField
              label={t('contacts.name', 'Name')}
              value={draft.name}
              onChange={(name) => set({ name })}
              error={showsErrors && nameError}
              autoComplete="off"
              autoFocus={!contact.id}
            />
          </div>
          <PictureField
            name={draft.name}
            color={personColor({
              type: draft.isCompany ? 'company' : 'person',
              department: draft.department,
              roles: draft.roles,
            })}
            photoUrl={draft.photoUrl}
            onChange={(photoUrl) => set({ photoUrl })}
          />
          <SeveralFields
            type="tel"
            label={t('contacts.phone', 'Phone')}
            addLabel={t('contacts.addPhone', 'Another number')}
            removeLabel={(value) => t('contacts.removeWord', 'Remove {word}', { word: value })}
            values={draft.phones}
            onChange={(phones) => set({ phones })}
          />
          <SeveralFields
            type="email"
            label={t('contacts.email', 'E-mail')}
            addLabel={t('contacts.addEmail', 'Another address')}
            removeLabel={(value) => t('contacts.removeWord', 'Remove {word}', { word: value })}
            values={draft.emails}
            onChange={(emails) => set({ emails })}
            error={showsErrors && emailError}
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
                value={draft.department}
                onChange={(department) => set({ department })}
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
          <TextField
            label={t('contacts.vatId', 'VAT ID')}
            value={draft.vatId}
            onChange={(vatId) => set({ vatId })}
            autoComplete="off"
          />
          <TextField
            label={t('contacts.taxId', 'Tax number')}
            value={draft.taxId}
            onChange={(taxId) => set({ taxId })}
            autoComplete="off"
          />
          <TextArea
            className="wide"
            label={t('contacts.notes', 'Notes')}
            value={draft.notes}
            onChange={(notes) => set({ notes })}
          />
        </div>
      </Dialog>
      <DiscardDialog isOpen={isLeaving} onGoOn={() => setIsLeaving(false)} onDiscard={onClose} />
    </>
  )
}
