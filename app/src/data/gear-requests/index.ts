export { withAgreedPrices } from './agreedPrices'
export {
  buildContactFromGearRequest,
  buildSubrentalFromGearRequest,
  daysLateOf,
  dueDayOf,
  linesOf,
  rentalIdOf,
  shiftIsoDate,
  shootDaysOf,
  statusNowOf,
  unitsOf,
} from './agreedRental'
export { changedLoanOf } from './changedLoan'
export { readClosed } from './closedProjects'
export { daysAwayOf, findLacks } from './findLacks'
export { findOtherOffers } from './findOtherOffers'
export type {
  GearRequest,
  GearRequestItem,
  GearRequestMessage,
  GearRequestQuote,
  GearRequestStatus,
  PublicRequestItem,
} from './gearRequest'
export { findUnlisted, withUnlisted } from './lentRows'
export { buildGearRequestReplyMailto } from './replyMail'
export {
  buildGearRequestStatusMap,
  collectRefusedCrewGear,
  collectUnrequestedCrewGear,
  isRegistered,
  type LentShare,
  listLentGear,
  type NeededDays,
  neededDaysIn,
  neededUnits,
  type RequestState,
  type RequestStatusMap,
  requestStateOf,
  shootOf,
  type UnrequestedGear,
  unaskedDays,
} from './requestedGear'
export {
  isAgreed,
  isEnded,
  isLentOut,
  isRefused,
  mayBeCalledOff,
  rentalStatusOf,
  requestStatusOf,
} from './statuses'
export { gearRequestStatusName } from './statusNames'
