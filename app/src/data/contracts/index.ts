export { type Clause, type ClauseText, loadClauses } from './clauses'
export * from './contractRules'
export { deriveTariffTimesheetSettings, resolveContractTariff } from './contractTariffExtensions'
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
  createContractSigningLink,
  endSigningLinks,
  listSigningLinks,
  type SignableContract,
  type SigningLink,
} from './signingLinks'
