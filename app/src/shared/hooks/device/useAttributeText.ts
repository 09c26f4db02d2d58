import { useCallback } from 'react'
import { catalogText, getUnit } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { formatWeight } from '@/shared/utils/formatWeight'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { DeviceAttribute } from '@/types'
import { attributeValueText } from './attributeValueText'

/** Attributes as the user reads them, with weights in kilograms and numbers in the user's language. */
export function useAttributeText() {
  const { t, locale } = useTranslation()
  return useCallback(
    (attribute: Partial<DeviceAttribute> | undefined): string => {
      const value = attribute?.value
      if (typeof value === 'boolean') return value ? t('library.yes', 'Yes') : t('library.no', 'No')
      let shown = attribute
      if (typeof value === 'string') shown = { ...attribute, value: catalogText(t, value) }
      else if (typeof value === 'number' && attribute?.name !== 'weight_g')
        shown = { ...attribute, value: numberFormat(locale, { maximumFractionDigits: 2 }).format(value) }
      return attributeValueText(shown, {
        formatWeight: (grams) => formatWeight(grams, locale),
        // Imported attributes bring no unit.
        fallbackUnit: typeof value === 'number' ? getUnit(attribute?.name ?? '') : undefined,
      })
    },
    [t, locale],
  )
}

/** Writes every part of a long list, of which `useAttributeText` shows the beginning. */
export function useWholeAttributeText() {
  const attributeText = useAttributeText()
  return useCallback(
    (attribute: Partial<DeviceAttribute> | undefined): string =>
      Array.isArray(attribute?.value) && attribute.value.length > 0
        ? attribute.value.map((part) => attributeText({ ...attribute, value: [part] })).join(', ')
        : attributeText(attribute),
    [attributeText],
  )
}
