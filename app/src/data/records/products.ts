import { type InState, recordList } from '../recordKind'

/** Something that is sold again and again. Lines of quotes and invoices copy from it. */
export interface Product {
  id: string
  ownerUid?: string
  companyId?: string
  nameDe?: string
  nameEn?: string
  defaultUnit?: string
  /** Net price of one unit. */
  defaultUnitPrice?: number
  /** A percentage, such as 19. */
  defaultTaxRate?: number
  defaultDescription?: string
  sku?: string
  /** Nobody is offered the product any more, but older lines still name it. */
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
