import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { ProfileFinancials } from '@/data/companies'
import type { Invoice, Mahnung } from '@/data/records/invoices'
import { addDaysIso, computeVerzugszinsen, type InterestPeriod, splitInterestPeriods } from './interest'
import { claimedFlatFee, earlierFeesOf } from './letters'
import { usualFeeOf } from './stages'

/** What the law grants a business, in euros. */
const flatFee = 40

export class BasiszinssatzMissingError extends Error {
  override name = 'BasiszinssatzMissingError'
}

interface Wanted {
  stage: number
  /** "YYYY-MM-DD", the day of issue. */
  day: string
  openAmount: number
  financials: ProfileFinancials
  /** The fee for this letter alone. */
  mahngebuehr?: number
  /** A payment reminder asks for them only where somebody says so. */
  withFlatFee?: boolean
  withInterest?: boolean
}

type Amounts =
  'mahngebuehr' | 'verzugspauschale' | 'verzugszinsen' | 'earlierFees' | 'grossOutstanding' | 'totalDemanded'
type Basis = 'basiszinssatzUsed' | 'basiszinssatzSpread' | 'verzugStartDate' | 'daysSinceVerzugStart'

export interface MahnungBreakdown extends Required<Pick<Mahnung, Amounts | Basis>> {
  /** How the interest comes about, for whoever checks it. */
  periods: InterestPeriod[]
}

/** The amounts of one letter, as they are frozen in it. */
export function computeMahnungBreakdown(
  invoice: Invoice,
  {
    stage,
    day,
    openAmount,
    financials,
    withFlatFee = stage > 0,
    withInterest = stage > 0,
    ...wanted
  }: Wanted,
): MahnungBreakdown {
  const { basiszinssatzCurrent: rate, basiszinssatzHistory, verzugspauschaleEnabledForB2B } = financials
  if (rate === null && withInterest) throw new BasiszinssatzMissingError('No base rate is known')
  const isConsumer = invoice.customerSnapshot?.customerType === 'consumer'
  const spread = isConsumer ? 5 : 9
  const start = invoice.verzugStartDate || addDaysIso(invoice.dueDate, 1)
  const periods =
    withInterest && start && rate !== null ? splitInterestPeriods(start, day, rate, basiszinssatzHistory) : []
  const earlierFees = earlierFeesOf(invoice)
  const mayClaim =
    !isConsumer &&
    verzugspauschaleEnabledForB2B &&
    !invoice.verzugspauschaleClaimed &&
    !claimedFlatFee(invoice) &&
    (invoice.currency || 'EUR') === 'EUR'
  const mahngebuehr = wanted.mahngebuehr ?? usualFeeOf(financials.dunningStageFees, stage, invoice.currency)
  const verzugspauschale = withFlatFee && mayClaim ? flatFee : 0
  const verzugszinsen = computeVerzugszinsen(openAmount, spread, periods)
  return {
    mahngebuehr,
    verzugspauschale,
    verzugszinsen,
    earlierFees,
    basiszinssatzUsed: periods.at(-1)?.rate ?? rate,
    basiszinssatzSpread: spread,
    verzugStartDate: start,
    daysSinceVerzugStart: start ? Math.max(0, dayNumber(day) - dayNumber(start)) : 0,
    grossOutstanding: openAmount,
    totalDemanded: roundMoney(openAmount + mahngebuehr + verzugspauschale + verzugszinsen + earlierFees),
    periods,
  }
}
