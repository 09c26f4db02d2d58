import type { SevdeskFile } from '@/data/accounting/import'
import type { Translate } from '@/i18n'

export const fileWords = (t: Translate): Readonly<Record<SevdeskFile, string>> => ({
  contacts: t('accountingImport.file.contacts', 'Contacts'),
  invoices: t('accountingImport.file.invoices', 'Invoices'),
  expenses: t('accountingImport.file.expenses', 'Receipts'),
  quotes: t('accountingImport.file.quotes', 'Quotes'),
})
