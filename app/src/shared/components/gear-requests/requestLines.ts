import { roundMoney } from '@common/money'
import { type GearRequest, isAgreed, isLentOut, isRefused, unitsOf } from '@/data/gear-requests'

export interface RequestLine {
  id: string
  label: string
  quantity: number
  status: 'pending' | 'accepted' | 'declined'
  /** Price of one unit for a day. */
  rate: number | null
  counter: number | null
  /** What all its units cost for all days, net. */
  total: number
  /** How many of its units the owner has back, as long as somebody has the others. */
  returned: number
  gearId: string | null
  /** What is in a set; null for a single item. */
  parts: { id: string; name: string; quantity: number }[] | null
}

const numberOrNull = (value: unknown) => {
  const number = value == null || value === '' ? Number.NaN : Number(value)
  return Number.isFinite(number) ? number : null
}

/**
 * The lines as they are shown: where nobody answered each of them, the answer to the whole request holds. Nothing comes of
 * one that was called off, whatever was agreed before.
 */
export const answeredLinesOf = (request: GearRequest): RequestLine[] =>
  linesOfRequest(request).map((line) => {
    if (isRefused(request)) return { ...line, status: 'declined' }
    if (line.status !== 'pending') return line
    return isAgreed(request) || request.status === 'quoted' ? { ...line, status: 'accepted' } : line
  })

/** What comes to the requester costs this much, net. */
export const netTotalOf = (lines: readonly RequestLine[]): number =>
  roundMoney(lines.reduce((sum, { status, total }) => (status === 'declined' ? sum : sum + total), 0))

/** Whether somebody lends this to a connection for nothing: then there is a price, and nothing to bill. */
export function isLentForFree(request: GearRequest): boolean {
  const lines = answeredLinesOf(request).filter(({ status }) => status === 'accepted')
  return request.source !== 'public' && lines.some(({ rate }) => rate === 0) && !netTotalOf(lines)
}

/** What is asked for, whether its requester has an account or not. */
export function linesOfRequest(request: GearRequest): RequestLine[] {
  const { source, gear_request_items = [], requested_items = [] } = request
  const backOf = ({ returned }: { returned?: number | null }) => (isLentOut(request) ? (returned ?? 0) : 0)
  if (source !== 'public') {
    return gear_request_items.map((item) => ({
      id: item.id,
      label: item.item_label,
      quantity: item.quantity,
      status: item.item_status ?? 'pending',
      rate: numberOrNull(item.final_daily_rate),
      counter: numberOrNull(item.counter_price),
      total: numberOrNull(item.total_price) ?? 0,
      returned: backOf(item),
      gearId: item.owned_gear_id,
      parts: null,
    }))
  }
  return requested_items.map((item, place) => ({
    id: item.id ?? String(place),
    label: item.name || item.label || '',
    quantity: unitsOf(item.quantity),
    status: 'pending',
    rate: numberOrNull(item.daily_rate ?? item.price),
    counter: null,
    total: numberOrNull(item.total_price) ?? 0,
    returned: backOf(item),
    gearId: item.owned_gear_id ?? null,
    parts:
      item.type === 'set'
        ? (item.subItems ?? []).map((part) => ({ ...part, quantity: part.quantity ?? 1 }))
        : null,
  }))
}
