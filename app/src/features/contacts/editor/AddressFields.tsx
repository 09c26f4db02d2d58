/*
 * Draws the address part of a contact form from a draft that its parent owns. It holds no state:
 * each edit goes up through onChange as an object with just the changed field, and the new value
 * comes back with the next draft. A draft whose address was read out of one line also gets a hint
 * to check the parts.
 */
import { useTranslation } from '@/i18n'
import { Combobox, TextField } from '@/shared/components'
import { countryOptions } from '@/shared/utils/countries'
import type { ContactDraft } from './contactDraft'

interface DraftFieldsProps {
  draft: ContactDraft
  /**
   * Gets just the fields that changed, for example { zip: '20095' }, so the receiver has to merge
   * them into its draft.
   */
  onChange: (fields: Partial<ContactDraft>) => void
}

/**
 * The draft stores a missing country as an empty text while the Combobox takes null, so the value
 * is translated on the way in and back again on the way out.
 */
export function AddressFields({ draft, onChange }: DraftFieldsProps) {
  const { t, locale } = useTranslation()
  const plain = { autoComplete: 'off' }
  return (
    <fieldset className="wide address">
      <legend className="sr-only">{t('contacts.address', 'Address')}</legend>
      {draft.isAddressRead && (
        <p className="muted hint">
          {t('contacts.addressRead', 'The address was written in one line. Check how it was taken apart.')}
        </p>
      )}
      <TextField
        className="street"
        label={t('contacts.street', 'Street')}
        value={draft.street}
        onChange={(street) => onChange({ street })}
        {...plain}
      />
      <TextField
        label={t('contacts.houseNumber', 'Number')}
        value={draft.houseNumber}
        onChange={(houseNumber) => onChange({ houseNumber })}
        {...plain}
      />
      <TextField
        label={t('contacts.zip', 'Postal code')}
        value={draft.zip}
        onChange={(zip) => onChange({ zip })}
        {...plain}
      />
      <TextField
        className="city"
        label={t('contacts.city', 'City')}
        value={draft.city}
        onChange={(city) => onChange({ city })}
        {...plain}
      />
      <TextField
        className="state"
        label={t('contacts.state', 'State or region')}
        value={draft.state}
        onChange={(state) => onChange({ state })}
        {...plain}
      />
      <Combobox
        className="country"
        label={t('contacts.country', 'Country')}
        value={draft.countryCode || null}
        options={countryOptions(locale)}
        onChange={(countryCode) => onChange({ countryCode: countryCode ?? '' })}
      />
    </fieldset>
  )
}
