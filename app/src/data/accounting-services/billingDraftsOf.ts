import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { computeTotals, lineNet, type PricedLine } from '@common/sales/totals'
import { dayNumber } from '@common/wallTime'
import type { BillingDraft } from '@/data/records/billingDrafts'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { priceDecimals } from '@/shared/utils/readAmount'

interface PricedWork {
  projectId: string
  projectName?: string | undefined
  companyId?: string | undefined
  customerSnapshot?: CustomerSnapshot | undefined
  taxTreatment: string
  lineItems: readonly (PricedLine & {
    id: string
    description?: string
    unit?: string
    sourceRef?: { kind: string } | null
  })[]
  start?: string | null | undefined
  end?: string | null | undefined
}

/** A long description is a name and what follows it. */
function named(text: string) {
  const [name = '', ...rest] = text.trim().split('\n')
  return { name, description: rest.join('\n').trim() }
}

/** Other programs write the days behind each line, as those of a rental: nobody rents a person. */
function periodOf({ start, end, lineItems }: PricedWork): BillingDraft['rentalPeriod'] {
  if (!start) return null
  const endDate = end || start
  const hasWork = lineItems.some(({ sourceRef }) => sourceRef?.kind === 'timesheet')
  return {
    startDate: start,
    endDate,
    ...(!hasWork && { days: dayNumber(endDate) - dayNumber(start) + 1 }),
  }
}

/** Other programs know one tax rate for a draft: with two there are two drafts. */
export function billingDraftsOf(work: PricedWork): Omit<BillingDraft, 'id'>[] {
  const { projectId, projectName = '', companyId, customerSnapshot = {}, taxTreatment, lineItems } = work
  const { name = '', email, street, postalCode: zip, city, countryCode: country } = customerSnapshot
  const isTaxed = taxTreatment === 'standard'
  const rates = groupBy(lineItems, ({ taxRate = 0 }) => (isTaxed ? taxRate : 0))
  return [...rates].map(([taxRate, lines]) => {
    const { subtotal, taxAmount } = computeTotals({ lineItems: lines, taxTreatment })
    return {
      ...(companyId && { companyId }),
      projectId,
      projectName,
      taxRate,
      subtotal,
      taxAmount,
      total: subtotal,
      customer: {
        name,
        ...(email && { email }),
        ...(street && { street }),
        ...(zip && { zip }),
        ...(city && { city }),
        ...(country && { country }),
      },
      lineItems: lines.map((line) => {
        const totalPrice = lineNet(line)
        const quantity = line.quantity || 1
        // The unit price of a line with a discount is what is left after it.
        const unitPrice = line.lineDiscountValue
          ? roundMoney(totalPrice / quantity, priceDecimals)
          : (line.unitPrice ?? 0)
        const { id, description = '', unit } = line
        return { id, ...named(description), quantity, ...(unit && { unit }), unitPrice, totalPrice }
      }),
      rentalPeriod: periodOf(work),
    }
  })
}
