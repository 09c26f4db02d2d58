import { getSingle, loadWholeState } from '@/core/records'
import { referencedIds } from '@/core/records/referencedIds'
import { globalRules } from '@/data/auto-gear/services/globalRulesStore'
import { presets } from '@/data/auto-gear/services/presetStore'
import { deviceLibrary } from '@/data/records/deviceLibrary'
import { rememberedItems } from '@/data/records/rememberedItems'
import { isRecord } from '@/shared/utils/plain'
import type { LibraryItem } from '@/types'

/** Notes every text of a value: rows that were typed by hand, and rules, know a device by its name alone. */
function noteTexts(value: unknown, found: Set<string>): void {
  if (typeof value === 'string') found.add(value.trim().toLowerCase())
  else if (Array.isArray(value)) {
    for (const entry of value) noteTexts(entry, found)
  } else if (isRecord(value)) {
    for (const entry of Object.values(value)) noteTexts(entry, found)
  }
}

/** Devices of the user's own that are on no list, in no rule and no favorites. */
export async function findUnusedDevices(): Promise<readonly LibraryItem[]> {
  const { items, favoriteIds = [] } = getSingle(deviceLibrary)
  const own = items.filter(({ isStock, stockDeviceId }) => !isStock && !stockDeviceId)
  if (!own.length) return []
  const [used, state, ...rules] = await Promise.all([
    referencedIds(deviceLibrary.key, [rememberedItems.key]),
    loadWholeState(),
    globalRules.ensureLoaded(),
    presets.ensureLoaded(),
  ])
  const { projects, templates, gearSets, ownedGear, preferences } = state()
  const said = new Set<string>()
  noteTexts([rules, projects, templates, gearSets, ownedGear, preferences.autoGearHardwareDefaults], said)
  return own.filter(
    ({ id, name }) =>
      !used.has(id) &&
      !favoriteIds.includes(id) &&
      !said.has(id.toLowerCase()) &&
      !said.has(name.trim().toLowerCase()),
  )
}
