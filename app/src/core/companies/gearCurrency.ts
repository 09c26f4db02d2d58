import type { Issuer } from '@/data/companies'
import { getPreference, usePreference } from '../state'

/**
 * The money of gear prices and of what projects plan: what somebody has chosen for them in the settings. Until then they
 * are in that of the papers.
 */
export const getGearCurrency = ({ currency }: Pick<Issuer, 'currency'>): string =>
  getPreference<string | null>('currency', null) || currency

export const useGearCurrency = ({ currency }: Pick<Issuer, 'currency'>): string =>
  usePreference<string | null>('currency', null) || currency
