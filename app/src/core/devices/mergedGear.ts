import { getSingle, installAfterMerge } from '@/core/records'
import type { AfterMerge } from '@/data/changes'
import { haveCamerasMet } from '@/data/projects'
import { deviceLibrary } from '@/data/records/deviceLibrary'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { catalogStore, loadCatalog } from './catalogStore'

type ProjectVersions = Parameters<typeof haveCamerasMet>[0]

/** Where people changed the cameras of one project apart from each other, its gear list gets what all of them need. */
export const mergedGear: AfterMerge = {
  async prepare(key, versions) {
    if (key === projects.key && haveCamerasMet(versions as ProjectVersions)) await loadCatalog()
  },
  settle(key, merged, versions) {
    const { loaded } = catalogStore.getState()
    if (key !== projects.key || !loaded || !haveCamerasMet(versions as ProjectVersions)) return merged
    const { catalog, devices } = loaded
    const { items, stockOverrides } = getSingle(deviceLibrary)
    const known = devices.withCustomDevices(devices.withStockOverrides(catalog, stockOverrides), items)
    return devices.regenerateAllPackageGear(merged as unknown as Project, known) as unknown as typeof merged
  },
}

installAfterMerge(mergedGear)
