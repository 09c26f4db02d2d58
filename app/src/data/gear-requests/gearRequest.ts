export const gearRequestStatuses = [
  'requested',
  'quoted',
  'renegotiating',
  'confirmed',
  'active',
  'returned',
  'completed',
  'declined',
  'cancelled',
  'expired',
] as const
export type GearRequestStatus = (typeof gearRequestStatuses)[number]

/** One thing that somebody asks for. */
export interface GearRequestItem {
  id: string
  request_id: string
  item_label: string
  device_library_item_id: string | null
  /** The item among the owner's gear. */
  owned_gear_id: string | null
  quantity: number
  item_status: 'pending' | 'accepted' | 'declined'
  /** Quoted, net, for one unit and day. */
  final_daily_rate: number | null
  total_price: number | null
  /** What the requester would pay for one unit and day. */
  counter_price: number | null
  /** Units that the owner has back, once there is a signed return; devices of older versions don't say it. */
  returned?: number | null
}

/** What a visitor of a public catalogue chose, with the names and prices that the catalogue has. */
export interface PublicRequestItem {
  id?: string
  name?: string
  label?: string
  quantity?: number | string
  daily_rate?: number | string
  price?: number | string
  /** Quoted for all units and days, net. */
  total_price?: number | string
  /** Units that the owner has back. */
  returned?: number
  owned_gear_id?: string
  type?: string
  subItems?: { id: string; name: string; quantity?: number }[]
}

/** What either side has offered: of a quote the prices, of a counter-offer the wishes. */
export interface GearRequestQuote {
  version: number
  created_by: string
  items_snapshot: Record<string, unknown>[]
  message: string | null
  created_at: string
}

export interface GearRequestMessage {
  id: string
  sender_user_id: string
  message: string
  type: 'halt' | 'counter_offer' | 'cancellation'
  created_at: string
}

/** Somebody asks somebody else for gear. Both read it on the server, and change it by its procedures alone. */
export interface GearRequest {
  id: string
  owner_user_id: string
  owner_name?: string
  /** The account of whoever asks; null for somebody without one. */
  requester_user_id: string | null
  /** "public" when it came by the public catalogue. */
  source: string | null
  project_id: string | null
  project_title: string | null
  /** "YYYY-MM-DD" */
  shoot_start: string | null
  shoot_end: string | null
  /** Days for which the gear is away before and after the shoot. */
  prep_days: number
  return_days: number
  status: GearRequestStatus
  /** Each step names the one that it saw, and is refused when that is no longer so. */
  version: number
  message: string | null
  currency: string
  /** Charged on a quote to somebody without an account, in percent. */
  tax_rate?: number | null
  halt_message: string | null
  expires_at: string | null
  cancellation_asked_by: string | null
  /** When the owner has changed last what was agreed. */
  changed_at?: string | null
  requester_name: string | null
  requester_company: string | null
  requester_email: string | null
  requester_phone: string | null
  requester_street: string | null
  requester_zip: string | null
  requester_city: string | null
  requester_country: string | null
  requester_vat_id: string | null
  /** In which somebody without an account has asked. */
  requester_language?: 'de' | 'en' | null
  requested_items: PublicRequestItem[]
  /** When the owner's devices had written down what this version says. */
  acknowledged_at: string | null
  created_at: string
  updated_at: string
  gear_request_items?: GearRequestItem[]
  gear_request_quotes?: GearRequestQuote[]
  gear_request_messages?: GearRequestMessage[]
}

/** What somebody borrows by now, as the owner's rental says it. */
export interface AgreedGear {
  days: Pick<GearRequest, 'shoot_start' | 'shoot_end' | 'prep_days' | 'return_days'>
  items: {
    id: string
    label: string
    gearId: string | null
    quantity: number
    finalDailyRate: number
    totalPrice: number
    /** Units that have come back with a closed note. */
    returned?: number
  }[]
  /** In percent, for somebody without an account: they read a price with tax. */
  taxRate?: number
}
