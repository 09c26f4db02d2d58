import { actingUid } from '@/data/auth'
import { removeInvoiceTemplate, standardTemplateOf } from '@/data/companies'
import { type ImportedProduct, newProduct } from '@/data/invoices'
import { type InvoiceTemplate, invoiceTemplates } from '@/data/records/invoiceTemplates'
import { type Product, products } from '@/data/records/products'
import { nowIso } from '@/shared/utils/plain'
import {
  addRecord,
  getRecords,
  inOneStep,
  isDownloaded,
  removeRecord,
  type Step,
  updateRecord,
} from '../records'
import { getCompanies } from './companyList'
import { getIssuer } from './issuer'
import { belongsToActive, stampActive } from './scopeNow'

export const addProduct = (fields: Omit<Product, 'id'>): Product =>
  addRecord(products, { ownerUid: actingUid(), createdAt: nowIso(), ...stampActive(fields) })

/**
 * Products are known by their number; by their name where the file or the product has none. `named` are all numbers of the
 * file: other rows mean these products.
 */
function findKnown({ sku, nameDe }: ImportedProduct, named: ReadonlySet<unknown>): Product | undefined {
  const own = getRecords(products).filter(belongsToActive)
  const alike = own.filter((product) => product.nameDe === nameDe)
  return (
    own.find((product) => sku && product.sku === sku) ??
    alike.find((product) => !product.sku) ??
    alike.find((product) => !sku && !named.has(product.sku))
  )
}

/** Changes what a file says of known products, and adds all others. */
export const importProducts = (rows: readonly ImportedProduct[], step?: Step) =>
  inOneStep(() => {
    const { taxRate } = getIssuer()
    const named = new Set(rows.map(({ sku }) => sku))
    for (const row of rows) {
      const known = findKnown(row, named)
      const { defaultTaxRate, ...others } = row
      const said = {
        ...others,
        ...(defaultTaxRate !== undefined && { defaultTaxRate: defaultTaxRate ?? taxRate }),
      }
      if (known) updateRecord(products, known.id, said)
      else addProduct({ ...newProduct, defaultTaxRate: taxRate, ...said })
    }
  }, step)

const ownTemplates = () => getRecords(invoiceTemplates).filter(belongsToActive)

/** Makes one template the default, and with that all others no longer are. */
export function setDefaultTemplate(id: string): void {
  inOneStep(() => {
    for (const { id: other, isDefault } of ownTemplates()) {
      if (isDefault !== (other === id)) updateRecord(invoiceTemplates, other, { isDefault: other === id })
    }
  })
}

/** The standard texts, which nobody had to store until then, stay the default beside the first own ones. */
export function addTemplate(fields: Omit<InvoiceTemplate, 'id'> & { id?: string }): void {
  const add = (template: typeof fields) =>
    addRecord(invoiceTemplates, { ownerUid: actingUid(), createdAt: nowIso(), ...stampActive(template) })
  const standard = standardTemplateOf(getCompanies().activeCompanyId)
  inOneStep(() => {
    // On a new device the own templates may still be on their way.
    if (isDownloaded() && !ownTemplates().length && fields.id !== standard.id) add(standard)
    add({ isDefault: false, ...fields })
  })
}

export function deleteTemplate(id: string): void {
  const before = ownTemplates()
  const after = removeInvoiceTemplate(before, id, { ownerUid: actingUid() })
  inOneStep(() => {
    removeRecord(invoiceTemplates, id)
    for (const template of after) {
      const known = before.find((old) => old.id === template.id)
      if (!known) addRecord(invoiceTemplates, stampActive(template))
      else if (known !== template && known.isDefault !== template.isDefault)
        updateRecord(invoiceTemplates, template.id, { isDefault: template.isDefault })
    }
  })
}
