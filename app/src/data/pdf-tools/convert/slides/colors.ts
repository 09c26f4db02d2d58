import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import type { Source } from './source'

/** What the names of colours stand for. */
export type ColorSource = Pick<Source, 'theme' | 'parents'>

export interface Paint {
  color: string
  opacity: number
}

const named: Readonly<Record<string, string>> = {
  black: '000000',
  white: 'FFFFFF',
  red: 'FF0000',
  green: '008000',
  blue: '0000FF',
  yellow: 'FFFF00',
  gray: '808080',
  orange: 'FFA500',
}

/** The names that stand in for a colour of the theme, unless a master says otherwise. */
const usualMap: Readonly<Record<string, string>> = { bg1: 'lt1', tx1: 'dk1', bg2: 'lt2', tx2: 'dk2' }

const fractionOf = (element: XmlElement, name: string) => {
  const value = childOf(element, name)?.attributes.val
  return value === undefined ? undefined : Number(value) / 100_000
}

const toParts = (hex: string) =>
  [0, 2, 4].map((place) => Number.parseInt(hex.slice(place, place + 2), 16) / 255)
const toHex = (parts: readonly number[]) =>
  parts
    .map((part) => Math.round(Math.min(1, Math.max(0, part)) * 255).toString(16))
    .map((part) => part.padStart(2, '0'))
    .join('')
    .toUpperCase()

/** Lightness as a factor and a sum; the hue stays. */
function shiftLightness(parts: readonly number[], factor: number, sum: number): number[] {
  const most = Math.max(...parts)
  const least = Math.min(...parts)
  const light = (most + least) / 2
  const next = Math.min(1, Math.max(0, light * factor + sum))
  const roomOf = (value: number) => 1 - Math.abs(2 * value - 1)
  const scale = roomOf(light) > 0 ? roomOf(next) / roomOf(light) : 0
  return parts.map((part) => next + (part - light) * scale)
}

function readBase(
  { name, attributes }: XmlElement,
  { theme, parents }: ColorSource,
  own?: string,
): string | undefined {
  const { val = '', lastClr } = attributes
  if (name === 'srgbClr') return val
  if (name === 'sysClr') return lastClr ?? (val === 'window' ? 'FFFFFF' : '000000')
  if (name === 'prstClr') return named[val] ?? '808080'
  if (name === 'scrgbClr')
    return toHex(['r', 'g', 'b'].map((part) => (Number(attributes[part] ?? 0) / 100_000) ** (1 / 2.2)))
  if (name !== 'schemeClr') return undefined
  if (val === 'phClr') return own
  const maps = parents.flatMap(({ root }) => [
    ...elementsNamed('overrideClrMapping', root),
    ...elementsNamed('clrMap', root),
  ])
  return theme.get(maps[0]?.attributes[val] ?? usualMap[val] ?? val)
}

/** The colour within an element; `own` is the one that a style's "placeholder" colour stands for. */
export function readColor(
  parent: XmlElement | undefined,
  source: ColorSource,
  own?: string,
): Paint | undefined {
  for (const element of parent?.children ?? []) {
    const base = readBase(element, source, own)
    if (!base || !/^[\da-f]{6}$/i.test(base)) continue
    let parts = toParts(base)
    parts = shiftLightness(parts, fractionOf(element, 'lumMod') ?? 1, fractionOf(element, 'lumOff') ?? 0)
    const shade = fractionOf(element, 'shade') ?? 1
    const tint = fractionOf(element, 'tint') ?? 1
    // Shade and tint count light itself, not the numbers that stand for it.
    if (shade !== 1 || tint !== 1)
      parts = parts.map((part) => (1 - (1 - part ** 2.2 * shade) * tint) ** (1 / 2.2))
    return { color: `#${toHex(parts)}`, opacity: fractionOf(element, 'alpha') ?? 1 }
  }
  return undefined
}

/** The fill of a shape. Null: nothing, said plainly. Undefined: not said. A gradient is its middle colour. */
export function readFill(parent: XmlElement | undefined, source: Source): Paint | null | undefined {
  for (const element of parent?.children ?? []) {
    if (element.name === 'noFill') return null
    if (element.name === 'solidFill') return readColor(element, source) ?? null
    if (element.name === 'gradFill') {
      const stops = elementsNamed('gs', element)
      return readColor(stops[Math.floor(stops.length / 2)], source) ?? null
    }
    if (element.name === 'pattFill') return readColor(childOf(element, 'fgClr'), source) ?? null
  }
  return undefined
}

/** The colours of a theme, by their names. */
export function readTheme(root: XmlElement | null): ReadonlyMap<string, string> {
  const scheme = root && elementsNamed('clrScheme', root)[0]
  return new Map(
    (scheme?.children ?? []).flatMap(({ name, children: [color] }): [string, string][] =>
      color ? [[name, color.attributes.lastClr ?? color.attributes.val ?? '']] : [],
    ),
  )
}
