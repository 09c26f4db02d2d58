import { isRecord } from '@/shared/utils/plain'
import { exactly, text } from '@/shared/utils/shape'

/** Stands for a row of the gear list. */
interface LinkedItem {
  id: string
  linkedItemId: string
  quantityOverride: number | null
  notes: string
}

interface ExtraItem {
  id: string
  name: string
  quantity: number
  notes: string
  deviceLibraryItemId?: string
}

/** An entry of a camera package's own list: a link to a row of the gear list, or free text. */
export function normalizeLinkedOrExtraItem(value: unknown): LinkedItem | ExtraItem | null {
  if (!isRecord(value)) return null
  const { linkedItemId, quantityOverride, deviceLibraryItemId } = value
  const common = { id: text(value.id), notes: text(value.notes) }
  if (text(linkedItemId)) {
    const isSet = quantityOverride !== undefined && quantityOverride !== null
    const override =
      isSet && Number.isFinite(Number(quantityOverride)) ? Math.max(Number(quantityOverride), 1) : null
    return exactly<LinkedItem>(value, {
      ...common,
      linkedItemId: text(linkedItemId),
      quantityOverride: override,
    })
  }
  return exactly<ExtraItem>(value, {
    ...common,
    name: text(value.name),
    quantity: Math.max(Number(value.quantity) || 1, 1),
    ...(text(deviceLibraryItemId) && { deviceLibraryItemId: text(deviceLibraryItemId) }),
  })
}
