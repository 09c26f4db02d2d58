import { useMemo } from 'react'
import { readSharedGear, type SharedRegister } from '@/data/rental-houses'
import { useSharedCatalogues } from './useSharedCatalogues'

/** Items and sets of connections, for gear lists. */
export function useSharedGear(): SharedRegister {
  const catalogues = useSharedCatalogues()
  return useMemo(() => readSharedGear(catalogues), [catalogues])
}
