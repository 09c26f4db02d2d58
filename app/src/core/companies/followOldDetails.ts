import { actingUid } from '@/data/auth'
import { merge } from '@/data/changes'
import { planMcaActivation } from '@/data/companies'
import { companies } from '@/data/records/companies'
import { type Preferences, preferences } from '@/data/records/preferences'
import { differenceOf } from '@/shared/utils/difference'
import { subscribeToChanges, updateRecord } from '../records'
import { getCompanies } from './companyList'

const detailsOf = (own: Preferences) => {
  const { name, impressum, taxIdentity, vatStatus, paymentDefaults, legalForm } = planMcaActivation({
    uid: actingUid(),
    preferences: own,
    legalForm: own.legalForm,
    nowIso: '',
  }).defaultCompany
  return { name, impressum, taxIdentity, vatStatus, paymentDefaults, legalForm }
}

/**
 * A device that has yet to hear of several companies writes what somebody types about the business into the preferences,
 * where nobody reads it any more. It goes on to the first company, unless that says something else since.
 */
export const followOldDetails = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    const change = received ? changes.find(({ key }) => key === preferences.key) : undefined
    const { isMultiCompanyEnabled, defaultCompanyId } = getCompanies()
    if (!change?.before || !change.after || !isMultiCompanyEnabled) return
    const before = change.before as Preferences
    // The details arrive on this device for the first time.
    if (!before.companyName && !before.impressum && !before.financials) return
    const difference = differenceOf(detailsOf(before), detailsOf(change.after as Preferences))
    if (!difference) return
    updateRecord(
      companies,
      defaultCompanyId,
      (company) => merge(company, difference, ({ current }) => current),
      {
        isAutomatic: true,
      },
    )
  })
