import type { OwnedGearItem } from '@/data/records/ownedGear'

/** Notes in the damage log what parts were called that the edit from `before` to `after` has renamed or removed. */
export function withKeptPartNames(before: OwnedGearItem, after: OwnedGearItem): OwnedGearItem {
  if (before.components === after.components || !after.wear_log?.length) return after
  const names = new Map(after.components?.map(({ id, name }) => [id, name]))
  const lost = new Map(
    before.components?.filter(({ id, name }) => names.get(id) !== name).map(({ id, name }) => [id, name]),
  )
  if (!after.wear_log.some(({ componentId }) => componentId && lost.has(componentId))) return after
  return {
    ...after,
    wear_log: after.wear_log.map((entry) => {
      const name = entry.componentId && lost.get(entry.componentId)
      return name ? { ...entry, cachedComponentName: name } : entry
    }),
  }
}
