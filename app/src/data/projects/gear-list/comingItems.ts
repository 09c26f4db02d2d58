import type { GearItem } from '@/types'

export const isCanceled = ({ status }: Pick<GearItem, 'status'>): boolean => status === 'canceled'

/** The gear that really comes, without what was canceled: it has a weight, a price and a way back. */
export const comingItems = (
  categories: readonly { items?: readonly GearItem[] }[] | null | undefined,
): GearItem[] => (categories ?? []).flatMap(({ items }) => items?.filter((item) => !isCanceled(item)) ?? [])
