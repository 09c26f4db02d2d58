import type { Translate } from '@/i18n'

export interface DietaryProfile {
  diets?: readonly string[]
  allergies?: readonly string[]
  notes?: string
}

const presets: Record<'diet' | 'allergy', Record<string, string>> = {
  diet: {
    vegetarian: 'Vegetarian',
    vegan: 'Vegan',
    pescetarian: 'Pescetarian',
    halal: 'Halal',
    kosher: 'Kosher',
  },
  allergy: {
    gluten: 'Gluten',
    lactose: 'Lactose',
    nuts: 'Nuts',
    peanuts: 'Peanuts',
    eggs: 'Eggs',
    fish: 'Fish',
    shellfish: 'Shellfish',
    soy: 'Soy',
    sesame: 'Sesame',
  },
}

/** The words for a preset diet or allergy; an entry of somebody's own stands as it was written. */
export function dietaryLabel(key: string, kind: 'diet' | 'allergy', t: Translate): string {
  const preset = Object.hasOwn(presets[kind], key) ? presets[kind][key] : undefined
  return preset ? t(`dietary.${kind}.${key}`, preset) : key
}
