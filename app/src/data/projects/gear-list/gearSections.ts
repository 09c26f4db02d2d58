/*
 * Sorts the categories of a project, permanent and temporary alike, into the sections of a gear
 * list and names those sections in the user's language.
 */
import type { Category, Project } from '@/types'
import type { LookUpText } from '../projectNaming'
import { type GearSection, gearSections, sectionOf } from './gearLines'
import { departmentCalled } from './importGearList'

/**
 * There is no default case, so under strict checks a new section doesn't compile until it is named
 * here.
 */
export function sectionName(t: LookUpText, section: GearSection): string {
  switch (section) {
    case 'camera':
      return t('gearList.sections.camera', 'Camera')
    case 'lighting':
      return t('gearList.sections.lighting', 'Lighting')
    case 'grip':
      return t('gearList.sections.grip', 'Grip')
    case 'audio':
      return t('gearList.sections.audio', 'Audio')
    case 'special-setup':
      return t('gearList.sections.specialSetups', 'Special Setups')
  }
}

/** The parts of a gear list with their categories. Cards for single days name no department: they go by their names. */
export function listSections({
  categories,
  temporaryGear,
}: Pick<Project, 'categories' | 'temporaryGear'>): { section: GearSection; categories: Category[] }[] {
  // Built before empty categories are dropped, so even an empty permanent category lends its
  // section to a day card of the same name.
  const sections = new Map(categories.map((category) => [category.name, sectionOf(category)]))
  const sectionOfDay = (category: Category) =>
    category.department ??
    sections.get(category.name) ??
    departmentCalled(category.name) ??
    sectionOf(category)
  const all = [
    ...categories.map((category) => ({ category, section: sectionOf(category) })),
    ...temporaryGear.map((category) => ({ category, section: sectionOfDay(category) })),
  ].filter(({ category }) => category.items.length)
  // Sections keep the order of `gearSections` and are left out when empty; within one, permanent
  // categories come before temporary ones.
  return gearSections.flatMap((section) => {
    const own = all.filter((entry) => entry.section === section).map(({ category }) => category)
    return own.length ? [{ section, categories: own }] : []
  })
}
