import { useState } from 'react'
import { addBankAccount, editBankAccount, findSameIban } from '@/core/banking'
import { useIssuer } from '@/core/companies'
import { isValidIban } from '@/data/banking'
import type { BankAccount } from '@/data/records/bankAccounts'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'
import { nowIso } from '@/shared/utils/plain'

interface AccountDialogProps {
  /** The account to edit; without one the dialog adds a new one. */
  account?: BankAccount | undefined
  onClose: () => void
}

export function AccountDialog({ account, onClose }: AccountDialogProps) {
  const { t } = useTranslation()
  const today = useToday()
  const [isSure, setIsSure] = useState(false)
  const issuer = useIssuer()
  const { displayName = '', openingBalance = 0, openingBalanceDate = today } = account ?? {}
  const { currency = 'EUR' } = account ?? issuer
  const form = useDraft(
    {
      id: account?.id ?? 'new',
      displayName,
      currency,
      openingBalanceDate,
      iban: account?.iban ?? '',
      bic: account?.bic ?? '',
      notes: account?.notes ?? '',
      openingBalance: openingBalance as number | null,
    },
    {
      name: 'bankAccount',
      check: (values) => ({
        displayName: !values.displayName.trim() && t('banking.account.needsName', 'Write a name.'),
        iban:
          values.iban.trim() !== '' &&
          !isValidIban(values.iban) &&
          t('accounting.issuer.wrongIban', 'This IBAN has a typo. Check it once more.'),
        currency:
          !/^[A-Za-z]{3}$/.test(values.currency.trim()) &&
          t('banking.account.needsCurrency', 'Three letters, such as EUR.'),
      }),
      save: (_, values) => {
        const twin = findSameIban(values.iban, account?.id)
        if (twin && !isSure && !account?.accountDuplicateWarningAcknowledgedAt) {
          setIsSure(true)
          return false
        }
        const isNewBalance =
          values.openingBalance !== openingBalance || values.openingBalanceDate !== openingBalanceDate
        const fields = {
          displayName: values.displayName.trim(),
          iban: values.iban,
          bic: values.bic.trim() || null,
          currency: values.currency.trim().toUpperCase(),
          notes: values.notes.trim() || null,
          openingBalance: values.openingBalance ?? 0,
          openingBalanceDate: values.openingBalanceDate,
          ...(isNewBalance && { balanceKnownOn: values.openingBalanceDate }),
          ...(twin && { accountDuplicateWarningAcknowledgedAt: nowIso() }),
        }
        if (account) editBankAccount(account.id, fields)
        else addBankAccount(fields)
      },
    },
  )
  const { field } = form
  return (
    <FormDialog
      form={{ ...form, hasFailed: false }}
      title={
        account
          ? t('banking.account.edit', 'Edit bank account')
          : t('banking.account.add', 'Add bank account')
      }
      action={isSure ? t('banking.account.anyway', 'Save anyway') : undefined}
      onClose={onClose}
    >
      {isSure && (
        <Notice tone="warning">
          {t('banking.account.twin', 'Another account has this IBAN. Save it again if both are right.')}
        </Notice>
      )}
      <FieldGrid>
        <TextField
          className="whole"
          label={t('banking.account.name', 'Name')}
          autoFocus={!account}
          {...field('displayName')}
        />
        <TextField className="whole" label="IBAN" autoComplete="off" {...field('iban')} />
        <TextField label="BIC" autoComplete="off" {...field('bic')} />
        <TextField label={t('banking.columns.currency', 'Currency')} {...field('currency')} />
        <AmountField label={t('banking.account.opening', 'Opening balance')} {...field('openingBalance')} />
        <DayField label={t('banking.account.openingDate', 'On')} {...field('openingBalanceDate')} />
        <TextArea className="whole" label={t('banking.account.notes', 'Notes')} {...field('notes')} />
      </FieldGrid>
    </FormDialog>
  )
}
