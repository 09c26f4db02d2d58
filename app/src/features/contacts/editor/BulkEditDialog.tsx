import type { ReactNode } from 'react'
import { updateContacts, useContacts } from '@/core/contacts'
import { takeBack } from '@/core/records'
import { CREW_DEPARTMENT_ORDER, departmentLabel } from '@/data/collab'
import { isCompany } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import {
  BulkField,
  Combobox,
  FormDialog,
  Select,
  SuggestField,
  TextArea,
  TextField,
} from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { countryName, countryOptions } from '@/shared/utils/countries'
import { RoleField } from './PersonFields'

type Field = 'department' | 'roles' | 'company' | 'city' | 'countryCode' | 'notes'

const nothing = {
  department: '',
  roles: [] as string[],
  company: '',
  city: '',
  countryCode: '',
  notes: '',
  applied: [] as Field[],
}

interface BulkEditDialogProps {
  contacts: readonly Contact[]
  onClose: () => void
}

/** Writes the ticked fields to all selected contacts. */
export function BulkEditDialog({ contacts, onClose }: BulkEditDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const companies = useContacts().filter(isCompany)
  const form = useDraft(nothing, { name: null, save: (_, whole) => save(whole) })
  const { values } = form
  const apply = (field: Field, isWanted: boolean) =>
    form.set(({ applied }) => ({
      applied: isWanted ? [...new Set([...applied, field])] : applied.filter((other) => other !== field),
    }))
  /** Whoever fills a field wants it written. */
  const set = (fields: Partial<typeof nothing>) => {
    form.set(fields)
    for (const field of Object.keys(fields)) apply(field as Field, true)
  }
  const save = ({ roles, countryCode, applied, ...texts }: typeof nothing) => {
    const has = (field: Field) => applied.includes(field)
    const fields: Partial<Contact> = {
      ...Object.fromEntries(Object.entries(texts).filter(([field]) => has(field as Field))),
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
  }
  const row = (field: Field, control: ReactNode) => (
    <BulkField isApplied={values.applied.includes(field)} onApply={(isWanted) => apply(field, isWanted)}>
      {control}
    </BulkField>
  )
  return (
    <FormDialog
      form={form}
      keepsKeyboardClosed
      title={tPlural('contacts.bulk.title', contacts.length, {
        one: 'Edit {count} contact',
        other: 'Edit {count} contacts',
      })}
      onClose={onClose}
      disabledReason={
        values.applied.length ? undefined : t('contacts.bulk.nothing', 'Tick what should change.')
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
    </FormDialog>
  )
}
