/*
 * Reads a document's styles into a map and answers questions about them. `readStyles` fills the
 * map, `chainOf` follows a style to those it rests on, and `kindOf` finds the kind of paragraph in
 * such a chain. `propertyOf` and `isSet` search a row of property elements that the caller has put
 * in order, where the first to state a property decides.
 */
import { childOf, type XmlElement } from '@/shared/utils/parseXml'
import type { ParagraphStyle } from '../content'
import { attributeOf } from '../openPackage'

interface Style {
  name: string
  /**
   * The id of another style, not its name.
   */
  basedOn: string | undefined
  paragraph: XmlElement | undefined
  run: XmlElement | undefined
}

export interface Styles {
  byId: ReadonlyMap<string, Style>
  defaultParagraph: string | undefined
  defaultRun: XmlElement | undefined
}

export function readStyles(root: XmlElement | null): Styles {
  const byId = new Map<string, Style>()
  let defaultParagraph: string | undefined
  for (const element of root?.children ?? []) {
    if (element.name !== 'style') continue
    // Of two styles with the same id the later one stays.
    const id = attributeOf(element, 'styleId') ?? ''
    const valueIn = (name: string) => {
      const child = childOf(element, name)
      return child && attributeOf(child, 'val')
    }
    byId.set(id, {
      name: (valueIn('name') ?? id).toLowerCase(),
      basedOn: valueIn('basedOn'),
      paragraph: childOf(element, 'pPr'),
      run: childOf(element, 'rPr'),
    })
    // Without the attribute a style is not the default; if several claim it, the last wins.
    if (attributeOf(element, 'type') === 'paragraph' && isOn(attributeOf(element, 'default') ?? '0'))
      defaultParagraph = id
  }
  const defaults = root && childOf(root, 'docDefaults')
  const runDefaults = defaults ? childOf(defaults, 'rPrDefault') : undefined
  return { byId, defaultParagraph, defaultRun: runDefaults && childOf(runDefaults, 'rPr') }
}

/**
 * An empty value counts as on, since a property that merely stands there is switched on.
 */
const isOn = (value: string) => !/^(0|false|off|none)$/.test(value)

/** A style and all that it rests on, the nearest first. */
export function chainOf({ byId }: Styles, id: string | undefined): Style[] {
  const chain: Style[] = []
  let style = byId.get(id ?? '')
  // Styles that rest on each other in a circle would never end: A on B on A gives just A and B. An
  // unknown id ends the chain too.
  while (style && !chain.includes(style)) {
    chain.push(style)
    style = byId.get(style.basedOn ?? '')
  }
  return chain
}

/** The value of a property from the first place that states it; "" where it is stated without one. */
export function propertyOf(places: readonly (XmlElement | undefined)[], name: string): string | undefined {
  for (const place of places) {
    const property = place && childOf(place, name)
    if (property) return attributeOf(property, 'val') ?? ''
  }
  return undefined
}

export function isSet(places: readonly (XmlElement | undefined)[], name: string): boolean {
  // Stated nowhere means off. A "0" in a near place ends the search, so a run can undo the bold of
  // its style.
  const value = propertyOf(places, name)
  return value !== undefined && isOn(value)
}

const kinds: Readonly<Record<string, ParagraphStyle>> = {
  title: 'title',
  subtitle: 'subtitle',
  'heading 1': 'heading1',
  'heading 2': 'heading2',
  'heading 3': 'heading3',
  'heading 4': 'heading4',
  'list paragraph': 'list',
}

/** Styles that people made of a heading count as it; their names are English in every language. */
export const kindOf = (chain: readonly Style[]): ParagraphStyle => {
  // The nearest match wins: "my title", based on "heading 2", becomes `heading2`. Names must be in
  // lower case, as `readStyles` stores them.
  for (const { name } of chain) {
    // Keeps a style named "constructor" from finding what every object inherits.
    if (Object.hasOwn(kinds, name)) return kinds[name] ?? 'normal'
  }
  return 'normal'
}
