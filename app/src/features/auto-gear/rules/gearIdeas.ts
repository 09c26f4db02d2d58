/*
 * Suggests up to six names of gear that go with the cameras, monitors and scenarios in a rule's
 * conditions. Each trigger yields names from the catalogue tables that suit its type, other types
 * yield none, and the joined list is cleaned and cut at the end.
 */
import {
  type AutoGearRule,
  buildBrandRigMap,
  buildCameraFamilyAccessoryMap,
  listGimbalBodies,
  listMonitorsBySize,
  readDistributedMonitor,
} from '@/data/auto-gear'
import { deviceTable } from '@/data/devices'
import type { DeviceCatalog } from '@/types'

const mostIdeas = 6

/** Gear that belongs to what a rule's conditions name: cages of a camera, vests of a body rig. */
export function gearIdeas({ triggers, items }: AutoGearRule, catalog: DeviceCatalog | null): string[] {
  const table = (path: string) => deviceTable(catalog, path)
  const ideas = triggers.flatMap(({ type, values }): string[] => {
    const names = values.map(String)
    if (type === 'camera') {
      // Keeps just the cameras that the condition names, so the family map is built for these
      // alone.
      const cameras = Object.fromEntries(
        Object.entries(table('cameras')).filter(([name]) => names.includes(name)),
      )
      // If cages and rigging share a name, the rigging entry wins, as it is spread last.
      const accessories = { ...table('accessories.cages'), ...table('accessories.rigging') }
      return Object.values(buildCameraFamilyAccessoryMap(accessories, cameras)).flatMap(
        (family) => family.items,
      )
    }
    if (type === 'videoDistribution') {
      return names.flatMap((name) => {
        // A name from which no size can be read gives no ideas. Small monitors come from one
        // table, every other size from the directors' monitors.
        const size = readDistributedMonitor(name)?.size
        return size ? listMonitorsBySize(table(size === 'small' ? 'monitors' : 'directorMonitors'), size) : []
      })
    }
    if (type !== 'scenario') return []
    const rigs = buildBrandRigMap(table('accessories.cameraSupport'))
    return names.flatMap((name) => [
      ...(rigs[name]?.triggerValues ?? []),
      ...(rigs[name]?.itemValues ?? []),
      ...(name === 'Gimbal' ? listGimbalBodies({}, table('gimbals')).bodyNames : []),
    ])
  })
  // Repeated names and gear already in the rule are dropped before the cut, so they do not use up
  // any of the six places.
  return [...new Set(ideas)].filter((name) => !items.some((item) => item.name === name)).slice(0, mostIdeas)
}
