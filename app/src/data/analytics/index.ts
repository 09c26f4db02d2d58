// Figures over many projects: what rentals cost, how much own gear is used and earns.

export { type AnalyticsFigures, buildAnalyticsCsv } from './analyticsCsv'
export { buildDashboardSummary, type DashboardSummary } from './dashboardSummary'
export {
  buildGearProjectIndex,
  countGearProjects,
  type GearProjectIndex,
  getGearProjects,
} from './gearProjectIndex'
export {
  collectUsagePeriods,
  computeFleetUtilization,
  computeGearUtilization,
  earnedWith,
  gearSharesOf,
  incomeWithoutItem,
  isInOwnCurrency,
} from './gearUtilizationService'
export { countMonthlyGearUse } from './monthlyGearUse'
export { computeEarnings, computeOwnGearROI, type RoiItem, tryGear } from './ownGearROI'
export {
  type Late,
  levelOf,
  type ProductionLevel,
  type SpendLimits,
  spendLevelOf,
  usualLimits,
} from './productionLevel'
export {
  chargeByTerms,
  chargeOfRow,
  costByTerms,
  countProjectRentalDays,
  rentalSpendOf,
} from './projectRental'
export {
  aggregateLabourByMonth,
  computeProjectActualSpend,
  plannedUntil,
  spendUntilMonths,
  summarizeInvoicePaymentsByProject,
  unlinkedInvoices,
} from './projectSpend'
export {
  computeRentalSpendOverview,
  estimateRentalSpend,
  getNetRevenue,
  getRentalSpendByCategory,
  getRentalSpendByPeriod,
  getSubRentalSummary,
  getTopRentalHouses,
  type HouseSpend,
  listOrdersOfHouse,
  listUpcomingRentals,
  monthsBetween,
  rateProviderReliability,
} from './rentalAnalytics'
export { chooseRentals, type RentalChoice, rentalChoicesOf } from './rentalChoice'
export { whatSpendCounts } from './whatSpendCounts'
