// What an expense is, how it stands in tax forms, and how things lose their value.

export { accountOf } from '@common/accounting/accountOf'
export { afaInputsFromGear } from './afa/afaItem'
export { type BookValueRow, scheduleOfItem } from './afa/bookValueSchedule'
export {
  AssetValidationError,
  createFixedAsset,
  disposalReasons,
  longestLife,
  validateFixedAsset,
} from './afa/fixedAsset'
export {
  type AfaPostingRow,
  buildAfaExpenses,
  collectAfaPostingRows,
  joinPostedParts,
  missingAfaCategories,
} from './assets/afaPostings'
export type { AssetRegisterRow } from './assets/assetRegister'
export { type AssetBooks, type AssetSummary, summarizeAssets } from './assets/assetReport'
export { type AssetInBooks, assetsInBooks, findGearWithoutAnswer, findGoneGear } from './assets/assetsInBooks'
export { assetClassName, assetStatusName, disposalReasonName } from './assets/assetWords'
export { type DisposalRow, disposalEuerContributions, previewDisposal } from './assets/disposals'
export { assetRegisterToCsv } from './assets/registerCsv'
export {
  createExpenseCategory,
  dedupeCategoriesByCode,
  getCategoryName,
  seedCategoriesForUser,
  validateExpenseCategoryUpdate,
} from './categories/expenseCategories'
export { inputTaxKeyOf, lacksAsset } from './categories/purchases'
export { SEED_CATEGORY_DEFINITIONS } from './categories/seedCategories'
export { computeEurAmounts, splitGrossByTaxRate } from './expenses/expenseAmounts'
export { type ExpenseFilter, expenseText, isMissingReceipt, listExpenses } from './expenses/expenseList'
export { computeStatusContext, type ExpenseStep, expenseStatusName } from './expenses/expenseStatus'
export {
  addExpense,
  buildExpense,
  type ExpenseSeed,
  ExpenseValidationError,
  getExpense,
  setExpenseStatus,
  softDeleteExpense,
  updateExpense,
  usualTaxRate,
} from './expenses/expenseStore'
export { expensesToCsv } from './expenses/expensesCsv'
export {
  type ExpenseContext,
  validateEInvoiceSubobject,
  validateExpense,
  validateExpenseCreate,
  validateExpenseUpdate,
} from './expenses/expenseValidation'
export { findDouble, isSameVendor, sellsAs, vendorKeyOf } from './expenses/findDouble'
export { getBewirtungComplianceWarnings, isBewirtungCategory } from './expenses/hospitality'
export { inputTaxOf, isInputTaxRate, partsOfExpense } from './expenses/inputTax'
export { ownedGearSeedFromExpense } from './expenses/ownedGearSeed'
export { costIn, costInEuros, lacksVatRate, missingForFinal, needsRate, priceIn } from './expenses/readiness'
export {
  detailsOf,
  eventsOf,
  figuresOf,
  fromCrew,
  paidWithWeeks,
  type SubmittedExpense,
} from './expenses/submittedExpense'
export { taxedAt, taxedBesideTip, taxFieldsOf } from './expenses/taxFields'
export { splitByRates } from './expenses/taxLines'
export {
  inCategory,
  inCurrency,
  onlyRateOf,
  tipBesideTotal,
  withPrintedTaxes,
  withTipInTotal,
  withTipOfTotal,
} from './expenses/tip'
export {
  daysOverdue,
  isOpenBill,
  isOwed,
  keptOfBill,
  notedDiscounts,
  outstandingOf,
  paidTotalOf,
  payablesAging,
  payablesByVendor,
  paymentsBesideBank,
  skontoTaken,
} from './payables/payables'
export {
  applyManualPayment,
  buildManualPayment,
  statusAfterPayment,
  withdrawManualPayment,
} from './payables/payments'
export { type RecurringExpenseInput, validateRecurringExpenseInput } from './recurring/recurringInput'
export {
  buildRecurringExpenseDrafts,
  buildRecurringExpenseSchedule,
  dueExpenseCycles,
  isExpenseScheduleOver,
} from './recurring/recurringSchedule'
export { calculateSpesen, isOneNight } from './spesen/calculateSpesen'
export { materializeAsExpense } from './spesen/materializeAsExpense'
export { mealsByDay, mealsOnDays } from './spesen/mealsOnDays'
export { listPerDiemCountries, lookupPerDiemRates, rateCityName } from './spesen/perDiemRates'
export { germanCardOf } from './spesen/rateCards'
export {
  type HomeBase,
  normalizeSpesenSettings,
  type SpesenSettings,
} from './spesen/spesenAutomationSettings'
export type { MealChoice, RatedPlace, SpesenBreakdown, SpesenInput, SpesenTrip } from './spesen/spesenTrip'
export {
  answerNights,
  buildSpesenInput,
  createSpesenTrip,
  deriveTripMeals,
  endOfReturn,
  followTravelDays,
  isTripBooked,
  nextTripPrompt,
  planPerDiemFill,
} from './spesen/tripAutomation'
export { evaluateTripHomeProximity, matchForeignRateLocation } from './spesen/tripGeo'
export { recheckTravelExpense, tripOfExpense } from './spesen/tripOfExpense'
export {
  type FoundRates,
  isUnrated,
  mayFindRates,
  momentOf,
  nextStop,
  placesOf,
  stopsOf,
  unratedPlaces,
  withRates,
  withStops,
} from './spesen/tripStops'
