/*
 * Merges the preferences of a business with the profile of its user into one flat record. Fields
 * that may sit in several places are looked up in a fixed order, and the tax identity and the kind
 * of profit calculation go through their own resolvers.
 */
import type { Preferences } from '@/data/records/preferences'
import type { UserProfile } from '@/data/user/userProfile'
import { type ElsterIdentity, normalizeElsterIdentity } from './elsterIdentity'
import { type ProfileFinancials, resolveGewinnermittlungsart } from './financials'

/** All that accounting screens know of the business whose books are open. */
export interface AccountingProfile
  extends Partial<UserProfile>,
    Omit<Preferences, keyof UserProfile | 'financials' | 'companyName' | 'elster'> {
  companyName: string | null
  legalForm: string | null
  gewinnermittlungsart: string
  /**
   * The very object that was passed in, with nothing flattened or filled in.
   */
  preferences: Preferences
  /** The figures as stored: `normalizeProfileFinancials` fills in the rest. */
  financials: Partial<ProfileFinancials>
  elster: ElsterIdentity
}

export function buildAccountingProfile(
  userProfile: Partial<UserProfile> | null,
  preferences: Preferences = {},
): AccountingProfile {
  const { financials = {}, ...others } = preferences
  const { preferences: _, ...flat } = others as typeof others & { preferences?: unknown }
  const old = flat as Record<string, unknown>
  const person = userProfile as (Partial<UserProfile> & Record<string, unknown>) | null
  // Passes over every falsy value, so an empty string gives way to the next source.
  const firstOf = (...values: unknown[]) => (values.find((value) => value) as string | undefined) ?? null
  const legalForm = firstOf(financials.legalForm, flat.legalForm)
  const taxationMethod = firstOf(financials.taxationMethod, old.taxationMethod, person?.taxationMethod)
  // Later entries win: a key of the user profile replaces the same key of the preferences, even
  // with null, and the named fields replace both.
  return {
    ...flat,
    ...userProfile,
    companyName: firstOf(person?.companyName, flat.companyName, person?.company),
    legalForm,
    gewinnermittlungsart: resolveGewinnermittlungsart(
      legalForm,
      firstOf(financials.gewinnermittlungsart, old.gewinnermittlungsart),
    ),
    preferences,
    financials,
    elster: normalizeElsterIdentity({ elsterIdentity: preferences.elster, taxationMethod }),
  }
}
