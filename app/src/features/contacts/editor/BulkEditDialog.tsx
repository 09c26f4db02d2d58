import { type ReactNode, useState } from 'react'
import { updateContacts, useContacts } from '@/core/contacts'
import { takeBack } from '@/core/records'
import { CREW_DEPARTMENT_ORDER, departmentLabel } from '@/data/collab'
import { isCompany } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import {
  Button,
  Checkbox,
  Combobox,
  Dialog,
  Select,
  SuggestField,
  TextArea,
  TextField,
} from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { countryName, countryOptions } from '@/shared/utils/countries'
import { RoleField } from './PersonFields'
import './BulkEditDialog.css'

type BulkField = 'department' | 'roles' | 'company' | 'city' | 'countryCode' | 'notes'

interface BulkEditDialogProps {
  contacts: readonly Contact[]
  onClose: () => void
}

/** Writes the ticked fields to all selected contacts. */
export function BulkEditDialog({ contacts, onClose }: BulkEditDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const companies = useContacts().filter(isCompany)
  const [values, setValues] = useState({
    department: '',
    roles: [] as string[],
    company: '',
    city: '',
    countryCode: '',
    notes: '',
  })
  const [applied, setApplied] = useState<ReadonlySet<BulkField>>(new Set())
  const apply = (field: BulkField, isWanted: boolean) =>
    setApplied(
      (before) => new Set(isWanted ? [...before, field] : [...before].filter((other) => other !== field)),
    )
  /** Whoever fills a field wants it written. */
  const set = (fields: Partial<typeof values>) => {
    setValues((before) => ({ ...before, ...fields }))
    for (const field of Object.keys(fields)) apply(field as BulkField, true)
  }
  const save = () => {
    const { roles, countryCode, ...texts } = values
    const has = (field: BulkField) => applied.has(field)
    const fields: Partial<Contact> = {
      ...Object.fromEntries(Object.entries(texts).filter(([field]) => has(field as BulkField))),
      ...(has('roles') && { roles, role: roles[0] ?? '', defaultRole: roles[0] ?? '' }),
      ...(has('countryCode') && { countryCode, country: countryName(countryCode, locale) }),
    }
    // Companies have neither department nor role.
    const ofPeople = ['department', 'company', 'roles', 'role', 'defaultRole']
    const plain = Object.fromEntries(Object.entries(fields).filter(([field]) => !ofPeople.includes(field)))
    const changes = updateContacts(
      contacts.map(({ id }) => id),
      (contact): Contact => ({ ...contact, ...(isCompany(contact) ? plain : fields) }),
    )
    showToast({
      message: tPlural('contacts.bulk.done', contacts.length, {
        one: '{count} contact changed',
        other: '{count} contacts changed',
      }),
      action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
    })
    onClose()
  }
  const row = (field: BulkField, control: ReactNode) => (
    <div className="bulk-field">
      <Checkbox
        aria-label={t('contacts.bulk.apply', 'Apply to selected')}
        checked={applied.has(field)}
        onChange={(isWanted) => apply(field, isWanted)}
      />
      <div className="grow">
        {control}
        {!applied.has(field) && (
          <p className="ui-field-hint">{t('contacts.bulk.unchanged', 'Leave unchanged')}</p>
        )}
      </div>
    </div>
  )
  return (
    <Dialog
      isOpen
      keepsKeyboardClosed
      title={tPlural('contacts.bulk.title', contacts.length, {
        one: 'Edit {count} contact',
        other: 'Edit {count} contacts',
      })}
      onClose={onClose}
      onSubmit={() => applied.size > 0 && save()}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            type="submit"
            variant="primary"
            disabledReason={applied.size ? undefined : t('contacts.bulk.nothing', 'Tick what should change.')}
          >
            {t('contacts.save', 'Save')}
          </Button>
        </>
      }
    >
      {row(
        'department',
        <Select
          label={t('contacts.departments', 'Department')}
          value={values.department}
          onChange={(department) => set({ department })}
          options={[
            { value: '', label: t('contacts.noDepartment', 'From the role') },
            ...CREW_DEPARTMENT_ORDER.map((key) => ({ value: key as string, label: departmentLabel(t, key) })),
          ]}
        />,
      )}
      {row(
        'roles',
        <RoleField
          roles={values.roles}
          department={values.department}
          onChange={(roles) => set({ roles })}
        />,
      )}
      {row(
        'company',
        <SuggestField
          label={t('contacts.worksAt', 'Works at')}
          value={values.company}
          options={companies.map(({ name }) => name)}
          onChange={(company) => set({ company })}
        />,
      )}
      {row(
        'city',
        <TextField
          label={t('contacts.city', 'City')}
          value={values.city}
          onChange={(city) => set({ city })}
          autoComplete="off"
        />,
      )}
      {row(
        'countryCode',
        <Combobox
          label={t('contacts.country', 'Country')}
          value={values.countryCode || null}
          options={countryOptions(locale)}
          onChange={(countryCode) => set({ countryCode: countryCode ?? '' })}
        />,
      )}
      {row(
        'notes',
        <TextArea
          label={t('contacts.notes', 'Notes')}
          value={values.notes}
          onChange={(notes) => set({ notes })}
        />,
      )}
    </Dialog>
  )
}
