import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { ProfileFinancials } from '@/data/companies'
import type { Invoice, Mahnung } from '@/data/records/invoices'
import { addDaysIso, computeVerzugszinsen, type InterestPeriod, splitInterestPeriods } from './interest'
import { lateInterestOf } from './lateInterest'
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
  /** The seller's, in two letters: its law says how much interest there is. */
  country?: string | undefined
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
    country,
    withFlatFee = stage > 0,
    withInterest = stage > 0,
    ...wanted
  }: Wanted,
): MahnungBreakdown {
  const { basiszinssatzCurrent, basiszinssatzHistory, verzugspauschaleEnabledForB2B } = financials
  const law = lateInterestOf(country, invoice.customerSnapshot?.customerType)
  const rate = law.isAboveBase ? basiszinssatzCurrent : 0
  if (rate === null && withInterest) throw new BasiszinssatzMissingError('No base rate is known')
  const start = invoice.verzugStartDate || addDaysIso(invoice.dueDate, 1)
  const periods =
    withInterest && start && rate !== null
      ? splitInterestPeriods(start, day, rate, law.isAboveBase ? basiszinssatzHistory : [])
      : []
  const earlierFees = earlierFeesOf(invoice)
  const mayClaim =
    law.hasFlatFee &&
    verzugspauschaleEnabledForB2B &&
    !invoice.verzugspauschaleClaimed &&
    !claimedFlatFee(invoice) &&
    (invoice.currency || 'EUR') === 'EUR'
  const mahngebuehr = wanted.mahngebuehr ?? usualFeeOf(financials.dunningStageFees, stage, invoice.currency)
  const verzugspauschale = withFlatFee && mayClaim ? flatFee : 0
  const verzugszinsen = computeVerzugszinsen(openAmount, law.points, periods)
  return {
    mahngebuehr,
    verzugspauschale,
    verzugszinsen,
    earlierFees,
    basiszinssatzUsed: periods.at(-1)?.rate ?? rate,
    basiszinssatzSpread: law.points,
    verzugStartDate: start,
    daysSinceVerzugStart: start ? Math.max(0, dayNumber(day) - dayNumber(start)) : 0,
    grossOutstanding: openAmount,
    totalDemanded: roundMoney(openAmount + mahngebuehr + verzugspauschale + verzugszinsen + earlierFees),
    periods,
  }
}
