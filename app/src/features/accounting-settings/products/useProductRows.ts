import { useMemo } from 'react'
import type { Product } from '@/data/records/products'
import { compareNames } from '@/shared/utils/compareNames'

/** The products that the list shows, by name, and how many there are of both sorts. */
export function useProductRows(products: readonly Product[], { showArchived }: { showArchived: boolean }) {
  return useMemo(() => {
    const archived = products.filter((product) => product?.archived === true)
    return {
      rows: (showArchived ? archived : products.filter((product) => product && product.archived !== true))
        .filter(({ id }) => typeof id === 'string')
        .sort((one, other) => compareNames(one.nameDe ?? '', other.nameDe ?? '')),
      activeCount: products.length - archived.length,
      archivedCount: archived.length,
    }
  }, [products, showArchived])
}
