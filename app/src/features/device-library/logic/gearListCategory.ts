import { GEAR_CATEGORIES, type GearDepartment, gearCategoryOf } from '@/data/devices'
import { generateId } from '@/shared/utils/generateId'
import { insertByCategoryOrder } from '@/shared/utils/project/categoryOrder'
import type { Category, GearItem, LibraryItem, Project } from '@/types'

type Place = Pick<Category, 'name' | 'department'>

const placeOfDepartment: Record<GearDepartment, Place> = {
  camera: { name: 'Camera' },
  lenses: { name: 'Lenses' },
  lensControl: { name: 'FIZ' },
  monitoring: { name: 'Monitoring' },
  power: { name: 'Power' },
  support: { name: 'Camera Support' },
  lighting: { name: 'Lights', department: 'lighting' },
  audio: { name: 'Audio', department: 'audio' },
  general: { name: 'Camera Accessories' },
}
const nameOfCategory: Readonly<Record<string, string>> = {
  media: 'Media',
  matteboxes: 'Mattebox + Filter',
  filters: 'Mattebox + Filter',
  video_cables: 'Video Cables',
  chargers: 'Chargers',
  batteries: 'Camera Batteries',
  rigging: 'Rigging',
  consumables: 'Consumables',
}

const departments = new Map(GEAR_CATEGORIES.map(({ slug, department }) => [slug, department]))

/** The section of a gear list to which a device belongs. */
export function gearListPlaceOf(device: LibraryItem): Place {
  const slug = gearCategoryOf(device)
  const place = placeOfDepartment[departments.get(slug) ?? 'general']
  return Object.hasOwn(nameOfCategory, slug) ? { name: nameOfCategory[slug] as string } : place
}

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
