/*
 * Maps a gear category to its section of a gear list: some slugs have a section of their own, the
 * others share that of their department.
 */
import type { Category } from '@/types'
import {
  type ClassifiedGear,
  classifyGearCategory,
  type GearDepartment,
  gearDepartments,
} from './gearTaxonomy'

export type GearListPlace = Pick<Category, 'name' | 'department'>

const placeOfDepartment: Record<GearDepartment, GearListPlace> = {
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
/**
 * These places carry no department, so a lighting or audio slug added here would lose the one that
 * placeOfDepartment gives it.
 */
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

/** The section of a gear list to which a device belongs. */
export const gearListPlaceOf = (device: ClassifiedGear): GearListPlace =>
  gearListPlaceOfCategory(classifyGearCategory(device))

/** The section of a gear list for a category of the library, by its slug. */
export function gearListPlaceOfCategory(slug: string): GearListPlace {
  // 'light_hmi' leads to lighting and so to 'Lights'; an unknown slug ends in 'Camera
  // Accessories'. The object is shared by later calls, so callers must not change it.
  const place = placeOfDepartment[gearDepartments.get(slug) ?? 'general']
  // hasOwn keeps inherited names such as 'constructor' from passing as slugs.
  return Object.hasOwn(nameOfCategory, slug) ? { name: nameOfCategory[slug] as string } : place
}
