export {
  attachGearComponents,
  type ComparedField,
  diffItemsById,
  type GearById,
  type ItemsDiff,
  normalizeItemComponent,
  withAcceptedLines,
} from './acceptedLines'
export {
  isAccepted,
  isBack,
  isBooked,
  isInTab,
  isOverdue,
  type SubrentalListTab,
  statusOnceQuoted,
} from './lifecycle'
export {
  buildRowKey,
  buildRowKeys,
  countLineUnits,
  getNoteRowCondition,
  hasNoteRowIssue,
  partsOfUnit,
  rowKeysByLine,
  unitBodyId,
  unitIdsOf,
} from './noteRows'
export {
  buildRentalPickupReturnReminders,
  listRentalLegs,
  type RentalLeg,
  type RentalPickupReturnReminder,
  rentalReminderPrefix,
} from './pickupReminders'
export {
  buildPersistedTotalsBaseline,
  calculateTotals,
  chargedTaxRate,
  dailyAmountOf,
  linesOf,
  type PersistedTotalsBaseline,
  rentalDaysOf,
  resolvePersistedTotals,
  type StoredTotals,
  type SubrentalPricingInput,
  type SubrentalTotals,
  subrentalPricingSignature,
  unitsInSums,
} from './pricing'
