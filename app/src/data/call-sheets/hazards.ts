import type { Translate } from '@/i18n'

/** What a first assistant asks about each place, in the order of the paper. */
export const hazards = [
  'water',
  'heights',
  'slippery',
  'traffic',
  'electricity',
  'fire',
  'stunts',
  'weapons',
  'animals',
  'drone',
  'weather',
  'night',
  'other',
] as const

export type Hazard = (typeof hazards)[number]

export function hazardLabel(hazard: Hazard, t: Translate): string {
  switch (hazard) {
    case 'water':
      return t('callSheet.hazards.water', 'Water, tide')
    case 'heights':
      return t('callSheet.hazards.heights', 'Working at height')
    case 'slippery':
      return t('callSheet.hazards.slippery', 'Slippery or uneven ground')
    case 'traffic':
      return t('callSheet.hazards.traffic', 'Traffic, moving vehicles')
    case 'electricity':
      return t('callSheet.hazards.electricity', 'Electricity')
    case 'fire':
      return t('callSheet.hazards.fire', 'Fire, smoke, explosions')
    case 'stunts':
      return t('callSheet.hazards.stunts', 'Stunts')
    case 'weapons':
      return t('callSheet.hazards.weapons', 'Weapons')
    case 'animals':
      return t('callSheet.hazards.animals', 'Animals')
    case 'drone':
      return t('callSheet.hazards.drone', 'Drones, cranes')
    case 'weather':
      return t('callSheet.hazards.weather', 'Heat, cold, storm')
    case 'night':
      return t('callSheet.hazards.night', 'Night work')
    default:
      return t('callSheet.hazards.other', 'Other hazards')
  }
}
