import type { Category, GearItem, GeneratedAs } from '@/types'

type RowKey = Pick<GeneratedAs, 'name' | 'category' | 'packageCardId' | 'packageId'>

export const keyOf = ({ name, category, packageCardId, packageId }: RowKey): string =>
  JSON.stringify([packageCardId ?? '', category ?? '', name, ...(packageId ? [packageId] : [])])

/** The key of the category that a row goes into. */
export const homeOf = ({ category, packageCardId }: Omit<RowKey, 'name'>): string =>
  keyOf({ name: '', category, packageCardId })

/** The key by which a row of the list is found again; older ones say less of themselves than their category does. */
export function rowKey({ generatedAs: was, name }: GearItem, category: Category): Required<RowKey> {
  const isKnown = was?.category !== undefined
  return {
    name: was?.name ?? name,
    category: isKnown ? (was.category as string) : category.name,
    packageCardId: (isKnown ? was.packageCardId : category.packageCardId) ?? '',
    packageId: was?.packageId ?? '',
  }
}
