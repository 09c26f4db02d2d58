import { electronicFormatIBAN, friendlyFormatIBAN, isValidIBAN } from 'ibantools'
import { useState } from 'react'
import { extractBic, extractIban } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { TextField, ToggleSwitch } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { Fields } from '../Fields'
import type { IssuerForm } from './useIssuerForm'

export function BankCard({ form: { field, values, set } }: { form: Draft<IssuerForm> }) {
  const { t } = useTranslation()
  const [isTyping, setIsTyping] = useState(false)
  const iban = electronicFormatIBAN(values.iban) ?? ''
  const readBankDetails = (text: string) => {
    const account = extractIban(text)
    const bank = extractBic(text)
    // Somebody pasted all that stands below their mails.
    const isMore = account !== '' && account !== electronicFormatIBAN(text)
    set(isMore ? { iban: account, ...(bank && { bic: bank }) } : { iban: text.toUpperCase() })
  }
  const isWrong = !isTyping && iban !== '' && !isValidIBAN(iban)
  return (
    <SettingsCard title={t('accounting.issuer.bank', 'Bank account')}>
      <Fields>
        <TextField
          label="IBAN"
          autoComplete="off"
          value={isTyping || isWrong ? values.iban : (friendlyFormatIBAN(iban) ?? '')}
          error={isWrong && t('accounting.issuer.wrongIban', 'This IBAN has a typo. Check it once more.')}
          onFocus={() => setIsTyping(true)}
          onBlur={() => setIsTyping(false)}
          onChange={readBankDetails}
        />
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
                {t('accounting.issuer.giroCodeText', 'Banking apps read amount and reference from it.')}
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
