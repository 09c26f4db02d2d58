// What a project is planned to cost, from what it knows of gear, crew and rentals.

export { amountOf, isGiven, sumOf } from './amounts'
export {
  computeCateringPlan,
  computeCrewAutoSource,
  computeSubRentalAutoSource,
  computeTempCrewAutoSource,
  computeVehicleAutoSource,
  countTempCrewDays,
  type SubItem,
} from './budgetAutoSources'
export { budgetCsv, exportBudgetCsv } from './budgetCsvExport'
export { type BudgetProvider, budgetProvidersOf, isPaidFor } from './budgetProviders'
export {
  amountAt,
  type BudgetLine,
  type BudgetSection,
  type BudgetSectionId,
  buildBudgetSections,
  computeBudgetVsActuals,
  lineLabels,
  sumUpSections,
  surchargeNames,
} from './budgetSections'
export { computeBudgetPlanTotal, countsInPlan } from './computeBudgetPlan'
export {
  buildInsuranceBudgetRows,
  computeInsuranceCost,
  hasOwnInsurance,
  ownedInsuranceCost,
  prorateOwnedGearPolicies,
  rentedInsuranceCost,
} from './insuranceSources'
export {
  budgetProviderKey,
  computeBudgetSectionTotal,
  countBudgetShootDays,
  getProjectBudget,
} from './projectBudget'
export { labourOf, loggedKm, rollupTravelExpenses, timesheetDays } from './timeSources'
