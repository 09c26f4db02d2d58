import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    /** What gear lists for the insurer begin with. */
    erpamExport?: { policyholder?: string; policyNumber?: string }
    /** Percentage for projects without a rate of their own. */
    insuranceRatePercent?: number | null
  }
}

export const erpamExport = preferenceSection('erpamExport', { read: record })
export const insuranceRatePercent = preferenceSection('insuranceRatePercent')
