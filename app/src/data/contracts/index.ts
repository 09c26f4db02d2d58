export { chainNoticeSteps, isNoticeStep, nextNoticeStep } from './cancellation'
export { type Clause, type ClauseText, loadClauses, loadPaperWords } from './clauses'
export * from './contractRules'
export { deriveTariffTimesheetSettings, resolveContractTariff } from './contractTariffExtensions'
export { followsTariff, timesheetIdOf, timesheetOfContract } from './contractTimesheet'
export {
  type LinkAnswer,
  type LinkSecrets,
  openSigningLink,
  submitExternalSignature,
} from './externalSigning'
export {
  buildContractContractorParty,
  buildContractDaySchedule,
  buildDefaultContract,
  type ContractProfile,
} from './newContract'
export {
  fetchSharedContracts,
  listSharedContracts,
  type SharedContract,
  signSharedContract,
  upsertContract,
} from './sharedContracts'
export type { ReplacedText } from './sideEffects'
export {
  createContractSigningLink,
  endSigningLinks,
  listSigningLinks,
  type SignableContract,
  type SigningLink,
} from './signingLinks'
