export {
  buildContactFromGearRequest,
  buildSubrentalFromGearRequest,
  rentalIdOf,
  shiftIsoDate,
  shootDaysOf,
  unitsOf,
} from './agreedRental'
export type {
  GearRequest,
  GearRequestItem,
  GearRequestMessage,
  GearRequestQuote,
  GearRequestStatus,
  PublicRequestItem,
} from './gearRequest'
export { buildGearRequestReplyMailto } from './replyMail'
export {
  buildGearRequestStatusMap,
  collectUnrequestedCrewGear,
  getCrewGearRequestBadge,
  type RequestStatusMap,
  requestStateOf,
  type UnrequestedGear,
} from './requestedGear'
export { isAgreed, isEnded, rentalStatusOf, requestStatusOf } from './statuses'
export { gearRequestStatusName } from './statusNames'
