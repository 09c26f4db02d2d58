import { useState } from 'react'
import { type Translate, useTranslation } from '@/i18n'
import { Notice, ServerDialog, TextArea, TextField } from '@/shared/components'
import { useAuthContext, usePreferences } from '@/shared/contexts/appContexts'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { reportError } from '@/shared/services/logger'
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

export function ProfileEditor({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const { user, userProfile, actions } = useAuthContext().auth
  const { preferences } = usePreferences()
  const [fields, setFields] = useState(() => {
    const known: Partial<Record<FieldName, unknown>> = {
      ...userProfile,
      displayName: userProfile?.displayName ?? user?.displayName,
      licenses: preferences.licenses,
    }
    const textOf = (name: FieldName) => {
      const value = known[name]
      return Array.isArray(value) ? value.join(', ') : String(value ?? '')
    }
    return Object.fromEntries(fieldNames.map((name) => [name, textOf(name)])) as Record<FieldName, string>
  })
  const [isSaving, setIsSaving] = useState(false)
  const [error, setError] = useState<string | null>(null)

  const save = async () => {
    setIsSaving(true)
    setError(null)
    try {
      const { certifications, licenses, ...texts } = fields
      await actions.updateProfile({
        ...texts,
        certifications: toList(certifications),
        licenses: toList(licenses),
      })
      onClose()
    } catch (failure) {
      reportError({ message: 'Save error', error: failure, source: 'ProfileEditor.handleSaveProfile' })
      setError(t('settings.user.saveError', 'Failed to save profile. Please try again.'))
    } finally {
      setIsSaving(false)
    }
  }

  return (
    <ServerDialog
      title={t('account.profile.edit', 'Edit profile')}
      action={t('account.save', 'Save')}
      isBusy={isSaving}
      isChanged={useIsChanged(fields)}
      onClose={onClose}
      onSubmit={save}
    >
      {error && <Notice tone="error">{error}</Notice>}
      <div className="profile-fields">
        {fieldNames.map((name) => {
          const shared = {
            label: labels[name](t),
            value: fields[name],
            onChange: (value: string) => setFields((before) => ({ ...before, [name]: value })),
          }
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
    </ServerDialog>
  )
}
