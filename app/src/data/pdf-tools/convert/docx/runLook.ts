/*
 * Works out the look of a run by asking a row of property elements, the nearest first, for one
 * feature after another. `readLook` builds the row, and the helpers from the styles take the first
 * place that states a feature, so a near "off" beats a far "on". Plain features are left out of
 * the result, while hidden, upper case and font are always there. `readFill` reads the shading of
 * a single place.
 */
import { childOf, type XmlElement } from '@/shared/utils/parseXml'
import type { TextRun } from '../content'
import { attributeOf } from '../openPackage'
import { chainOf, isSet, propertyOf, type Styles } from './styles'

const highlights: Readonly<Record<string, string>> = {
  yellow: '#FFFF00',
  green: '#00FF00',
  cyan: '#00FFFF',
  magenta: '#FF00FF',
  blue: '#0000FF',
  red: '#FF0000',
  darkBlue: '#000080',
  darkCyan: '#008080',
  darkGreen: '#008000',
  darkMagenta: '#800080',
  darkRed: '#800000',
  darkYellow: '#808000',
  darkGray: '#808080',
  lightGray: '#BFBFBF',
}

/**
 * Words such as "auto" give no colour. Capitals matter: the comparisons with white and black below
 * rely on them.
 */
const colorOf = (value: string | undefined) =>
  value && /^[\da-f]{6}$/i.test(value) ? `#${value.toUpperCase()}` : undefined

/** The colour behind a run, a paragraph or a cell; white is as good as none. */
export function readFill(properties: XmlElement | undefined): string | undefined {
  const shading = properties && childOf(properties, 'shd')
  if (!shading) return undefined
  const fill = colorOf(attributeOf(shading, 'fill'))
  const isSolid = attributeOf(shading, 'val') === 'solid'
  // A solid pattern covers the fill, so its own colour is what one sees; the fill stands in where
  // that colour is not readable.
  const color = isSolid ? (colorOf(attributeOf(shading, 'color')) ?? fill) : fill
  return color === '#FFFFFF' ? undefined : color
}

export interface Look extends Omit<TextRun, 'text'> {
  isHidden: boolean
  isUpperCase: boolean
  font: string
}

/** How a run looks: from itself, its own style, then the paragraph's style and all that this rests on. */
export function readLook(
  own: XmlElement | undefined,
  paragraphPlaces: readonly (XmlElement | undefined)[],
  styles: Styles,
): Look {
  // Only the run's own properties are asked for its style.
  const ownStyle = propertyOf([own], 'rStyle')
  const places = [
    own,
    ...chainOf(styles, ownStyle).map(({ run }) => run),
    ...paragraphPlaces,
    styles.defaultRun,
  ]
  const color = colorOf(propertyOf(places, 'color'))
  const underline = propertyOf(places, 'u')
  const script = propertyOf(places, 'vertAlign')
  const highlight = propertyOf(places, 'highlight')
  // The first place with fonts counts alone, even if it names neither of the two read below; the
  // font is then empty.
  const fonts = places.map((place) => place && childOf(place, 'rFonts')).find(Boolean)
  const look: Look = {
    isHidden: isSet(places, 'vanish'),
    isUpperCase: isSet(places, 'caps'),
    font: (fonts && (attributeOf(fonts, 'ascii') ?? attributeOf(fonts, 'hAnsi'))) ?? '',
  }
  if (isSet(places, 'b')) look.bold = true
  if (isSet(places, 'i')) look.italics = true
  if (underline && underline !== 'none') look.underline = true
  if (isSet(places, 'strike') || isSet(places, 'dstrike')) look.strike = true
  if (script === 'superscript') look.script = 'sup'
  if (script === 'subscript') look.script = 'sub'
  if (color && color !== '#000000') look.color = color
  // A highlight goes before shading. "none" is not in the table, so it leaves the choice to the
  // shading.
  const mark = (highlight && highlights[highlight]) || places.map(readFill).find(Boolean)
  if (mark) look.mark = mark
  return look
}
