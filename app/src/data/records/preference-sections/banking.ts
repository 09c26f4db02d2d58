import type { ColumnMapping, MatchWeights } from '@/data/banking'
import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

interface BankingPreferences {
  /** How much each criterion counts, as fractions that add up to 1. */
  matchWeights?: MatchWeights
  /** False leaves every match to the person, even a sure one. */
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
