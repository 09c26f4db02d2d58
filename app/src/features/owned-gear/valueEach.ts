import { getReplacementValue, hasEstimatedValue } from '@/data/insurance'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'

/** Somebody may have named the value in the library alone: the register and the insurance page count the same. */
const libraryOf = ({ __device }: ListedGear) => ({ get: () => __device })

/** What one unit costs to buy again; null where nobody knows it. */
export const valueEachOf = (item: ListedGear): number | null => getReplacementValue(item, libraryOf(item))

export const isValueEstimated = (item: ListedGear): boolean => hasEstimatedValue(item, libraryOf(item))
