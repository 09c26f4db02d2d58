import type { ColumnMapping, MatchWeights } from '@/data/banking'
import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

interface BankingPreferences {
  /** Fractions that add up to 1. */
  matchWeights?: MatchWeights
  /** False leaves even sure matches to the person. */
  isAutoLinkOn?: boolean
  /** Which column holds what in the files of other banks, by a short name for their columns. */
  columns?: Readonly<Record<string, ColumnMapping>>
}

declare module '@/data/records/preferences' {
  interface Preferences {
    banking?: BankingPreferences
  }
}

export const banking = preferenceSection('banking', { read: record })
