import { type Translate, useTranslation } from '@/i18n'
import { FormDialog, TextArea, TextField } from '@/shared/components'
import { useAuthContext, usePreferences } from '@/shared/contexts/appContexts'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import './ProfileEditor.css'

const fieldNames = [
  'displayName',
  'role',
  'phoneNumber',
  'company',
  'street',
  'houseNumber',
  'postalCode',
  'city',
  'state',
  'countryCode',
  'certifications',
  'licenses',
  'notes',
] as const
type FieldName = (typeof fieldNames)[number]

const labels: Record<FieldName, (t: Translate) => string> = {
  displayName: (t) => t('account.profile.name', 'Name'),
  role: (t) => t('account.profile.role', 'Role'),
  phoneNumber: (t) => t('account.profile.phone', 'Phone'),
  company: (t) => t('account.profile.company', 'Company'),
  street: (t) => t('account.profile.street', 'Street'),
  houseNumber: (t) => t('account.profile.houseNumber', 'House number'),
  postalCode: (t) => t('account.profile.postalCode', 'Postal code'),
  city: (t) => t('account.profile.city', 'City'),
  state: (t) => t('account.profile.state', 'State'),
  countryCode: (t) => t('account.profile.country', 'Country'),
  certifications: (t) => t('account.profile.certifications', 'Certifications'),
  licenses: (t) => t('account.profile.licenses', 'Licenses'),
  notes: (t) => t('account.profile.notes', 'Notes'),
}

const completions: Partial<Record<FieldName, string>> = {
  displayName: 'name',
  phoneNumber: 'tel',
  company: 'organization',
  postalCode: 'postal-code',
  city: 'address-level2',
  state: 'address-level1',
  countryCode: 'country',
}

/** Lists are one line here, with commas between their entries. */
const toList = (text: string) =>
  text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean)

const fieldsOf = ({ certifications, licenses, ...texts }: Record<FieldName, string>) => ({
  ...texts,
  certifications: toList(certifications),
  licenses: toList(licenses),
})

export function ProfileEditor({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const { user, userProfile, actions } = useAuthContext().auth
  const { preferences } = usePreferences()
  const known: Partial<Record<FieldName, unknown>> = {
    ...userProfile,
    displayName: userProfile?.displayName ?? user?.displayName,
    licenses: preferences.licenses,
  }
  const textOf = (name: FieldName) => {
    const value = known[name]
    return Array.isArray(value) ? value.join(', ') : String(value ?? '')
  }
  const form = useDraft(
    Object.fromEntries(fieldNames.map((name) => [name, textOf(name)])) as Record<FieldName, string>,
    // Another person may sign in within the same tab.
    { name: `profile:${user?.uid}`, fieldsOf, save: actions.updateProfile },
  )
  return (
    <FormDialog
      form={form}
      data-tour="profile-dialog"
      width={480}
      title={t('account.profile.edit', 'Edit profile')}
      action={t('account.save', 'Save')}
      disabledReason={useOfflineReason()}
      onClose={onClose}
    >
      <div className="profile-fields">
        {fieldNames.map((name) => {
          const shared = { label: labels[name](t), ...form.field(name) }
          if (name === 'notes') return <TextArea key={name} className="wide" {...shared} />
          const isList = name === 'certifications' || name === 'licenses'
          return (
            <TextField
              key={name}
              autoComplete={completions[name] ?? 'off'}
              hint={isList && t('account.profile.listHint', 'With commas between them')}
              {...shared}
            />
          )
        })}
      </div>
    </FormDialog>
  )
}
