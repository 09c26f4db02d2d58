export {
  isBillable,
  isOffered,
  isOrdered,
  isStanding,
  sellsCrew,
  standingInvoice,
  wasAcceptedAtLink,
} from './billable'
export { quoteLinesToProjectGear } from './conversion/quoteLinesToProjectGear'
export {
  surchargeModelToAgreementConfig,
  surchargesOfAgreement,
} from './conversion/surchargeModelToAgreementConfig'
export { buildQuoteStorno, quoteContents } from './copies'
export {
  crewAfterLines,
  crewIdIn,
  crewOfOrder,
  crewTimesheetId,
  isOneSum,
  isOnQuote,
  memberOfCrew,
  sellsPeople,
  soldCrewIds,
  soldDays,
  toggleOnQuote,
  withCrew,
  withoutCrew,
} from './crewLines'
export { crewTerms } from './crewTerms'
export { dayBeforeWork, withDepositBeforeWork } from './dayBeforeWork'
export { nextIdOf } from './followUps'
export { formatAuditValue } from './formatAuditValue'
export { dayLinesOf, daysOfService, type GearCount, gearCountOf } from './gearCount'
export { type GearShares, gearEarningsOf, mayPayGear, quoteIdOf } from './gearEarnings'
export { isLateForInvoice } from './lateInvoice'
export { buildQuoteLetter, fillQuoteLetter } from './letter'
export { subrentalLineCostNote, withMarkup } from './markup'
export {
  hasPerDiem,
  isPerDiemFree,
  linesToChoose,
  perDiemsAfterCrew,
  plannedPerDiems,
  togglePerDiem,
} from './perDiems'
export {
  editQuoteLines,
  mostOf,
  orderedLines,
  type QuoteTableLine,
  selectionsOf,
  sortQuoteLines,
  subtotalsOf,
  toTableLine,
  worthByCurrency,
  worthOf,
} from './quoteLines'
export {
  compareQuotesForList,
  filterQuotes,
  listStatusOf,
  type QuoteSort,
  quoteSearchText,
} from './quoteList'
export { withQuoteEvent, withQuoteTotals } from './quoteRecord'
export { type QuoteStornoCode, QuoteStornoRpcError, quoteStornoError } from './quoteStornoError'
export { asSold, findRentalOnQuotes, type RentalOnQuotes, type SoldRental } from './rentalOnQuotes'
export { isPast, isThen, periodOf } from './sameDays'
export { dayRateOfTimesheet } from './seeds/days'
export { formatQuoteNumber, paymentMethods, type QuoteSettings, quoteSettingsOf } from './settings'
export {
  applySelfHostedSignature,
  buildSelfHostedEnvelope,
  issueEnvelope,
} from './signature/envelope'
export { canTransitionQuoteStatus, QUOTE_LOCKED_STATUSES, QUOTE_STATUS } from './statuses'
export { contentsFor, templateContents } from './templates'
export { fillTerms, gapsInTerms } from './terms'
export { freeLinesOfQuote, type MissingInQuote, textIdsOf, whatIsMissingInQuote } from './whatIsMissing'
