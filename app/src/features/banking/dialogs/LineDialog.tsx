import { addLine } from '@/core/banking'
import { isValidIban, normalizeIban } from '@/data/banking'
import type { BankAccount } from '@/data/records/bankAccounts'
import { useTranslation } from '@/i18n'
import { FormDialog, Segmented, Select, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'
import { currencyUnit } from '@/shared/utils/readAmount'

interface LineDialogProps {
  accounts: readonly BankAccount[]
  name?: string
  onCreated: (id: string) => void
  onClose: () => void
}

/** A payment that no file brings. */
export function LineDialog({ accounts, name = '', onCreated, onClose }: LineDialogProps) {
  const { t } = useTranslation()
  const today = useToday()
  const currencyOf = (accountId: string) => accounts.find(({ id }) => id === accountId)?.currency || 'EUR'
  const form = useDraft(
    {
      accountId: accounts[0]?.id ?? '',
      direction: 'out' as 'in' | 'out',
      amount: null as number | null,
      bookingDate: today,
      counterparty: name,
      counterpartyIban: '',
      purposeText: '',
    },
    {
      name: 'bankLine',
      check: ({ amount, bookingDate, counterpartyIban }) => ({
        amount: !(amount && amount > 0) && t('banking.form.needsAmount', 'Write the amount.'),
        bookingDate: !bookingDate && t('banking.form.needsDate', 'Choose the day.'),
        counterpartyIban:
          counterpartyIban.trim() !== '' &&
          !isValidIban(counterpartyIban) &&
          t('accounting.issuer.wrongIban', 'This IBAN has a typo. Check it once more.'),
      }),
      save: async (_, { direction, amount, accountId, bookingDate, ...texts }) => {
        const line = await addLine({
          accountId,
          bookingDate,
          amount: (direction === 'in' ? 1 : -1) * (amount ?? 0),
          currency: currencyOf(accountId),
          counterparty: texts.counterparty.trim() || null,
          counterpartyIban: normalizeIban(texts.counterpartyIban) || null,
          purposeText: texts.purposeText.trim() || null,
        })
        onCreated(line.id)
      },
    },
  )
  const { field, values, set } = form
  const currency = currencyOf(values.accountId)
  return (
    <FormDialog
      form={form}
      title={t('banking.form.title', 'Add payment')}
      action={t('banking.form.add', 'Add')}
      onClose={onClose}
    >
      <Segmented
        label={t('banking.form.direction', 'Direction')}
        value={values.direction}
        onChange={(direction) => set({ direction })}
        segments={[
          { value: 'out', label: t('banking.form.out', 'Money out') },
          { value: 'in', label: t('banking.form.in', 'Money in') },
        ]}
      />
      <FieldGrid>
        <AmountField
          label={t('banking.columns.amount', 'Amount')}
          suffix={currencyUnit(currency)}
          autoFocus
          {...field('amount')}
        />
        <DayField label={t('banking.columns.date', 'Booking date')} {...field('bookingDate')} />
        <TextField className="whole" label={t('banking.field.name', 'Name')} {...field('counterparty')} />
        <TextArea className="whole" label={t('banking.field.purpose', 'Purpose')} {...field('purposeText')} />
        <TextField label="IBAN" {...field('counterpartyIban')} />
        <Select
          label={t('banking.import.account', 'Account')}
          options={accounts.map(({ id, displayName }) => ({ value: id, label: displayName }))}
          {...field('accountId')}
        />
      </FieldGrid>
    </FormDialog>
  )
}
