import { dayNumber } from '@common/wallTime'
import type { ProfileFinancials } from '@/data/companies'
import { daysLate, openAmountsOf } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { lastLetterOf, stageOf } from './letters'
import { feeOf, pickNextStage } from './stages'

/** Who paid all but a few cents gets no letter. */
const FULL_PAID_THRESHOLD_FACTOR = 0.999

export interface DunningRow {
  invoice: Invoice
  openAmount: number
  /** The stage of the last letter; -1 without one. */
  currentStage: number
  /** Null when the ladder has ended. */
  nextStageIndex: number | null
  nextStageName: string | null
  daysOverdue: number
  daysUntilDue: number | null
  isDue: boolean
  isSuppressed: boolean
}

/**
 * Between two letters lie as many days as between their stages, also where somebody first looked after weeks: these
 * days count as if the last letter had left on time.
 */
function daysOnLadder(
  invoice: Invoice,
  daysOverdue: number,
  day: string,
  fees: ProfileFinancials['dunningStageFees'],
) {
  const last = lastLetterOf(invoice)
  if (!last) return daysOverdue
  const threshold = feeOf(fees, last.stage)?.daysAfterDue
  const waited = dayNumber(day) - dayNumber(last.sentAt?.slice(0, 10))
  return threshold === undefined || Number.isNaN(waited)
    ? daysOverdue
    : Math.min(daysOverdue, threshold + waited)
}

function rowOf(
  invoice: Invoice,
  openAmount: number,
  daysOverdue: number,
  day: string,
  financials: ProfileFinancials,
) {
  const { dunningStageFees: fees, dunningStageOptional: optional, dunningStageNames: names } = financials
  const days = daysOnLadder(invoice, daysOverdue, day, fees)
  const currentStage = stageOf(invoice)
  const { index, thresholdMet } = pickNextStage(currentStage, days, fees, optional, names.length - 1)
  const threshold = index === null ? undefined : feeOf(fees, index)?.daysAfterDue
  const { total = 0 } = invoice
  const isSuppressed = total - openAmount >= total * FULL_PAID_THRESHOLD_FACTOR
  return {
    invoice,
    openAmount,
    currentStage,
    daysOverdue,
    isSuppressed,
    nextStageIndex: index,
    nextStageName: index === null ? null : (names[index] ?? null),
    daysUntilDue: threshold === undefined ? null : threshold - days,
    isDue: thresholdMet && !isSuppressed,
  } satisfies DunningRow
}

/** Statuses to remind of, sent or not: the customer may have the invoice from somebody's hand. */
const dunned: readonly unknown[] = [
  'finalized',
  'sent',
  'overdue',
  'partially_paid',
] satisfies Invoice['status'][]

const mayBeLate = ({ deleted, status, dueDate }: Invoice, day: string): boolean =>
  !deleted && dunned.includes(status) && !!dueDate && dueDate < day

/** Every invoice that is late, the latest first. Give it those of one company, with their credit notes. */
export function listOverdue(
  invoices: readonly Invoice[],
  financials: ProfileFinancials,
  day: string,
): DunningRow[] {
  // Most are paid or in time: only what is left needs its open amount.
  const open = openAmountsOf(invoices.filter((invoice) => invoice.isCreditNote || mayBeLate(invoice, day)))
  return invoices
    .flatMap((invoice) => {
      if (!mayBeLate(invoice, day)) return []
      const openAmount = open.get(invoice.id) ?? 0
      const late = daysLate(invoice, openAmount, day)
      return late ? rowOf(invoice, openAmount, late, day, financials) : []
    })
    .toSorted((one, other) => other.daysOverdue - one.daysOverdue)
}

export const countDunningDue = (
  invoices: readonly Invoice[],
  financials: ProfileFinancials,
  day: string,
): number => listOverdue(invoices, financials, day).filter(({ isDue }) => isDue).length
