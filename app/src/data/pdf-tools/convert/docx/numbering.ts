/*
 * Turns the list definitions of a numbering part into the label that stands before each numbered
 * paragraph. The constructor resolves every `num` element into levels and start values, and `next`
 * then counts paragraph by paragraph. Counts are kept per `abstractNum`, so lists that share one
 * go on from each other's numbers. Each successful call of `next` moves a count, so it must be
 * called once per numbered paragraph, in document order.
 */
import { childOf, type XmlElement } from '@/shared/utils/parseXml'
import { formatNumber } from '../formatNumber'
import { attributeOf } from '../openPackage'
import { readSymbols } from '../symbolFonts'

interface Level {
  format: string
  text: string
  start: number
  /**
   * Undefined starts this level anew after any shallower one, 0 keeps it counting on, and n starts
   * it anew only after a level whose zero-based depth is below n.
   */
  restart: number | undefined
  isLegal: boolean
  font: string
  style: string | undefined
}
interface List {
  /** Lists that count on from each other share it. */
  counter: string
  levels: ReadonlyMap<number, Level>
  starts: ReadonlyMap<number, number>
}

const valueIn = (element: XmlElement, name: string) => {
  const child = childOf(element, name)
  return child && attributeOf(child, 'val')
}

function readLevel(element: XmlElement): Level {
  const run = childOf(element, 'rPr')
  const fonts = run && childOf(run, 'rFonts')
  const restart = valueIn(element, 'lvlRestart')
  return {
    format: valueIn(element, 'numFmt') ?? 'decimal',
    text: valueIn(element, 'lvlText') ?? '',
    start: Number(valueIn(element, 'start') ?? 1),
    restart: restart === undefined ? undefined : Number(restart),
    isLegal: Boolean(childOf(element, 'isLgl')),
    font: (fonts && attributeOf(fonts, 'ascii')) ?? '',
    style: valueIn(element, 'pStyle'),
  }
}

const readLevels = (element: XmlElement) =>
  new Map(
    element.children
      .filter(({ name }) => name === 'lvl')
      .map((level) => [Number(attributeOf(level, 'ilvl') ?? 0), readLevel(level)]),
  )

/** Numbers paragraphs as they come: the file states how, not the numbers. */
export class Numbering {
  readonly #lists = new Map<string, List>()
  readonly #counts = new Map<string, number[]>()
  /**
   * Lists whose start overrides are already in the counts. They are written once, at the first
   * paragraph, or every paragraph would begin the list again.
   */
  readonly #startedLists = new Set<string>()

  constructor(root: XmlElement | null) {
    const shapes = new Map<string, XmlElement>()
    const styleShapes = new Map<string, XmlElement>()
    for (const element of root?.children ?? []) {
      if (element.name !== 'abstractNum') continue
      shapes.set(attributeOf(element, 'abstractNumId') ?? '', element)
      const style = valueIn(element, 'styleLink')
      if (style) styleShapes.set(style, element)
    }
    for (const element of root?.children ?? []) {
      if (element.name !== 'num') continue
      const counter = valueIn(element, 'abstractNumId') ?? ''
      const shape = shapes.get(counter)
      const levels = shape ? readLevels(shape) : new Map<number, Level>()
      const linked = shape && styleShapes.get(valueIn(shape, 'numStyleLink') ?? '')
      // A shape without levels of its own may name a list style. The levels then come from the
      // shape that declares this style, which is why all shapes are gathered before the first
      // `num` is resolved.
      if (!levels.size && linked) {
        for (const [depth, level] of readLevels(linked)) levels.set(depth, level)
      }
      const starts = new Map<number, number>()
      for (const override of element.children.filter(({ name }) => name === 'lvlOverride')) {
        const depth = Number(attributeOf(override, 'ilvl') ?? 0)
        const level = childOf(override, 'lvl')
        // A level given here replaces the whole inherited one, not just the properties it names.
        if (level) levels.set(depth, readLevel(level))
        const start = valueIn(override, 'startOverride')
        if (start !== undefined) starts.set(depth, Number(start))
      }
      this.#lists.set(attributeOf(element, 'numId') ?? '', { counter, levels, starts })
    }
  }

  /** The level that belongs to a paragraph's style, where the list names it. */
  levelOfStyle(listId: string, styleId: string | undefined): number | undefined {
    for (const [depth, { style }] of this.#lists.get(listId)?.levels ?? []) {
      if (style && style === styleId) return depth
    }
    return undefined
  }

  /** The label of the next paragraph of a list: "3.2", "(a)", "•". Null where there is no such list. */
  next(listId: string, depth: number): string | null {
    const list = this.#lists.get(listId)
    const level = list?.levels.get(depth)
    if (!list || !level) return null
    const counts = this.#counts.get(list.counter) ?? []
    this.#counts.set(list.counter, counts)
    if (!this.#startedLists.has(listId)) {
      this.#startedLists.add(listId)
      // Stored one too low because the step below adds one: an override of 5 is kept as 4 and
      // shows as 5.
      for (const [own, start] of list.starts) counts[own] = start - 1
    }
    counts[depth] = (counts[depth] ?? level.start - 1) + 1
    // A deleted count begins at its level's start again: after "§ 1", "(a)", "(b)", the paragraph
    // "§ 2" removes the count of depth 1, and the next one there is "(a)".
    for (let deeper = depth + 1; deeper < counts.length; deeper++) {
      const restart = list.levels.get(deeper)?.restart
      if (restart === undefined || (restart > 0 && depth < restart)) delete counts[deeper]
    }
    if (level.format === 'bullet') {
      const sign = readSymbols(level.text.slice(0, 1), level.font).trim()
      return sign === 'o' ? '◦' : sign || '•'
    }
    // Places count from 1 and depths from 0: with counts [3, 2], "%1.%2" becomes "3.2". A level
    // that was not counted yet shows its start without storing it, and a legal level writes all
    // its places as decimals.
    return level.text.replace(/%([1-9])/g, (_, place: string) => {
      const own = Number(place) - 1
      const shape = list.levels.get(own)
      const value = counts[own] ?? shape?.start ?? 1
      return formatNumber(value, level.isLegal ? 'decimal' : (shape?.format ?? 'decimal'))
    })
  }
}
