import { type InState, recordList } from '../recordKind'

/** What somebody sells again and again; lines copy from it. */
export interface Product {
  id: string
  ownerUid?: string
  companyId?: string
  nameDe?: string
  nameEn?: string
  defaultUnit?: string
  /** Net. */
  defaultUnitPrice?: number
  /** In percent. */
  defaultTaxRate?: number
  defaultDescription?: string
  sku?: string
  /** No longer offered; lines that were taken from it still name it. */
  archived?: boolean
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    products: InState<typeof products>
  }
}

export const products = recordList<Product>('products', {
  keepsDeleted: true,
  refersTo: { companyId: 'companies' },
  texts: { nameDe: 'line', nameEn: 'line', defaultDescription: 'lines', sku: 'line' },
})
