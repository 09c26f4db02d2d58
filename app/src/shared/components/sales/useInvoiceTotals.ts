import { computeTotals, type Priced, type Totals } from '@common/sales/totals'
import { useMemo } from 'react'

/** The figures of a paper with prices, computed anew only when something that counts has changed. */
export function useInvoiceTotals(record: Priced | null | undefined): Totals | null {
  const { lineItems, globalDiscount, taxTreatment, status, subtotal } = record ?? {}
  const isThere = !!record
  return useMemo(
    () =>
      isThere
        ? computeTotals({
            lineItems: Array.isArray(lineItems) ? lineItems : [],
            globalDiscount,
            taxTreatment: taxTreatment || 'standard',
            status,
            subtotal,
          })
        : null,
    [isThere, lineItems, globalDiscount, taxTreatment, status, subtotal],
  )
}
