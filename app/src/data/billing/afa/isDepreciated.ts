import { monthOf } from '@/data/owned-gear'
import { type AfaItem, afaInputsFromGear } from './afaItem'

/** Whether an item stands in the books at all. */
export function isDepreciated(item: AfaItem): boolean {
  const { base, method, dates } = afaInputsFromGear(item)
  return method !== 'none' && base > 0 && !Number.isNaN(monthOf(dates[0] ?? ''))
}
