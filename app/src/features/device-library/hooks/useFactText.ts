/*
 * Gives a stable callback that looks up a named fact with factOf and passes the result, undefined
 * included, to the text function.
 */
import { useCallback } from 'react'
import { useWholeAttributeText } from '@/shared/hooks/device/useAttributeText'
import type { CatalogDevice, LibraryItem } from '@/types'
import { factOf } from '../logic/deviceFacts'

export function useFactText() {
  const attributeText = useWholeAttributeText()
  return useCallback(
    (device: LibraryItem, row: CatalogDevice | undefined, name: string) =>
      attributeText(factOf(device, row, name)),
    [attributeText],
  )
}
