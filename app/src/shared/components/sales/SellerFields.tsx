/*
 * Asks for the name, address, tax number and bank details of the seller. All fields share the one
 * form from useIssuerForm, most of them by spreading what its field function returns. The tax
 * number is asked for only where needsTaxNumber calls for it, and its single input feeds two
 * separate values.
 */
import { useIssuer } from '@/core/companies'
import { needsTaxNumber } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { useIssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import { countryOptions } from '@/shared/utils/countries'
import { AccountNumberFields } from '../AccountNumberFields'
import { Combobox } from '../Combobox'
import { IbanField } from '../IbanField'
import { TextField } from '../TextField'

/** Asks for one's own address, once, where it is needed first. */
export function SellerFields() {
  const { t, locale } = useTranslation()
  const form = useIssuerForm()
  // What set takes is a patch of the form's values. IbanField gets it directly as onChange, so
  // that field has to report a patch and not a bare string.
  const { field, values, set } = form
  // This is decided from the issuer that useIssuer gives, not from the values being typed in this
  // form.
  const asksTaxNumber = needsTaxNumber(useIssuer())
  // An empty choice of country is ignored, so the code chosen before stays. The tax field writes
  // both of its values at each change, filling one and emptying the other: "DE1" goes to ustIdNr,
  // "20/4" to steuernummer. Otherwise an old steuernummer would hide a new ustIdNr, as it is shown
  // first.
  return (
    <>
      <TextField
        className="whole"
        label={t('invoices.seller.name', 'Your name or that of your business')}
        autoComplete="organization"
        {...field('companyName')}
      />
      <TextField
        className="whole"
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
        <Combobox
          required
          label={t('accounting.issuer.country', 'Country')}
          options={countryOptions(locale)}
          {...field('countryCode')}
          onChange={(code) => code && set({ countryCode: code })}
        />
      </div>
      {asksTaxNumber && (
        <TextField
          className="whole"
          label={t('invoices.missing.taxNumber', 'Tax number or VAT ID')}
          placeholder="20/418/07263"
          autoComplete="off"
          value={values.steuernummer || values.ustIdNr}
          // A VAT ID begins with letters, a tax number never does.
          onChange={(number) =>
            set(
              /^\s*[a-z]/i.test(number)
                ? { ustIdNr: number, steuernummer: '' }
                : { steuernummer: number, ustIdNr: '' },
            )
          }
        />
      )}
      <AccountNumberFields form={form} />
      <IbanField
        className="whole"
        placeholder={t('invoices.seller.iban', 'So that they can pay; may wait')}
        value={values.iban}
        onChange={set}
      />
      <small className="whole muted">
        {t('invoices.seller.later', 'Asked once. Later under Settings → Accounting → Business details.')}
      </small>
    </>
  )
}
