/*
 * Reads the text of a shape into paragraphs whose looks are fully worked out, so that the layout
 * step needs no XML. For each paragraph it lines up the places that may say something, from the
 * paragraph itself through shape, layout and master to the presentation's defaults, and the first
 * that speaks wins. Runs put their own properties before that list. Counters for numbered lists
 * live across the paragraphs of one body, so paragraphs must be read in order.
 */
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { formatNumber } from '../formatNumber'
import { readSymbols } from '../symbolFonts'
import { readColor } from './colors'
import { placeholderOf } from './placeholders'
import { type Source, unitsPerPoint } from './source'

export interface SlideRun {
  text: string
  size: number
  color: string
  bold?: boolean
  italics?: boolean
  decoration?: ('underline' | 'lineThrough')[]
  link?: string
  sup?: boolean
  sub?: boolean
}

export interface SlideParagraph {
  runs: SlideRun[]
  align: 'left' | 'center' | 'right' | 'justify'
  /** Where the text begins, in points as all below; then how far before it the label or first line does. */
  left: number
  hanging: number
  before: number
  after: number
  /** Times the font's own height. */
  lineHeight: number
  label: string
}

const formats: Readonly<Record<string, string>> = {
  arabic: 'decimal',
  alphaLc: 'lowerLetter',
  alphaUc: 'upperLetter',
  romanLc: 'lowerRoman',
  romanUc: 'upperRoman',
}

/** "arabicPeriod" is "1.", "alphaLcParenBoth" is "(a)". */
function writeNumber(type: string, value: number): string {
  // The small letters with an "Lc" or "Uc" give the kind, the rest gives the signs around it:
  // "romanUcParenR" splits into "romanUc" and "ParenR", so 4 becomes "IV)". An unknown kind counts
  // in decimals, and an unknown ending gets a full stop.
  const [, kind = '', around = ''] = /^([a-z]+(?:Lc|Uc)?)(\w*)$/.exec(type) ?? []
  const text = formatNumber(value, formats[kind] ?? 'decimal')
  if (around === 'ParenBoth') return `(${text})`
  if (around === 'ParenR') return `${text})`
  if (around === 'Plain') return text
  return `${text}.`
}

const aligns: Readonly<Record<string, SlideParagraph['align']>> = {
  ctr: 'center',
  r: 'right',
  just: 'justify',
}

/** The looks that count for a level of a text, from the nearest on. */
function findStyles(
  shape: XmlElement,
  ancestors: readonly XmlElement[],
  source: Source,
): (XmlElement | undefined)[] {
  const lists = [shape, ...ancestors].map((element) => {
    const body = childOf(element, 'txBody')
    return body && childOf(body, 'lstStyle')
  })
  // The farthest ancestor's type picks the master's list, since a layout may use a narrower name.
  // A shape without ancestors is asked itself.
  const type = placeholderOf(ancestors.at(-1) ?? shape)?.type
  const master = source.parents.at(-1)?.root ?? source.sheet.root
  const styles = childOf(master, 'txStyles')
  const styleNamed = (name: string) => styles && childOf(styles, name)
  // A free text takes its looks from the presentation before the master.
  if (type === undefined) return [...lists, source.defaults, styleNamed('otherStyle')]
  if (/^(dt|ftr|sldNum|hdr)$/.test(type)) return [...lists, styleNamed('otherStyle'), source.defaults]
  return [...lists, styleNamed(/title/i.test(type) ? 'titleStyle' : 'bodyStyle'), source.defaults]
}

export function readTextBody(
  body: XmlElement,
  shape: XmlElement,
  ancestors: readonly XmlElement[],
  source: Source,
  /** The colour of a shape's style, which goes before the presentation's own. */
  styleColor?: string,
): SlideParagraph[] {
  const styles = findStyles(shape, ancestors, source)
  const counts: number[] = []
  const paragraphs = body.children.flatMap((paragraph): SlideParagraph[] => {
    if (paragraph.name !== 'p') return []
    const own = childOf(paragraph, 'pPr')
    const level = Number(own?.attributes.lvl ?? 0)
    // Levels count from 0 in the paragraph but from 1 in the style names: level 0 reads `lvl1pPr`.
    const places = [own, ...styles.map((style) => style && childOf(style, `lvl${level + 1}pPr`))].filter(
      (place) => place !== undefined,
    )
    const attribute = (name: string) =>
      places.find(({ attributes }) => attributes[name] !== undefined)?.attributes[name]
    const childNamed = (names: readonly string[]) =>
      places.flatMap(({ children }) => children.filter(({ name }) => names.includes(name)))[0]
    const looks = places.map((place) => childOf(place, 'defRPr')).filter((look) => look !== undefined)
    const usual = styles.slice(-2).map((style) => style && childOf(style, `lvl${level + 1}pPr`))
    // Compares the elements themselves, not their contents, so equal looks from a nearer place are
    // not taken for general ones.
    const isUsual = (look: XmlElement) => usual.some((place) => place?.children.includes(look))

    const readRun = (element: XmlElement | undefined, text: string): SlideRun => {
      const all = element ? [element, ...looks] : looks
      const look = (name: string) =>
        all.find(({ attributes }) => attributes[name] !== undefined)?.attributes[name]
      // With a colour from the shape's style, the two general styles are left out, or their colour
      // would be found first and win. Of a gradient, the first stop gives the colour of the text.
      const fill = all
        .filter((place) => !styleColor || !isUsual(place))
        .map((place) =>
          readColor(
            childOf(place, 'solidFill') ?? childOf(place, 'gradFill')?.children[0]?.children[0],
            source,
          ),
        )
        .find(Boolean)
      const fontNamed = (name: string) =>
        all.map((place) => childOf(place, name)?.attributes.typeface).find(Boolean) ?? ''
      const click = element && childOf(element, 'hlinkClick')
      const target = click && source.files.relations(source.sheet.part).get(click.attributes['r:id'] ?? '')
      const baseline = Number(look('baseline') ?? 0)
      // An arrow is written as "à" in a font of symbols, which stays on the words that are typed behind it.
      const isWords = /[a-z]/i.test(text) && !/[\uf000-\uf0ff]/.test(text)
      const shown = readSymbols(text, (!isWords && fontNamed('sym')) || fontNamed('latin'))
      const decoration: SlideRun['decoration'] = []
      if ((look('u') ?? 'none') !== 'none') decoration.push('underline')
      if ((look('strike') ?? 'noStrike') !== 'noStrike') decoration.push('lineThrough')
      // Sizes come in hundredths of a point: 1800 is 18. A link is kept only if it leads out of
      // the package and begins with one of the listed schemes.
      return {
        text: look('cap') === 'all' ? shown.toLocaleUpperCase() : shown,
        size: Number(look('sz') ?? 1800) / 100,
        color: fill?.color ?? styleColor ?? '#000000',
        ...(look('b') === '1' && { bold: true }),
        ...(look('i') === '1' && { italics: true }),
        ...(decoration.length && { decoration }),
        ...(baseline > 0 && { sup: true }),
        ...(baseline < 0 && { sub: true }),
        ...(target?.isExternal && /^(https?|mailto|tel):/i.test(target.target) && { link: target.target }),
      }
    }
    const runs = paragraph.children.flatMap((element): SlideRun[] => {
      const look = childOf(element, 'rPr')
      if (element.name === 'br') return [readRun(look, '\n')]
      if (element.name === 'fld' && element.attributes.type === 'slidenum')
        return [readRun(look, String(source.slideNumber))]
      if (element.name === 'r' || element.name === 'fld')
        return [readRun(look, childOf(element, 't')?.text ?? '')]
      // Formulas stand within an element for newer programs.
      const formula = elementsNamed('t', element)
        .map(({ text }) => text)
        .join('')
      return formula ? [readRun(undefined, formula)] : []
    })
    // An empty paragraph still takes up a line, as high as its end mark says.
    if (!runs.length) runs.push(readRun(childOf(paragraph, 'endParaRPr'), ' '))
    const hasText = runs.some(({ text }) => text.trim())

    const bullet = childNamed(['buNone', 'buChar', 'buAutoNum', 'buBlip'])
    let label = ''
    // Cuts off the counters of deeper levels, so that a nested list begins anew under the next
    // item.
    counts.length = level + 1
    if (bullet?.name === 'buAutoNum' && hasText) {
      // A fresh counter begins one below its start: with `startAt` 3 it is 2, then 3 for this
      // paragraph and 4 for the next.
      counts[level] = (counts[level] ?? Number(bullet.attributes.startAt ?? 1) - 1) + 1
      label = writeNumber(bullet.attributes.type ?? 'arabicPeriod', counts[level])
    } else if (hasText) {
      // Text without a number ends the numbering of its own level as well. A blank paragraph does
      // not come here and leaves that count as it is.
      counts.length = level
      const font = childNamed(['buFont'])?.attributes.typeface ?? ''
      if (bullet?.name === 'buChar') label = readSymbols(bullet.attributes.char ?? '•', font).trim() || '•'
      if (bullet?.name === 'buBlip') label = '•'
    }
    const spacing = (name: string) => {
      const element = childNamed([name])
      // The share may be written in two ways: "90%" and "90000" both give 0.9.
      const percent = element && childOf(element, 'spcPct')?.attributes.val
      const points = element && childOf(element, 'spcPts')?.attributes.val
      return {
        factor:
          percent === undefined
            ? undefined
            : Number.parseFloat(percent) / (percent.endsWith('%') ? 100 : 100_000),
        points: points === undefined ? undefined : Number(points) / 100,
      }
    }
    const gap = (name: string) => {
      const { points, factor = 0 } = spacing(name)
      // A share counts from the size of the first run: 20 percent at 18 points is 3.6. A distance
      // in points goes before it.
      return points ?? factor * (runs[0]?.size ?? 18)
    }
    return [
      {
        runs,
        align: aligns[attribute('algn') ?? ''] ?? 'left',
        left: Math.max(0, Number(attribute('marL') ?? 0) / unitsPerPoint),
        hanging: Math.max(0, -Number(attribute('indent') ?? 0) / unitsPerPoint),
        before: gap('spcBef'),
        after: gap('spcAft'),
        lineHeight: Math.min(2, Math.max(0.8, spacing('lnSpc').factor ?? 1)),
        label,
      },
    ]
  }) // Blank lines at the end would only make the others smaller.
  // Blank paragraphs between others stay. If all are blank, the index is -1 and the list is empty.
  const last = paragraphs.findLastIndex(({ runs }) => runs.some(({ text }) => text.trim()))
  return paragraphs.slice(0, last + 1)
}
