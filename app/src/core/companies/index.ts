// Who writes the papers: one business, or several.

export { patchProfile, useAccountingProfile, useResolvedAccountingProfile } from './accountingProfile'
export { addCompany, backUpCompany, beginCompanies, endCompanies } from './activation'
export { chooseCompany } from './activeCompany'
export {
  type Companies,
  companyOf,
  getCompanies,
  isInBooksOf,
  isOfTaxpayer,
  useCompanies,
  useCompanyName,
  useSharesTaxpayer,
} from './companyList'
export {
  addProduct,
  addTemplate,
  deleteTemplate,
  importProducts,
  setDefaultTemplate,
} from './companyRecords'
export { useCompanyScope } from './companyScope'
export { fillFirstCompany } from './fillFirstCompany'
export { followOldDetails } from './followOldDetails'
export { getIssuer, getIssuerOfWork, seriesOf, useIssuer, useVatStatusOf } from './issuer'
export { isOwnMailName, knownOwnName, ownPerson } from './ownPerson'
export { useProducts, useProductsOf, useTextTemplates } from './salesTexts'
