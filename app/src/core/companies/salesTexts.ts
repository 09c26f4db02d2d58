import { useMemo } from 'react'
import { standardTemplateOf } from '@/data/companies'
import { type InvoiceTemplate, invoiceTemplates } from '@/data/records/invoiceTemplates'
import { type Product, products } from '@/data/records/products'
import { useRecords } from '../records'
import { useCompanyScope } from './companyScope'

/** What the business sells again and again, by name; those that are archived are no longer offered. */
export function useProducts({ withArchived = false } = {}): readonly Product[] {
  const all = useRecords(products)
  const { scope } = useCompanyScope()
  return useMemo(
    () =>
      scope(all)
        .filter(({ archived }) => withArchived || !archived)
        .sort((one, other) => (one.nameDe ?? '').localeCompare(other.nameDe ?? '')),
    [all, scope, withArchived],
  )
}

/** The texts of mails and papers. The default one comes first, and there always is one. */
export function useTextTemplates(): readonly InvoiceTemplate[] {
  const all = useRecords(invoiceTemplates)
  const { scope, activeCompanyId } = useCompanyScope()
  return useMemo(() => {
    const own = [...scope(all)].sort(
      (one, other) =>
        Number(!!other.isDefault) - Number(!!one.isDefault) ||
        (one.name ?? '').localeCompare(other.name ?? ''),
    )
    return own.length ? own : [standardTemplateOf(activeCompanyId)]
  }, [all, scope, activeCompanyId])
}
