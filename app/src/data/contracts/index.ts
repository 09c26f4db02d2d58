// What a contract says, who has to sign it, and what follows from it.

export { type AgreedDay, agreedDaysOf, withAgreedDays } from './agreedDays'
export { chainNoticeSteps, isNoticeStep, nextNoticeStep } from './cancellation'
export { type ContractText, loadContractText, loadEngagementTerms } from './clauses'
export {
  type ContractChange,
  comparedVersion,
  type EarlierText,
  lastSignedBy,
  listContractChanges,
  signedBySomebodyElse,
} from './contractChanges'
export {
  countsAlike,
  type OvertimeRules,
  overtimeOfContract,
  takeContractOvertime,
} from './contractOvertime'
export * from './contractRules'
export {
  deriveTariffTimesheetSettings,
  followTerms,
  resolveContractTariff,
} from './contractTariffExtensions'
export { followsTariff, lumpSumOfContract, timesheetIdOf, timesheetOfContract } from './contractTimesheet'
export {
  type AgreedSum,
  agreedSumsOf,
  buildContractContractorParty,
  buildContractDaySchedule,
  buildDefaultContract,
  type ContractProfile,
  isContractWith,
  memberWithOtherRate,
  movedContractDays,
} from './newContract'
export { buildOrderContract } from './orderContract'
export { partyOfIssuer } from './partyOfIssuer'
export type { Countersigned, ReplacedText } from './sideEffects'
