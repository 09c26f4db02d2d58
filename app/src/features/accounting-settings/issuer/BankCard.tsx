/*
 * Edits the bank details that papers carry, and whether invoices show a GiroCode. It has no state
 * of its own: values come from the draft that the caller passes in, and changes go back into it.
 * Keeping them is up to that draft, so there is no save button here.
 */
import { useTranslation } from '@/i18n'
import { TextField, ToggleSwitch } from '@/shared/components'
import { AccountNumberFields } from '@/shared/components/AccountNumberFields'
import { IbanField } from '@/shared/components/IbanField'
import { SettingsCard } from '@/shared/components/SettingsCard'
import type { IssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { Fields } from '../Fields'

/**
 * The account holder shows the name of the business as a placeholder. That is a hint on screen and
 * not a value: left empty, the field stays empty in the draft.
 */
export function BankCard({ form }: { form: Draft<IssuerForm> }) {
  const { t } = useTranslation()
  // Most text fields take value and handler from field. The IBAN and the switch use set, which
  // takes just the fields that change, so the rest of the draft stays as it is.
  const { field, values, set } = form
  return (
    <SettingsCard title={t('accounting.issuer.bank', 'Bank account')}>
      <Fields>
        <AccountNumberFields form={form} />
        <IbanField value={values.iban} onChange={set} />
        <TextField label="BIC" autoComplete="off" {...field('bic')} />
        <TextField
          label={t('accounting.issuer.bankName', 'Bank')}
          autoComplete="off"
          {...field('bankName')}
        />
        <TextField
          label={t('accounting.issuer.accountHolder', 'Account holder')}
          placeholder={values.companyName}
          autoComplete="off"
          {...field('accountHolder')}
        />
      </Fields>
      <div className="settings-row">
        <ToggleSwitch
          label={
            <>
              {t('accounting.issuer.giroCode', 'GiroCode on invoices')}
              <small className="muted">
                {t(
                  'accounting.issuer.giroCodeText',
                  'On invoices in euros. Banking apps read amount and reference from it.',
                )}
              </small>
            </>
          }
          checked={values.showEpcQrOnInvoices}
          onChange={() => set({ showEpcQrOnInvoices: !values.showEpcQrOnInvoices })}
        />
      </div>
    </SettingsCard>
  )
}
