import { useCallback } from 'react'
import { useTranslation } from '@/i18n'
import { formatWeight } from '@/shared/utils/formatWeight'
import type { CatalogDevice, DeviceAttribute, LibraryItem } from '@/types'
import { attributeValueText } from '../logic/attributeValueText'
import { factOf } from '../logic/deviceFacts'

/** Attributes as the user reads them, with weights in kilograms and numbers in the user's language. */
export function useAttributeText() {
  const { t, locale } = useTranslation()
  return useCallback(
    (attribute: Partial<DeviceAttribute> | undefined): string => {
      const value = attribute?.value
      if (typeof value === 'boolean') return value ? t('library.yes', 'Yes') : t('library.no', 'No')
      const shown =
        typeof value === 'number' && attribute?.name !== 'weight_g'
          ? { ...attribute, value: numberFormat(locale).format(value) }
          : attribute
      return attributeValueText(shown, { formatWeight: (grams) => formatWeight(grams, locale) })
    },
    [t, locale],
  )
}

export function useFactText() {
  const attributeText = useAttributeText()
  return useCallback(
    (device: LibraryItem, row: CatalogDevice | undefined, name: string) =>
      attributeText(factOf(device, row, name)),
    [attributeText],
  )
}

const formats = new Map<string, Intl.NumberFormat>()
function numberFormat(locale: string) {
  let format = formats.get(locale)
  if (!format) {
    format = new Intl.NumberFormat(locale, { maximumFractionDigits: 2 })
    formats.set(locale, format)
  }
  return format
}
