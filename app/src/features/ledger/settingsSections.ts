/*
 * Registers the settings of the books, which open once their records are loaded.
 */
import { Scale } from 'lucide-react'
import { bookLists } from '@/core/ledger/bookLists'
import { loadRecords } from '@/core/records'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'books',
    group: 'accounting',
    order: 60,
    titleKey: 'ledger.settings.title',
    title: 'Books',
    icon: Scale,
    load: async () => {
      // Waits for all lists before the section is imported, so it doesn't render ahead of its
      // records. If one list fails, load fails too.
      await Promise.all(bookLists.map(loadRecords))
      return import('./settings/BooksSettings')
    },
  },
]
