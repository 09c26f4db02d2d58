import { contractCurrency } from '@/data/contracts'
import type { Contract, ContractCompensation } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { currencyUnit } from '@/shared/utils/readAmount'
import { WorkingTimeFields } from './WorkingTimeFields'

interface PayFieldsProps {
  contract: Contract
  onChange: (fields: Partial<ContractCompensation>) => void
}

/** What the work is paid by, and how much. */
export function PayFields({ contract, onChange }: PayFieldsProps) {
  const { t } = useTranslation()
  const { compensation } = contract.formData
  const isLumpSum = compensation.compensationType === 'lumpSum'
  return (
    <>
      <Select
        label={t('contracts.payType', 'Paid by')}
        value={isLumpSum ? (compensation.lumpSumKind ?? 'project') : 'day'}
        onChange={(kind) =>
          onChange(
            kind === 'day'
              ? { compensationType: 'dayRate' }
              : { compensationType: 'lumpSum', lumpSumKind: kind as 'project' | 'daily' },
          )
        }
        options={[
          { value: 'day', label: t('contracts.dayRate', 'Day rate') },
          { value: 'project', label: t('contracts.lumpSum', 'Lump sum') },
          { value: 'daily', label: t('contracts.lumpSumDaily', 'Lump sum per day') },
        ]}
      />
      <AmountField
        label={isLumpSum ? t('contracts.lumpSum', 'Lump sum') : t('contracts.dayRate', 'Day rate')}
        suffix={currencyUnit(contractCurrency(contract.formData))}
        value={(isLumpSum ? compensation.lumpSumTotal : compensation.dayRate) ?? null}
        onChange={(amount) => onChange({ [isLumpSum ? 'lumpSumTotal' : 'dayRate']: amount ?? 0 })}
      />
      {!isLumpSum && <WorkingTimeFields contract={contract} onChange={onChange} />}
    </>
  )
}
