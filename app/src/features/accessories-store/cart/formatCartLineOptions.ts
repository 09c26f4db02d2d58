import type { LineOptions } from '@common/accessories/cart'
import { joinOptions, nameOptions } from '@common/accessories/orderWords'
import { findAccessory } from '@common/accessories/products'
import { getLocale, translate } from '@/i18n'

interface CartLineOptions {
  colors?: readonly string[] | undefined
  textColor?: string | undefined
  size?: string | undefined
  customization?: string | undefined
}

/** "Colors: Red, Blue • Size: Small"; empty for a line without options. */
export const formatCartLineOptions = (options: CartLineOptions): string =>
  joinOptions(options, {
    colors: translate('store.colors', 'Colors'),
    textColor: translate('store.textColorOption', 'Text'),
    size: translate('store.sizeOption', 'Size'),
    customization: translate('store.text', 'Text'),
  })

/** What stands below the name of a line: its options, else how many pieces it has. */
export function describeLine(line: LineOptions & { productId: string }): string {
  const locale = getLocale()
  return (
    formatCartLineOptions(nameOptions(line, locale)) ||
    (findAccessory(line.productId)?.details?.[locale] ?? '')
  )
}
