import type { AiImportRow } from '@/data/ai'
import { companies } from '@/data/records/companies'
import { getRecord } from '../records'

/** Whose a document is, where the assistant that has read it said so, and that company is still there. */
export function ownerOfImport({ payload }: AiImportRow): { companyId?: string } {
  const { companyId } = payload
  const company = typeof companyId === 'string' ? getRecord(companies, companyId) : undefined
  return company && !company.archivedAt ? { companyId: company.id } : {}
}
