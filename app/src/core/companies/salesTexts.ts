import { useMemo } from 'react'
import { belongsToCompany, standardTemplateOf } from '@/data/companies'
import { type InvoiceTemplate, invoiceTemplates } from '@/data/records/invoiceTemplates'
import { type Product, products } from '@/data/records/products'
import { compareNames } from '@/shared/utils/compareNames'
import { useRecords } from '../records'
import { useCompanyScope } from './companyScope'

const inOrder = (list: readonly Product[]): readonly Product[] =>
  [...list].sort((one, other) => compareNames(one.nameDe ?? '', other.nameDe ?? ''))

/** What the business whose books are open sells again and again, by name. */
export function useProducts({ withArchived = false } = {}): readonly Product[] {
  const all = useRecords(products)
  const { scope } = useCompanyScope()
  return useMemo(
    () => inOrder(scope(all).filter(({ archived }) => withArchived || !archived)),
    [all, scope, withArchived],
  )
}

/** What the company of a paper sells, whichever books are open: another one may charge another VAT. */
export function useProductsOf({ companyId }: { companyId?: string | null | undefined }): readonly Product[] {
  const all = useRecords(products)
  const { enabled, defaultCompanyId } = useCompanyScope()
  return useMemo(() => {
    const isOurs = (product: Product) =>
      !enabled || belongsToCompany(product, companyId || defaultCompanyId, defaultCompanyId)
    return inOrder(all.filter((product) => !product.archived && isOurs(product)))
  }, [all, enabled, companyId, defaultCompanyId])
}

/** The texts of mails and papers. The default one comes first, and there always is one. */
export function useTextTemplates(): readonly InvoiceTemplate[] {
  const all = useRecords(invoiceTemplates)
  const { scope, activeCompanyId } = useCompanyScope()
  return useMemo(() => {
    const own = [...scope(all)].sort(
      (one, other) =>
        Number(!!other.isDefault) - Number(!!one.isDefault) || compareNames(one.name ?? '', other.name ?? ''),
    )
    return own.length ? own : [standardTemplateOf(activeCompanyId)]
  }, [all, scope, activeCompanyId])
}
