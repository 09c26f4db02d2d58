export { type AccountingProfile, buildAccountingProfile } from './accountingProfile'
export { persistMcaActivation, planMcaActivation } from './activation'
export { bankCodeNameOf } from './bankCode'
export { extractBic, extractIban } from './bankDetails'
export { buildDefaultCompany, unnamedCompany } from './company'
export {
  accountingEntityTypes,
  buildCompanyBackup,
  type CompanyBackup,
  furtherBookTypes,
} from './companyBackup'
export {
  type ProfilePatch,
  patchCompany,
  patchPreferences,
  preferencesOfCompany,
} from './companyPreferences'
export type { DatevConfig } from './datevConfig'
export {
  type ElsterIdentity,
  normalizeElsterIdentity,
  patchElsterIdentity,
  type StoredElsterIdentity,
} from './elsterIdentity'
export { type EmailDefaultsFault, standardEmailTexts, validateEmailDefaults } from './emailDefaults'
export {
  isCorporation,
  normalizeProfileFinancials,
  type ProfileFinancials,
  resolveGewinnermittlungsart,
} from './financials'
export { currencyAfterMove, mayHoldOwnVat } from './homeCurrency'
export {
  type Impressum,
  type Issuer,
  issuerOf,
  type MissingOfIssuer,
  missingOfIssuer,
  needsTaxNumber,
  renderImpressumText,
  usualTaxRateIn,
} from './issuer'
export { allMailFiles, mailFilesIn, type StandingMailFile } from './mailFiles'
export {
  belongsToCompany,
  defaultCompanyIdOf,
  findDefaultCompany,
  mergeScopedList,
  stampCompany,
} from './membership'
export { taxpayerOf } from './taxpayer'
export {
  createStandardTemplate,
  removeInvoiceTemplate,
  standardTemplateOf,
  templateSlots,
  templateVariables,
} from './textTemplates'
export { knownVatRates, usualVatRateOf, vatChoicesOf, vatRatesOf } from './vatRates'
export {
  isSmallOn,
  readVatChanges,
  type TaxedPaper,
  taxDayOf,
  type VatChange,
  type VatStatus,
} from './vatStatus'
