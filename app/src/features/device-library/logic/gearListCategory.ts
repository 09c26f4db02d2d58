import { gearListPlaceOf } from '@/data/devices'
import { insertByCategoryOrder } from '@/data/projects'
import { generateId } from '@/shared/utils/generateId'
import type { GearItem, LibraryItem, Project } from '@/types'

/** The project with new rows for the devices, each in the section where it belongs. */
export function withDevices(project: Project, devices: readonly LibraryItem[], quantity: number): Project {
  let { categories } = project
  for (const device of devices) {
    const place = gearListPlaceOf(device)
    const row: GearItem = {
      id: generateId(),
      name: device.name,
      quantity,
      details: device.details ?? '',
      notes: '',
      status: 'needed',
      providerAssignments: [],
      deviceLibraryItemId: device.id,
    }
    const index = categories.findIndex(
      ({ name, department = 'camera' }) =>
        name === place.name && department === (place.department ?? 'camera'),
    )
    const category = categories[index]
    categories = category
      ? categories.with(index, { ...category, items: [...category.items, row] })
      : insertByCategoryOrder(categories, [{ id: generateId(), notes: '', ...place, items: [row] }])
  }
  return { ...project, categories }
}
