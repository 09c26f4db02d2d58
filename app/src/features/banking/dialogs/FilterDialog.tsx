import { type BankDateRange, type BankFilter, bankDateRangePreset, bankSources } from '@/data/banking'
import type { BankAccount } from '@/data/records/bankAccounts'
import { useTranslation } from '@/i18n'
import { Segmented, Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { ListFilterDialog } from '@/shared/components/ListFilterDialog'
import { isEqual } from '@/shared/utils/difference'

interface FilterDialogProps {
  filter: BankFilter
  accounts: readonly BankAccount[]
  count: number
  /** How many payments each choice would show. */
  counts: { old: number; income: number }
  onChange: (changes: Partial<BankFilter>) => void
  onClear: () => void
  onClose: () => void
}

const ranges: readonly BankDateRange[] = ['thisMonth', 'lastMonth', 'thisYear']

const quickFilters = ['unmatchedOlderThan7d', 'thisMonthIncome'] as const
type QuickFilter = (typeof quickFilters)[number]

/** Whether the choice is one of this dialog: the list itself offers the others. */
export const isQuickFilter = (quick: string): quick is QuickFilter =>
  quickFilters.some((each) => each === quick)

/** All by which payments can be narrowed down. It applies at once. */
export function FilterDialog({
  filter,
  accounts,
  count,
  counts,
  onChange,
  onClear,
  onClose,
}: FilterDialogProps) {
  const { t } = useTranslation()
  const any = { value: '', label: t('invoices.filter.any', 'All') }
  const { fromDate, toDate } = filter
  const range = ranges.find((name) => isEqual(bankDateRangePreset(name), { fromDate, toDate })) ?? ''
  const sources = {
    manual: t('banking.source.manual', 'By hand'),
    csv: 'CSV',
    camt053: 'camt.053',
    sync: t('banking.source.sync', 'Connected bank'),
  }
  const numberOf = (text: string) => (text === '' ? null : Number(text))
  return (
    <ListFilterDialog count={count} onClear={onClear} onClose={onClose}>
      <Segmented
        label={t('banking.filter.range', 'Period')}
        value={range}
        onChange={(name) => onChange(bankDateRangePreset(name) ?? { fromDate: '', toDate: '' })}
        segments={[
          any,
          { value: 'thisMonth', label: t('banking.filter.thisMonth', 'This month') },
          { value: 'lastMonth', label: t('banking.filter.lastMonth', 'Last month') },
          { value: 'thisYear', label: t('banking.filter.thisYear', 'This year') },
        ]}
      />
      <FieldGrid>
        <DayField
          label={t('invoices.filter.from', 'From')}
          value={fromDate}
          onChange={(day) => onChange({ fromDate: day })}
        />
        <DayField
          label={t('invoices.filter.to', 'To')}
          value={toDate}
          onChange={(day) => onChange({ toDate: day })}
        />
        <AmountField
          label={t('banking.filter.least', 'Amount from')}
          value={numberOf(filter.amountMin)}
          onChange={(amount) => onChange({ amountMin: amount === null ? '' : String(amount) })}
        />
        <AmountField
          label={t('banking.filter.most', 'Amount to')}
          value={numberOf(filter.amountMax)}
          onChange={(amount) => onChange({ amountMax: amount === null ? '' : String(amount) })}
        />
        <Select
          label={t('banking.import.account', 'Account')}
          value={filter.accountId}
          options={[any, ...accounts.map(({ id, displayName }) => ({ value: id, label: displayName }))]}
          onChange={(accountId) => onChange({ accountId })}
        />
        <Select
          label={t('banking.filter.quick', 'Only')}
          value={isQuickFilter(filter.quick) ? filter.quick : ''}
          options={[
            any,
            {
              value: 'unmatchedOlderThan7d',
              label: t('banking.part.old', 'Older than 7 days'),
              detail: counts.old,
            },
            {
              value: 'thisMonthIncome',
              label: t('banking.part.income', 'Income this month'),
              detail: counts.income,
            },
          ]}
          onChange={(quick) => onChange(isQuickFilter(quick) ? { quick, status: '' } : { quick: '' })}
        />
        <Select
          label={t('banking.filter.source', 'Source')}
          value={filter.source}
          options={[any, ...bankSources.map((source) => ({ value: source, label: sources[source] }))]}
          onChange={(source) => onChange({ source })}
        />
      </FieldGrid>
    </ListFilterDialog>
  )
}
