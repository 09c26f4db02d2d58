import { sumEstimated } from '@/data/insurance'
import { purchaseDatesOf } from '@/data/owned-gear'
import type { PdfDocuments } from '@/data/pdf'
import { getUserCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import type { InsuranceValuation } from './useInsuranceValuation'

/** The report for the insurer and the name of its file. What is excluded isn't in it. */
export function valuationPaper({
  entries,
  fleetValuation,
}: InsuranceValuation): [data: PdfDocuments['gearValuation'], fileName: string] {
  const rows = entries
    .filter(({ isExcluded }) => !isExcluded)
    .map(({ row, name, details, units, value, isEstimated, insuranceValue, cover }) => {
      const paid = row.kind === 'set' ? row.purchasePrice : row.item.purchase_price
      return {
        units,
        name,
        details,
        purchasePrice: paid ? paid * units : null,
        purchaseDates:
          row.kind === 'set' ? [row.set.purchase_date ?? ''].filter(Boolean) : purchaseDatesOf(row.item),
        insuranceValue,
        replacementValue: value || null,
        isEstimated,
        status: cover.status,
        policies: row.policies.map(({ provider, policy_number, expiry_date }) =>
          [provider, policy_number, formatDate(expiry_date)].filter(Boolean).join(', '),
        ),
      }
    })
  return [
    {
      currency: getUserCurrency(),
      rows,
      valuation: fleetValuation,
      totalEstimated: sumEstimated(entries.filter(({ isExcluded }) => !isExcluded)),
    },
    `Gear_Valuation_${nowIso().slice(0, 10)}`,
  ]
}
