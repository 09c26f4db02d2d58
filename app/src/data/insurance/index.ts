export {
  type Cover,
  coverOf,
  type InsurancePolicy,
  type InsuranceStatus,
  insuranceStatuses,
  isCovered,
} from './cover'
export { coverOnDay } from './coverOnDay'
export { coverageScopes, type ErpamLine, erpamLineOf } from './erpam/erpamLines'
export { buildErpamPolicyUpdates } from './erpam/erpamPolicies'
export { type ErpamHead, erpamDate } from './erpam/erpamSheet'
export { generateErpamWorkbook } from './erpam/generateErpamWorkbook'
export {
  type FleetValuation,
  getFleetValuationFromRows,
  isRowEstimated,
  sumEstimated,
  valueOfRow,
} from './fleetValuation'
export {
  buildInsuranceExportRows,
  type InsuranceRow,
  isExcludedFromInsurance,
  isInsurable,
} from './insuranceRows'
export { getItemDepreciation } from './itemDepreciation'
export { findLapses, findLapsesOfDay } from './lapses'
export {
  getInsuranceOfDay,
  getProjectInsurance,
  type InsuranceSource,
  type InsuredLine,
  insuranceSources,
  type LapseReason,
  type ProjectInsurance,
  policiesOf,
  withPoliciesOfSets,
} from './projectInsurance'
export { type Devices, getReplacementValue, hasEstimatedValue, isEstimatedValue } from './replacementValue'
