import { getProjectAccess } from '@/core/collab'
import { putCustomDevices, setStockOverride } from '@/core/devices'
import { getRecords, inOneStep, updateRecord } from '@/core/records'
import { buildStockOverride, catalogRows, getLoadedDeviceCatalog } from '@/data/devices'
import { projects } from '@/data/records/projects'
import type { LibraryItem } from '@/types'
import { renameDevice } from '../logic/renameDevice'

// Nobody edited the projects: they keep their place among the recent ones.
const quietly = { isAutomatic: true, keepEditTime: true }

/** Own devices are stored as they are; of a stock device only what the user changed. */
export function saveDevice(device: LibraryItem, formerName: string): void {
  if (device.isStock) {
    const raw = catalogRows(getLoadedDeviceCatalog() ?? {}).get(device.id)?.row
    setStockOverride(device.id, buildStockOverride(raw, device, device.category))
    return
  }
  inOneStep(() => {
    putCustomDevices([device])
    if (!formerName || formerName === device.name) return
    for (const { id } of getRecords(projects)) {
      if (getProjectAccess(id).canEdit)
        updateRecord(projects, id, (project) => renameDevice(project, formerName, device.name), quietly)
    }
  }, quietly)
}
