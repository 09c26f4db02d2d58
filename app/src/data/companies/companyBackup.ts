import type { Company } from '@/data/records/companies'
import { isRecord, nowIso as now } from '@/shared/utils/plain'
import { belongsToCompany } from './membership'

/**
 * What is given to the first company as soon as there are several. `recurringInvoices` stand in the preferences, the
 * others are kinds of records.
 */
export const accountingEntityTypes = [
  'invoices',
  'invoicePapers',
  'customerQuotes',
  'orderConfirmations',
  'deliveryNotes',
  'expenses',
  'recurringInvoices',
  'cashRegisters',
  'cashBookEntries',
  'fixedAssets',
  'journalEntries',
  'products',
  'invoiceTemplates',
  'pdfTemplates',
] as const

/** The rest of a company's books. What says nothing of a company is the first one's, or goes with what it refers to. */
export const furtherBookTypes = [
  'recurringExpenses',
  'billingDrafts',
  'externalDunningInvoices',
  'quoteTerms',
  'quoteTemplates',
  'fiscalYears',
  'chartOfAccounts',
  'cashCounts',
  'bankAccounts',
  'bankTransactions',
  'bankTransactionLinks',
  'bankTransactionAttachments',
] as const

export interface CompanyBackup {
  format: 'kelvora/company-backup'
  version: 1
  exportedAt: string
  company: Company | null
  entities: Readonly<Record<string, readonly object[]>>
  summary: { companyId: string | null; totalRecords: number; types: string[] }
}

interface BackupOptions {
  company?: Company | null
  entitiesByType?: unknown
  nowIso?: string
  defaultCompanyId?: string | null
}

export function buildCompanyBackup({
  company: given,
  entitiesByType,
  nowIso = now(),
  defaultCompanyId = null,
}: BackupOptions): CompanyBackup {
  const company = isRecord(given) ? (given as unknown as Company) : null
  const companyId = company?.id ?? null
  const lists = isRecord(entitiesByType) ? entitiesByType : {}
  const entities: Record<string, object[]> = {}
  for (const type of [...accountingEntityTypes, ...furtherBookTypes]) {
    const list: unknown[] = Array.isArray(lists[type]) ? lists[type] : []
    const own = list.filter(
      (entity): entity is object => isRecord(entity) && belongsToCompany(entity, companyId, defaultCompanyId),
    )
    if (own.length) entities[type] = own
  }
  const types = Object.keys(entities)
  const totalRecords = Object.values(entities).reduce((sum, list) => sum + list.length, 0)
  return {
    format: 'kelvora/company-backup',
    version: 1,
    exportedAt: nowIso,
    company,
    entities,
    summary: { companyId, totalRecords, types },
  }
}
