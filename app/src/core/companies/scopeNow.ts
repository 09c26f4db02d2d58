import { belongsToCompany, stampCompany } from '@/data/companies'
import { getCompanies } from './companyList'

/** Whether a record belongs to the books that are open. */
export function belongsToActive(record: { companyId?: string | null }): boolean {
  const { isMultiCompanyEnabled, activeCompanyId, defaultCompanyId } = getCompanies()
  return !isMultiCompanyEnabled || belongsToCompany(record, activeCompanyId, defaultCompanyId)
}

/** The part of a list that belongs to the books that are open; with one business the list itself. */
export function ownOf<T extends { companyId?: string | null }>(list: readonly T[]): readonly T[] {
  const { isMultiCompanyEnabled, activeCompanyId, defaultCompanyId } = getCompanies()
  return isMultiCompanyEnabled
    ? list.filter((record) => belongsToCompany(record, activeCompanyId, defaultCompanyId))
    : list
}

/** Says of a new record whose it is. */
export function stampActive<T extends object>(record: T): T {
  const { activeCompanyId } = getCompanies()
  return activeCompanyId ? stampCompany(record, activeCompanyId) : record
}

/** The same for one that may say so itself, as a receipt that names its buyer. */
export const stampUnowned = <T extends { companyId?: string | null }>(record: T): T =>
  record.companyId ? record : stampActive(record)
