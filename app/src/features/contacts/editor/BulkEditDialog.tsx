/*
 * Edits several contacts at once through one form in which each field has its own tick. The form
 * starts from empty values, not from what the contacts hold, and save receives a partial set of
 * them. From that it builds two versions of the change, one for people and a smaller one for
 * companies, applies the fitting one to each contact and passes the changes on to an undo offer.
 */
import type { ReactNode } from 'react'
import { updateContacts, useContacts } from '@/core/contacts'
import { offerUndo } from '@/core/records'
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
import { findTooLong } from '@/shared/components/findTooLong'
import { useBulkDraft } from '@/shared/hooks/forms/useBulkDraft'
import { countryName, countryOptions } from '@/shared/utils/countries'
import { RoleField } from './PersonFields'

/**
 * The starting values, whose keys are also the names that row and field accept. An empty value is
 * a real choice once its field is ticked: it clears that field in the contacts.
 */
const nothing = {
  department: '',
  roles: [] as string[],
  company: '',
  city: '',
  countryCode: '',
  notes: '',
}

interface BulkEditDialogProps {
  contacts: readonly Contact[]
  onClose: () => void
}

/** Writes the ticked fields to all selected contacts. */
export function BulkEditDialog({ contacts, onClose }: BulkEditDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const companies = useContacts().filter(isCompany)
  // Roles and country are taken out of the rest because each of them sets more than one field of a
  // contact.
  const save = ({ roles, countryCode, ...texts }: Partial<typeof nothing>) => {
    // An empty role list still counts as given, since an empty array is truthy: roles becomes []
    // and both single role fields become ''. The country is compared with undefined instead,
    // because '' is falsy and would otherwise never clear a country.
    const fields: Partial<Contact> = {
      ...texts,
      ...(roles && { roles, role: roles[0] ?? '', defaultRole: roles[0] ?? '' }),
      ...(countryCode !== undefined && { countryCode, country: countryName(countryCode, locale) }),
    }
    // Companies have neither department nor role.
    const ofPeople = ['department', 'company', 'roles', 'role', 'defaultRole']
    // With department and city ticked, a person gets both and a company just the city.
    const plain = Object.fromEntries(Object.entries(fields).filter(([field]) => !ofPeople.includes(field)))
    // The kind is decided for each contact, so a mixed selection works in one go. Fields that are
    // not part of the change keep their values through the spread.
    const changes = updateContacts(
      contacts.map(({ id }) => id),
      (contact): Contact => ({ ...contact, ...(isCompany(contact) ? plain : fields) }),
    )
    offerUndo(
      tPlural('contacts.bulk.done', contacts.length, {
        one: '{count} contact changed',
        other: '{count} contacts changed',
      }),
      changes,
    )
  }
  const { form, isEmpty, field, tickOf } = useBulkDraft(nothing, {
    check: ({ notes }) => ({ notes: findTooLong(t, notes) }),
    save,
  })
  // Kept apart because the Combobox works with null for no country, while the draft holds an empty
  // text.
  const country = field('countryCode')
  // Ties a control to its tick by the field's name, which has to be the one that the control
  // edits.
  const row = (name: keyof typeof nothing, control: ReactNode) => (
    <BulkField {...tickOf(name)}>{control}</BulkField>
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
      disabledReason={isEmpty ? t('contacts.bulk.nothing', 'Tick what should change.') : undefined}
    >
      {row(
        'department',
        <Select
          label={t('contacts.departments', 'Department')}
          {...field('department')}
          options={[
            { value: '', label: t('contacts.noDepartment', 'From the role') },
            ...CREW_DEPARTMENT_ORDER.map((key) => ({ value: key as string, label: departmentLabel(t, key) })),
          ]}
        />,
      )}
      {row(
        'roles',
        <RoleField
          roles={form.values.roles}
          department={form.values.department}
          onChange={field('roles').onChange}
        />,
      )}
      {row(
        'company',
        <SuggestField
          label={t('contacts.worksAt', 'Works at')}
          options={companies.map(({ name }) => name)}
          {...field('company')}
        />,
      )}
      {row('city', <TextField label={t('contacts.city', 'City')} {...field('city')} autoComplete="off" />)}
      {row(
        'countryCode',
        <Combobox
          label={t('contacts.country', 'Country')}
          value={country.value || null}
          options={countryOptions(locale)}
          onChange={(code) => country.onChange(code ?? '')}
        />,
      )}
      {row('notes', <TextArea label={t('contacts.notes', 'Notes')} {...field('notes')} />)}
    </FormDialog>
  )
}
