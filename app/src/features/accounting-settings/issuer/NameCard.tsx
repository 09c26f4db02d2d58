/*
 * Edits name, address and contact of the business in the shared draft, and its register entry
 * where the legal form calls for one. The fields take value and handler from field by their key;
 * the country is the one that puts its own handler in place. Choosing a legal form changes the
 * draft, and the next render shows or hides the three register fields accordingly.
 */
import { useTranslation } from '@/i18n'
import { Combobox, Select, TextField } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import type { IssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { countryOptions } from '@/shared/utils/countries'
import { Fields } from '../Fields'

/** Legal forms that stand in a register, which papers have to name. */
const registered = ['ek', 'ohg', 'kg', 'ug', 'gmbh', 'ag', 'ev']

/**
 * The handler of the country stands after the spread of field, and in JSX the later prop wins; the
 * other way round it would have no effect. It ignores an empty code, so a business always keeps a
 * country: if "DE" is set and the box is cleared, the draft still holds "DE".
 */
export function NameCard({ form }: { form: Draft<IssuerForm> }) {
  const { t, locale } = useTranslation()
  // The legal form is read from values to decide about the register fields. Hiding them doesn't
  // clear them here: after a change from "gmbh" to "gbr" and back, the court and the number are
  // still in the draft.
  const { field, values } = form
  // The values are codes that the draft keeps, and the list of registered forms has to spell them
  // the same way, or the register fields would not appear. Two are not in that list: the empty
  // value for freelancers and sole traders, and "gbr". Only the first label is translated, as the
  // others are the German short forms themselves.
  const legalForms = [
    { value: '', label: t('accounting.legalForm.freelance', 'Freelancer or sole trader') },
    { value: 'gbr', label: 'GbR' },
    { value: 'ek', label: 'e. K.' },
    { value: 'ohg', label: 'OHG' },
    { value: 'kg', label: 'KG' },
    { value: 'ug', label: 'UG' },
    { value: 'gmbh', label: 'GmbH' },
    { value: 'ag', label: 'AG' },
    { value: 'ev', label: 'e. V.' },
  ]
  // The autoComplete values are standard HTML names, by which browsers fill in a stored address.
  // Changing one to a free word would stop that for its field.
  return (
    <SettingsCard title={t('accounting.issuer.nameAndAddress', 'Name and address')}>
      <Fields>
        <TextField
          label={t('accounting.issuer.companyName', 'Name of the business')}
          autoComplete="organization"
          {...field('companyName')}
        />
        <Select
          label={t('accounting.legalForm.label', 'Legal form')}
          options={legalForms}
          {...field('legalForm')}
        />
        <TextField
          label={t('accounting.issuer.street', 'Street and number')}
          autoComplete="street-address"
          {...field('street')}
        />
        <div className="place">
          <TextField
            label={t('accounting.issuer.postalCode', 'Postal code')}
            autoComplete="postal-code"
            {...field('postalCode')}
          />
          <TextField
            label={t('accounting.issuer.city', 'City')}
            autoComplete="address-level2"
            {...field('city')}
          />
        </div>
        <Combobox
          required
          label={t('accounting.issuer.country', 'Country')}
          options={countryOptions(locale)}
          {...field('countryCode')}
          onChange={(code) => code && form.set({ countryCode: code })}
        />
        <TextField
          label={t('accounting.issuer.contactPerson', 'Contact person')}
          autoComplete="name"
          {...field('contactPerson')}
        />
        <TextField
          label={t('accounting.issuer.email', 'Email')}
          type="email"
          autoComplete="email"
          {...field('email')}
        />
        <TextField
          label={t('accounting.issuer.phone', 'Phone')}
          type="tel"
          autoComplete="tel"
          {...field('phone')}
        />
        <TextField
          label={t('accounting.issuer.privacyUrl', 'Address of your privacy policy')}
          type="url"
          {...field('privacyUrl')}
        />
        {registered.includes(values.legalForm) && (
          <>
            <TextField
              label={t('accounting.issuer.registerCourt', 'Register court')}
              placeholder="Amtsgericht Hamburg"
              {...field('registerCourt')}
            />
            <TextField
              label={t('accounting.issuer.registerNumber', 'Register number')}
              placeholder="HRB 12345"
              {...field('registerNumber')}
            />
            <TextField
              className="wide"
              label={t('accounting.issuer.managers', 'Managing directors')}
              {...field('managers')}
            />
          </>
        )}
      </Fields>
    </SettingsCard>
  )
}
