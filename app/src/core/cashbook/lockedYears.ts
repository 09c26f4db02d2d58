import { belongsToCompany } from '@/data/companies'
import type { CashRegister } from '@/data/records/cashRegisters'
import { type FiscalYear, fiscalYears } from '@/data/records/fiscalYears'
import { getCompanies } from '../companies/companyList'
import { getRecords } from '../records'

/** The locked years of the company that a till belongs to, whichever books are open. */
export function lockedYearsOf({ companyId }: CashRegister): readonly FiscalYear[] {
  const { isMultiCompanyEnabled, defaultCompanyId } = getCompanies()
  const owner = companyId ?? defaultCompanyId
  return getRecords(fiscalYears).filter(
    (year) => !!year.closedAt && (!isMultiCompanyEnabled || belongsToCompany(year, owner, defaultCompanyId)),
  )
}
