export { type Clause, type ClauseText, loadClauses } from './clauses'
export * from './contractRules'
export { deriveTariffTimesheetSettings, resolveContractTariff } from './contractTariffExtensions'
export {
  buildContractContractorParty,
  buildContractDaySchedule,
  buildDefaultContract,
  type ContractProfile,
} from './newContract'
