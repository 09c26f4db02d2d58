/*
 * Turns attribute values into display text. Booleans and imperial lengths are answered directly;
 * other values are translated or formatted first, then go through `attributeValueText`, which adds
 * units and shortens lists. The second hook calls the first once per list part.
 */
import { useCallback } from 'react'
import { useUserUnits } from '@/core/state'
import { measureText, millimetres } from '@/data/camera-optics'
import { catalogText, getUnit, lengthUnitOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { formatWeight } from '@/shared/utils/formatWeight'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { DeviceAttribute } from '@/types'
import { attributeValueText } from './attributeValueText'

/** Attributes as the user reads them, with weights and lengths in their units and numbers in the user's language. */
export function useAttributeText() {
  const { t, locale } = useTranslation()
  const units = useUserUnits()
  return useCallback(
    (attribute: Partial<DeviceAttribute> | undefined): string => {
      const value = attribute?.value
      if (typeof value === 'boolean') return value ? t('library.yes', 'Yes') : t('library.no', 'No')
      const length = lengthUnitOf(attribute?.name)
      if (units === 'imperial' && length && typeof value === 'number')
        return measureText(value * millimetres[length], units, { locale })
      // Works on a copy, so the caller's attribute stays as it is. `weight_g` must stay a bare
      // number: grouped text like "1,200" would become NaN in `attributeValueText` and miss
      // `formatWeight`.
      let shown = attribute
      if (typeof value === 'string') shown = { ...attribute, value: catalogText(t, value) }
      else if (typeof value === 'number' && attribute?.name !== 'weight_g')
        shown = { ...attribute, value: numberFormat(locale, { maximumFractionDigits: 2 }).format(value) }
      return attributeValueText(shown, {
        formatWeight: (grams) => formatWeight(grams, locale, units),
        // Imported attributes bring no unit.
        fallbackUnit: typeof value === 'number' ? getUnit(attribute?.name ?? '') : undefined,
      })
    },
    [t, locale, units],
  )
}

/** Writes every part of a long list, of which `useAttributeText` shows the beginning. */
export function useWholeAttributeText() {
  const attributeText = useAttributeText()
  // `attributeValueText` cuts lists after two parts, so each part goes in as a list of one: three
  // parts give "a, b, c", not "a, b...". An empty list gives ''.
  return useCallback(
    (attribute: Partial<DeviceAttribute> | undefined): string =>
      Array.isArray(attribute?.value) && attribute.value.length > 0
        ? attribute.value.map((part) => attributeText({ ...attribute, value: [part] })).join(', ')
        : attributeText(attribute),
    [attributeText],
  )
}
