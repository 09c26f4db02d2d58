import { computeContractTotals, contractCurrency, paidDays } from '@/data/contracts'
import type { ContractFormData } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'

/** What the contract comes to, before the fields that decide it. */
export function ContractSums({ formData }: { formData: ContractFormData }) {
  const { t, locale } = useTranslation()
  const { equipmentTotal, grandTotal } = computeContractTotals(formData)
  const { compensationType, lumpSumKind, lumpSumTotal = 0, dayRate = 0 } = formData.compensation
  const price = (amount: number) => formatCurrency(amount, contractCurrency(formData), { locale })
  return (
    <Slate className="ui-card contract-sums">
      <SlateCell caption={t('contracts.total', 'Net total')}>{price(grandTotal)}</SlateCell>
      {formData.order ? (
        <SlateCell caption={t('contracts.withTax', 'With VAT')}>{price(formData.order.total)}</SlateCell>
      ) : (
        <SlateCell caption={t('contracts.days', 'Days')}>{paidDays(formData)}</SlateCell>
      )}
      {formData.order ? null : compensationType !== 'lumpSum' ? (
        <SlateCell caption={t('contracts.dayRate', 'Day rate')}>{price(dayRate)}</SlateCell>
      ) : (
        lumpSumKind === 'daily' && (
          <SlateCell caption={t('contracts.lumpSumDaily', 'Lump sum per day')}>
            {price(lumpSumTotal)}
          </SlateCell>
        )
      )}
      {equipmentTotal > 0 && (
        <SlateCell caption={t('contracts.equipment', 'Own equipment')}>{price(equipmentTotal)}</SlateCell>
      )}
    </Slate>
  )
}
