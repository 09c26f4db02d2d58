import { groupBy } from '@common/groupBy'
import { discountedNets } from '@common/sales/totals'
import type { Invoice } from '@/data/records/invoices'

/**
 * Which part of an invoice each project has, by its net: some bill several jobs, such as those of a month. "" stands for
 * no project.
 */
export function projectSharesOf(invoice: Invoice): (readonly [projectId: string, share: number])[] {
  const { linkedProjectId, lineItems = [] } = invoice
  const own = linkedProjectId || ''
  const nets = lineItems.some((line) => line.linkedProjectId) ? discountedNets(invoice) : []
  const sumOf = (amounts: readonly number[]) => amounts.reduce((sum, amount) => sum + amount, 0)
  const whole = sumOf(nets)
  if (!whole) return [[own, 1]]
  const jobs = groupBy([...nets.entries()], ([index]) => lineItems[index]?.linkedProjectId ?? own)
  return [...jobs].map(([id, parts]) => [id, sumOf(parts.map(([, net]) => net)) / whole])
}
