import { computeContractTotals, paidDays } from '@/data/contracts'
import type { ContractFormData } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'

/** What the contract comes to, before the fields that decide it. */
export function ContractSums({ formData }: { formData: ContractFormData }) {
  const { t, locale } = useTranslation()
  const { totalGage, equipmentTotal, grandTotal } = computeContractTotals(formData)
  const euros = (amount: number) => formatCurrency(amount, 'EUR', { locale })
  return (
    <Slate className="ui-card contract-sums">
      <SlateCell caption={t('contracts.days', 'Days')}>{paidDays(formData)}</SlateCell>
      <SlateCell caption={t('contracts.fee', 'Fee')}>{euros(totalGage)}</SlateCell>
      {equipmentTotal > 0 && (
        <SlateCell caption={t('contracts.equipment', 'Own equipment')}>{euros(equipmentTotal)}</SlateCell>
      )}
      <SlateCell caption={t('contracts.total', 'Net total')}>{euros(grandTotal)}</SlateCell>
    </Slate>
  )
}
