import { isRecord } from '@/shared/utils/plain'
import type { GearItem, ProviderAssignment } from '@/types'

export const isCanceled = ({ status }: Pick<GearItem, 'status'>): boolean => status === 'canceled'

const refusals: readonly (string | undefined)[] = ['declined', 'cancelled', 'expired']

/** Whether a connection has said no to what the list wants of them. */
export const isRefusedShare = ({ _requestStatus }: Partial<ProviderAssignment>): boolean =>
  refusals.includes(_requestStatus)

/** The row with the units that come; none where all were refused. */
function withoutRefused<Row extends Partial<GearItem>>(item: Row): Row[] {
  const shares = item.providerAssignments ?? []
  const coming = shares.filter((share) => !share || !isRefusedShare(share))
  if (coming.length === shares.length) return [item]
  const all = Number(item.quantity) || 1
  const refused = shares.filter((share) => !coming.includes(share))
  const quantity = all - refused.reduce((sum, share) => sum + (share.quantity ?? all), 0)
  return quantity > 0 ? [{ ...item, quantity, providerAssignments: coming }] : []
}

type Rows = readonly { items?: readonly GearItem[] }[] | null | undefined

/** The gear that the list asks for, without what was canceled, and without rows that a damaged file left empty. */
export const wantedItems = (categories: Rows): GearItem[] =>
  (categories ?? []).flatMap(
    (category) => category?.items?.filter((item) => isRecord(item) && !isCanceled(item)) ?? [],
  )

/** The gear that really comes, without what was canceled or refused: it has a weight, a price and a way back. */
export const comingItems = (categories: Rows): GearItem[] => wantedItems(categories).flatMap(withoutRefused)
