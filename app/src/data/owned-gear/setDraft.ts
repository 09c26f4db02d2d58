/*
 * Fills the editor's form from a stored set, or from nothing for a new one, so that a field is
 * undefined only if an override makes it so. Amounts use ??, which keeps a stored 0, while an
 * empty name or pricing mode falls back through ||.
 */
import type { GearSet } from '@/data/records/gearSets'

/** What the editor of a set begins with. */
export const normalizeSetDraft = (set?: Partial<GearSet> | null, overrides: Partial<GearSet> = {}) => ({
  name: set?.name || '',
  description: set?.description || '',
  pricing_mode: set?.pricing_mode || ('sum' as const),
  set_price_per_day: set?.set_price_per_day ?? null,
  set_price_per_week: set?.set_price_per_week ?? null,
  set_price_per_month: set?.set_price_per_month ?? null,
  percentage_discount: set?.percentage_discount ?? null,
  items: Array.isArray(set?.items) ? set.items : [],
  lead_owned_gear_id: set?.lead_owned_gear_id ?? null,
  insurance_export_as_set: Boolean(set?.insurance_export_as_set),
  purchase_price: set?.purchase_price ?? null,
  purchase_date: set?.purchase_date ?? null,
  replacement_value: set?.replacement_value ?? null,
  erpam_coverage_scope: set?.erpam_coverage_scope ?? null,
  erpam_category_override: set?.erpam_category_override ?? null,
  insurance_policies: Array.isArray(set?.insurance_policies) ? set.insurance_policies : [],
  ...overrides,
})

/**
 * Derived from the function, so a field added there is in the type too.
 */
export type GearSetDraft = ReturnType<typeof normalizeSetDraft>
