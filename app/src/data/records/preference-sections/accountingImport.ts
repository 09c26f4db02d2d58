import type { ImportBatch, SevdeskMapping } from '@/data/accounting/import'
import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

interface ImportPreferences {
  /** What was imported, the newest first. */
  batches?: readonly ImportBatch[]
  /** Ids of categories, by what the other program called them. */
  categories?: Readonly<Record<string, string>>
  /** Which column holds what, by kind and columns of a file. */
  columns?: Readonly<Record<string, SevdeskMapping>>
}

declare module '@/data/records/preferences' {
  interface Preferences {
    accountingImport?: ImportPreferences
  }
}

export const accountingImport = preferenceSection('accountingImport', { read: record })
