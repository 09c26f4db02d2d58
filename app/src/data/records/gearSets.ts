import type { InsurancePolicy } from '../normalizers/ownedGearNormalizer'
import { type InState, recordList } from '../recordKind'
import type { ErpamCoverageScope } from './ownedGear'

export const pricingModes = ['sum', 'fixed', 'percentage_discount'] as const

export interface GearSetItem {
  /** Equals `owned_gear_id`: an owned item belongs to a set at most once. */
  id: string
  owned_gear_id: string
  quantity?: number
  /** Left out when the set is exported as one row of an insurance list. */
  excluded_from_set_export?: boolean
}

/** A named bundle of owned gear, printed on labels as "gs_" and a UUID. */
export interface GearSet {
  id: string
  name?: string
  description?: string
  /** ISO code; missing means EUR. */
  currency?: string
  pricing_mode?: (typeof pricingModes)[number]
  /** The set's own prices, for "fixed". */
  set_price_per_day?: number | null
  set_price_per_week?: number | null
  set_price_per_month?: number | null
  /** Percentage off the summed rates of the items. */
  percentage_discount?: number | null
  items?: GearSetItem[]
  /** The item that stands for the set and gives it its category. Without one the first item does. */
  lead_owned_gear_id?: string | null
  insurance_export_as_set?: boolean
  /** What the set as a whole cost. */
  purchase_price?: number | null
  purchase_date?: string | null
  replacement_value?: number | null
  erpam_coverage_scope?: ErpamCoverageScope | null
  erpam_category_override?: string | null
  insurance_policies?: InsurancePolicy[]
  user_id?: string
  created_at?: string
  updated_at?: string
  deleted_at?: string | null
}

declare module '@/types/appState' {
  interface AppState {
    gearSets: InState<typeof gearSets>
  }
}

export const gearSets = recordList<GearSet>('gearSets', {
  editedAt: 'updated_at',
  refersTo: { owned_gear_id: 'ownedGear', lead_owned_gear_id: 'ownedGear', user_id: null },
  defaults: () => ({ name: '', description: '', pricing_mode: 'sum', items: [], insurance_policies: [] }),
})
