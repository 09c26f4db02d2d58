import { actingUid } from '@/data/auth'
import { buildDefaultCompany } from '@/data/companies'
import { companies } from '@/data/records/companies'
import { preferences } from '@/data/records/preferences'
import { sealedRows } from '@/data/records/syncMarks'
import { isEqual } from '@/shared/utils/difference'
import { hasFields } from '@/shared/utils/plain'
import { getSingle, isAccountHere, loadRecords, updateRecord, whenCaughtUp } from '../records'
import { getCompanies } from './companyList'
import { getIssuer } from './issuer'

/**
 * Older versions began the first company without settings for quotes, texts of mails and DATEV numbers, which the
 * preferences still have. What somebody has chosen for the company since then stays.
 */
export async function fillFirstCompany(): Promise<void> {
  const { isMultiCompanyEnabled, defaultCompanyId } = getCompanies()
  if (!isMultiCompanyEnabled) return
  await Promise.all([whenCaughtUp(), loadRecords(sealedRows)])
  // Of a company that waits for the encryption password, these fields are missing on this device alone.
  if (!isAccountHere() || getIssuer({ companyId: defaultCompanyId }).isAway) return
  const old = buildDefaultCompany({ uid: actingUid(), preferences: getSingle(preferences), nowIso: '' })
  updateRecord(
    companies,
    defaultCompanyId,
    (company) => {
      const filled = {
        ...company,
        // The first versions left them without any fields. A text that somebody has emptied is still one.
        emailDefaults: hasFields(company.emailDefaults) ? company.emailDefaults : old.emailDefaults,
        datevConfig: hasFields(company.datevConfig) ? company.datevConfig : old.datevConfig,
        preferencesOverflow: old.preferencesOverflow
          ? { ...old.preferencesOverflow, ...company.preferencesOverflow }
          : company.preferencesOverflow,
      }
      return isEqual(filled, company) ? company : filled
    },
    { isAutomatic: true, keepEditTime: true },
  )
}
