import { rowsOf } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** What an agreement pays for a role at least. */
export interface LeastRate {
  id: string
  agreementId: string
  country: string
  role: string
  /** The level of the work, where the agreement pays by levels; else empty. */
  level: string
  year: number
  type: 'daily' | 'weekly' | 'hourly'
  currency: string
  amount: number
  /** Where the figure stands: without a source there is none. */
  source: string
}

declare module '@/data/records/preferences' {
  interface Preferences {
    /** What somebody has looked up in agreements, to be seen beside the next rate. */
    leastRates?: LeastRate[]
  }
}

export const leastRates = preferenceSection('leastRates', {
  read: rowsOf<LeastRate>,
  refersTo: { agreementId: 'customAgreements' },
})
