import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { unitInWords } from '@common/sales/quoteWords'
import { computeTotals, lineNet, type PricedLine } from '@common/sales/totals'
import { dayNumber } from '@common/wallTime'
import type { BillingDraft } from '@/data/records/billingDrafts'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { formatQuantity } from '@/shared/utils/quantity'
import { priceDecimals } from '@/shared/utils/readAmount'

type Line = PricedLine & {
  id: string
  description?: string
  unit?: string
  sourceRef?: { kind: string } | null
}

interface PricedWork {
  projectId: string
  projectName?: string | undefined
  companyId?: string | undefined
  customerSnapshot?: CustomerSnapshot | undefined
  taxTreatment: string
  lineItems: readonly Line[]
  start?: string | null | undefined
  end?: string | null | undefined
}

/** A long description is a name and what follows it. */
function named(text: string) {
  const [name = '', ...rest] = text.trim().split('\n')
  return { name, description: rest.join('\n').trim() }
}

/** Whether a line says or costs anything: other programs take no empty ones. */
const isWritten = (line: Line) => Boolean(line.description?.trim()) || lineNet(line) !== 0

/**
 * A line as other programs read it, which multiply by themselves. Where a share of a discount makes 620 km come to another
 * sum there, the line has one price, and says how many they were.
 */
function draftLineOf(line: Line) {
  const { id, unit } = line
  const { name, description } = named(line.description ?? '')
  const totalPrice = lineNet(line)
  const quantity = roundMoney(line.quantity || 1, priceDecimals)
  // The unit price of a line with a discount is what is left after it.
  const unitPrice = line.lineDiscountValue
    ? roundMoney(totalPrice / quantity, priceDecimals)
    : (line.unitPrice ?? 0)
  if (roundMoney(quantity * roundMoney(unitPrice, priceDecimals)) === totalPrice)
    return { id, name, description, quantity, ...(unit && { unit }), unitPrice, totalPrice }
  const counted = `${formatQuantity(line.quantity ?? 0, 'de')} ${unitInWords(unit ?? 'pcs', line.quantity ?? 0, 'de')}`
  return {
    id,
    name,
    description: [counted, description].filter(Boolean).join('\n'),
    quantity: 1,
    unit: 'flat',
    unitPrice: totalPrice,
    totalPrice,
  }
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
  const rates = groupBy(lineItems.filter(isWritten), ({ taxRate = 0 }) => (isTaxed ? taxRate : 0))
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
      lineItems: lines.map(draftLineOf),
      rentalPeriod: periodOf(work),
    }
  })
}
