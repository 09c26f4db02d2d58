import { allNamesOfRole, departmentOfPerson, rolesToOffer, roleToDepartment } from '@/data/collab'
import { dietaryLabel } from '@/data/dietary'
import { useTranslation } from '@/i18n'
import { Select, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { getCurrencySign } from '@/shared/utils/currency'
import { allergyPresets, dietPresets } from '@/shared/utils/dietaryProfile'
import type { ContactDraft } from './contactDraft'
import { ListField } from './ListField'

interface RoleFieldProps {
  roles: readonly string[]
  department: string
  onChange: (roles: string[]) => void
}

/** What somebody works as; the usual roles of their department are at hand. */
export function RoleField({ roles, department, onChange }: RoleFieldProps) {
  const { t, locale } = useTranslation()
  const own = roleToDepartment(department) ?? departmentOfPerson({ roles })
  const offered = own
    ? [...new Set([...rolesToOffer(locale, own), ...rolesToOffer(locale)])]
    : rolesToOffer(locale)
  return (
    <ListField
      label={t('contacts.roles', 'Roles')}
      hint={roles.length > 1 ? t('contacts.rolesHint', 'Lists show the first one.') : undefined}
      placeholder={t('contacts.rolesExample', '1st AC')}
      values={roles}
      onChange={onChange}
      presets={offered.map((role) => ({ value: role, label: role, otherNames: allNamesOfRole(role) }))}
      shownPresets={
        own ? Math.min(5, rolesToOffer(locale, own).filter((role) => !roles.includes(role)).length) : 0
      }
    />
  )
}

interface DraftFieldsProps {
  draft: ContactDraft
  onChange: (fields: Partial<ContactDraft>) => void
}

/** What only people have: a rate, what they eat, what they may do. */
export function PersonFields({ draft, onChange }: DraftFieldsProps) {
  const { t, locale } = useTranslation()
  const { rate } = draft
  const presetsOf = (presets: object, kind: 'diet' | 'allergy') =>
    Object.keys(presets).map((key) => ({ value: key, label: dietaryLabel(key, kind, t) }))
  return (
    <>
      <AmountField
        label={t('contacts.rate.title', 'Rate')}
        hint={draft.rateText || undefined}
        suffix={rate.currency ?? getCurrencySign(locale)}
        value={rate.amount}
        onChange={(amount) => onChange({ rate: { ...rate, amount } })}
      />
      <Select
        label={t('contacts.rate.period', 'For')}
        value={rate.period}
        onChange={(period) => onChange({ rate: { ...rate, period } })}
        options={[
          { value: 'hour', label: t('contacts.rate.perHour', 'An hour') },
          { value: 'day', label: t('contacts.rate.perDay', 'A day') },
          { value: 'week', label: t('contacts.rate.perWeek', 'A week') },
        ]}
      />
      <div className="wide">
        <ListField
          label={t('contacts.diets', 'Diets')}
          values={draft.diets}
          onChange={(diets) => onChange({ diets })}
          presets={presetsOf(dietPresets, 'diet')}
          shownPresets={4}
        />
      </div>
      <div className="wide">
        <ListField
          label={t('contacts.allergies', 'Allergies and intolerances')}
          values={draft.allergies}
          onChange={(allergies) => onChange({ allergies })}
          presets={presetsOf(allergyPresets, 'allergy')}
          shownPresets={5}
        />
      </div>
      <TextField
        className="wide"
        label={t('contacts.foodNotes', 'For catering')}
        value={draft.foodNotes}
        onChange={(foodNotes) => onChange({ foodNotes })}
        autoComplete="off"
      />
      <div className="wide">
        <ListField
          label={t('contacts.certifications', 'Certifications')}
          values={draft.certifications}
          onChange={(certifications) => onChange({ certifications })}
          presets={[
            t('contacts.certification.firstAid', 'First aid'),
            t('contacts.certification.electrical', 'Electrical safety'),
            t('contacts.certification.platform', 'Aerial platform'),
            t('contacts.certification.drone', 'Drone license'),
            t('contacts.certification.driving', 'Driving license C1'),
          ].map((name) => ({ value: name, label: name }))}
        />
      </div>
    </>
  )
}
