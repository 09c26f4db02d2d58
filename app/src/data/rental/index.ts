export {
  attachGearComponents,
  type ComparedField,
  diffItemsById,
  type GearById,
  type ItemsDiff,
  normalizeItemComponent,
  withAcceptedLines,
} from './acceptedLines'
export { toLocalTime } from './appointmentTimes'
export { billOf, buildSubrentalDocumentLines, type SubrentalBill, type SubrentalDocumentLine } from './bill'
export { type BookedTwice, findBookedTwice } from './bookedTwice'
export { checkSubrentalCancellation, type SubrentalCancellationCheck } from './cancellation'
export { withCurrentAppointments } from './currentAppointments'
export { documentMark } from './documentMark'
export { type DoubleNumber, findDoubleNumbers, nextLocalDocumentNumber } from './documentNumbers'
export { duplicateSubrental } from './duplicate'
export {
  computeFleetUtilization,
  computeGearUtilization,
  type GearUtilization,
  sumOutstandingAmount,
  type UsagePeriod,
} from './figures'
export { findGearAtOthers, type GearAtOther, quantitiesAtRenter, serialsAtOthers } from './gearAtOthers'
export { isApprovedBy } from './gearToApprove'
export { groupItemsByCategory, type ItemGroup } from './groupItems'
export {
  isOrderDue,
  isOrderOut,
  isReturnedTo,
  nextOrderStatus,
  statusOfOrder,
  stepsOf,
} from './houseOrders'
export { subrentalToInvoiceLines, unitsForDays } from './invoiceLines'
export {
  type ChangedBill,
  changedSinceInvoice,
  isKeptByLaw,
  issuedInvoiceOf,
  issuedInvoicesOf,
} from './issuedInvoices'
export { listLateOrders } from './lateOrders'
export {
  breaksPromise,
  isAccepted,
  isBack,
  isBeforeHandover,
  isBooked,
  isInTab,
  isOver,
  isPromised,
  isReturned,
  type SubrentalListTab,
  statusOnceQuoted,
} from './lifecycle'
export { listPickups, misfitOf, type Pickup } from './listPickups'
export { nextStepOf, type RentalStep } from './nextStep'
export {
  buildRowKey,
  buildRowKeys,
  countLineUnits,
  gearIdOf,
  partsOfUnit,
  rowKeysByLine,
  serialsOfLine,
  unitBodyId,
  unitIdsOf,
} from './noteRows'
export * from './notes'
export { movedCharge, withCharge } from './paidDays'
export { buildPeriodExtension, movedReturn } from './periodExtension'
export {
  buildRentalPickupReturnReminders,
  listRentalLegs,
  type RentalLeg,
  type RentalPickupReturnReminder,
  rentalReminderPrefix,
} from './pickupReminders'
export {
  agreedTotals,
  calculateTotals,
  chargedTaxRate,
  dailyAmountOf,
  hasAgreedPrice,
  hasTotals,
  linesOf,
  netOf,
  type PersistedTotalsBaseline,
  priceMark,
  rentalDaysOf,
  resolvePersistedTotals,
  type StoredTotals,
  type SubrentalPricingInput,
  type SubrentalTotals,
  subrentalPricingSignature,
  taxedAs,
  taxTreatmentOf,
  totalOf,
  unitsInSums,
} from './pricing'
export * from './project-link'
export { rentalsAhead, withoutReturned } from './rentalsAhead'
export { type RentedLines, rentedUnits } from './rentedUnits'
export {
  addressTextOf,
  contactUpdateOf,
  parseAddressText,
  rentalDiscountOf,
  renterOf,
  treatmentOfRenter,
  withoutRenter,
  withRenterDiscount,
} from './renter'
export { shareOut } from './shareOut'
export { findShortGear, type ShortGear, shortGearOf } from './shortGear'
export { calculateWeekendRentalCost } from './weekendCost'
export { isOut, isOverdue } from './whatIsOut'
