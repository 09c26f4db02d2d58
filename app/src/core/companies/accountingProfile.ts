import { useMemo } from 'react'
import { useStore } from 'zustand'
import { useCurrentUid } from '@/data/auth'
import {
  type AccountingProfile,
  buildAccountingProfile,
  type ProfilePatch,
  patchCompany,
  patchPreferences,
  preferencesOfCompany,
} from '@/data/companies'
import { companies as kind } from '@/data/records/companies'
import { preferences } from '@/data/records/preferences'
import { profileStore } from '@/data/user/profileStore'
import { useTranslation } from '@/i18n'
import { isRecord } from '@/shared/utils/plain'
import { updateRecord, updateSingle, useSingle } from '../records'
import { getCompanies, useCompanies } from './companyList'

/** The business whose books are open, or the one with this id. */
export function useResolvedAccountingProfile(companyId?: string): AccountingProfile | null {
  const { companies, activeCompany, isMultiCompanyEnabled } = useCompanies()
  const own = useSingle(preferences)
  const person = useStore(profileStore, ({ profile }) => profile)
  const wanted = companyId ? companies.find(({ id }) => id === companyId) : activeCompany
  const company = isMultiCompanyEnabled ? wanted : undefined
  return useMemo(() => {
    if (company) return buildAccountingProfile(null, preferencesOfCompany(company))
    return own || person ? buildAccountingProfile(person, own) : null
  }, [company, own, person])
}

/**
 * Changes what it names, of the company whose books are open, or of the one business. Forms that save a little later say
 * whose they are: somebody may have opened other books by then.
 */
export function patchProfile(patch: ProfilePatch, companyId?: string | null): void {
  if (!isRecord(patch)) return
  const { isMultiCompanyEnabled, activeCompanyId } = getCompanies()
  const id = companyId ?? activeCompanyId
  if (!isMultiCompanyEnabled) updateSingle(preferences, (own) => patchPreferences(own, patch))
  else if (id) updateRecord(kind, id, (company) => patchCompany(company, patch))
}

/** What the business in use says of itself, with the way to change it. */
export const useAccountingProfile = () => ({
  t: useTranslation().t,
  currentUid: useCurrentUid(),
  userProfile: useResolvedAccountingProfile(),
  patchProfile,
})
