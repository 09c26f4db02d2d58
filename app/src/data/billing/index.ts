export { accountOf } from './categories/accountOf'
export { findSeedDefinitionByCode, SEED_CATEGORY_DEFINITIONS } from './categories/seedCategories'
export { computeStatusContext } from './expenses/expenseStatus'
export {
  addExpense,
  buildExpense,
  computeEurAmounts,
  type ExpenseSeed,
  ExpenseValidationError,
  getExpense,
  setExpenseStatus,
  softDeleteExpense,
  splitGrossByTaxRate,
  updateExpense,
} from './expenses/expenseStore'
export {
  type ExpenseContext,
  validateEInvoiceSubobject,
  validateExpense,
  validateExpenseCreate,
  validateExpenseUpdate,
} from './expenses/expenseValidation'
export { calculateSpesen } from './spesen/calculateSpesen'
export { materializeAsExpense } from './spesen/materializeAsExpense'
export { listPerDiemCountries, lookupPerDiemRates, rateCityName } from './spesen/perDiemRates'
export { germanCardOf } from './spesen/rateCards'
export {
  type HomeBase,
  normalizeSpesenSettings,
  type SpesenSettings,
} from './spesen/spesenAutomationSettings'
export type { MealChoice, SpesenBreakdown, SpesenInput, SpesenTrip } from './spesen/spesenTrip'
export {
  buildSpesenInput,
  createSpesenTrip,
  deriveTripMeals,
  isTripBooked,
  nextTripPrompt,
  planPerDiemFill,
} from './spesen/tripAutomation'
export { evaluateTripHomeProximity, matchForeignRateLocation } from './spesen/tripGeo'
export { momentOf, nextStop, placesOf, stopsOf, withStops } from './spesen/tripStops'
