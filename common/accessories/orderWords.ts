import type { LineOptions } from './cart'
import { findAccessory, findColor, type InBoth } from './products'

export type Language = keyof InBoth

interface OptionNames {
  colors?: readonly string[] | undefined
  textColor?: string | undefined
  size?: string | undefined
  customization?: string | undefined
}

/** "Colors: Red, Blue • Size: Small", with the words of whoever shows it. */
export function joinOptions(
  { colors = [], textColor, size, customization }: OptionNames,
  labels: Record<keyof OptionNames, string>,
): string {
  const parts = [
    colors.length > 0 && `${labels.colors}: ${colors.join(', ')}`,
    textColor && `${labels.textColor}: ${textColor}`,
    size && `${labels.size}: ${size}`,
    customization && `${labels.customization}: "${customization}"`,
  ]
  return parts.filter(Boolean).join(' • ')
}

/** What the options of a line are called: it holds their ids. */
export function nameOptions(line: LineOptions & { productId: string }, language: Language): OptionNames {
  const { productId, colors, size, customization } = line
  const sizes = findAccessory(productId)?.sizes
  return {
    colors: colors?.map((id) => findColor(id)?.name[language] ?? id),
    size: sizes?.find(({ id }) => id === size)?.name[language],
    customization,
  }
}
