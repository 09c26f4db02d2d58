/*
 * Draws the two inputs for an account number and its bank code, bound to the issuer's draft
 * through `field`, and nothing at all for a country for which `bankCodeNameOf` gives no name.
 */
import { bankCodeNameOf } from '@/data/companies'
import { useTranslation } from '@/i18n'
import type { IssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { TextField } from './TextField'

/** The account of a business in countries where people pay without an IBAN. */
export function AccountNumberFields({ form: { field, values } }: { form: Draft<IssuerForm> }) {
  const { t } = useTranslation()
  const bankCode = bankCodeNameOf(values.countryCode)
  // The name is also the label of the second input, so without one neither is drawn; what the
  // draft already holds is left as it is.
  if (!bankCode) return null
  return (
    <>
      <TextField
        label={t('invoice.pdf.accountNumber', 'Account number')}
        autoComplete="off"
        {...field('accountNumber')}
      />
      <TextField label={bankCode} autoComplete="off" {...field('bankCode')} />
    </>
  )
}
