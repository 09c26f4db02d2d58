export { deductibleOf } from './deductible'
export type { ElsterFile } from './elster/envelope'
export { elsterTaxNumber, resolveElsterAddress, type TaxPayer, taxPayerOf } from './elster/taxPayer'
export { buildEuerAuditCsvs, createPartyNames } from './euer/auditCsvs'
export { buildEuerSummary, type EuerEntry, type EuerRow, type EuerSummary } from './euer/buildEuerSummary'
export { buildEuerFiling } from './euer/euerFiling'
export { filingDayOf } from './filingDay'
export { isEuerFormKnown } from './forms'
export { periodDays, periodName, readPeriod, type TaxPeriod } from './taxPeriod'
export {
  buildUstvaSummary,
  type UstvaEntry,
  type UstvaRow,
  type UstvaSummary,
} from './ustva/buildUstvaSummary'
export { buildUstvaCsv } from './ustva/ustvaCsv'
export { buildUstvaFiling } from './ustva/ustvaFiling'
export { buildZmSummary, type ZmLine, type ZmSummary, type ZmWarning, zmAmountsIn } from './zm/buildZmSummary'
export { buildZmAnschrift, buildZmFiling } from './zm/zmFiling'
