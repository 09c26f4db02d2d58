import type { Translate } from '@/i18n'
import { allergyPresets, dietPresets } from '@/shared/utils/dietaryProfile'

/** The words for a preset diet or allergy; an entry of somebody's own stands as it was written. */
export function dietaryLabel(key: string, kind: 'diet' | 'allergy', t: Translate): string {
  const presets = kind === 'diet' ? dietPresets : allergyPresets
  const preset = Object.hasOwn(presets, key) ? presets[key]?.[0] : undefined
  return preset ? t(`dietary.${kind}.${key}`, preset) : key
}
