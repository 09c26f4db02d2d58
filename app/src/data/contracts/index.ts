export { chainNoticeSteps, isNoticeStep, nextNoticeStep } from './cancellation'
export { type Clause, type ClauseText, loadClauses, loadPaperWords } from './clauses'
export * from './contractRules'
export { deriveTariffTimesheetSettings, resolveContractTariff } from './contractTariffExtensions'
export { followsTariff, timesheetIdOf, timesheetOfContract } from './contractTimesheet'
export {
  buildContractContractorParty,
  buildContractDaySchedule,
  buildDefaultContract,
  type ContractProfile,
} from './newContract'
export type { ReplacedText } from './sideEffects'
