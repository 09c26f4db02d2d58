/*
 * Turns the XML of a paragraph into a flat list of text, pictures, note numbers and page starts.
 * `read` walks the tree and goes into every wrapper it does not know; a run gets its look once,
 * and its parts then pass through `#readPart`, mostly on to `#add`, where text receives its look,
 * link or page target. The stack of open fields outlives a single run and decides what is shown
 * and what a text refers to. Elements must therefore be read in document order, which is also the
 * order of `pieces`.
 */
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import type { Run } from '../content'
import { pageMark } from '../headsAndFeet'
import { attributeOf } from '../openPackage'
import { readSymbolField, readSymbols } from '../symbolFonts'
import { chooseBranch, readDrawing, readOldDrawing } from './readDrawing'
import { type Look, readLook } from './runLook'
import type { Source } from './source'

/** A run, or a place in the paragraph where a new page begins. */
export type Piece = Run | 'page'

/** A field is written as its beginning, instruction, separator, result and end, over any number of runs. */
interface Field {
  /**
   * Grows with each `instrText` until the separator comes; a simple field has it whole from the
   * start.
   */
  instruction: string
  isInResult: boolean
}

/**
 * Passed over both between runs and within them. `#readRun` looks at `instrText` before it asks
 * this set, as the instruction is needed though it is not shown.
 */
const skipped = new Set([
  'del',
  'moveFrom',
  'pPr',
  'rPr',
  'instrText',
  'delText',
  'delInstrText',
  'commentReference',
])

/** An equation on one line, as people type it. */
function writeFormula(element: XmlElement): string {
  // A part that is not there gives an empty text, so a formula with gaps still gets written.
  const part = (name: string) => {
    const child = childOf(element, name)
    return child ? writeFormula(child) : ''
  }
  // Letters, digits, dots and commas need no brackets, all else does: "a+b" over "2" becomes
  // "(a+b)/2", not "a+b/2".
  const grouped = (text: string) => (/^[\p{L}\p{N}.,]*$/u.test(text) ? text : `(${text})`)
  switch (element.name) {
    case 't':
      return element.text
    case 'f':
      return `${grouped(part('num'))}/${grouped(part('den'))}`
    case 'sSup':
      return `${part('e')}^${grouped(part('sup'))}`
    case 'sSub':
      return `${part('e')}_${grouped(part('sub'))}`
    case 'rad':
      // A degree of 3 over x gives "√3(x)"; without a degree it is "√(x)".
      return `√${part('deg')}(${part('e')})`
    case 'd':
      // Several entries share one pair of brackets: a and b give "(a, b)".
      return `(${element.children
        .filter(({ name }) => name === 'e')
        .map(writeFormula)
        .join(', ')})`
    default:
      return element.children.map(writeFormula).join('')
  }
}

export class RunReader {
  readonly pieces: Piece[] = []
  readonly #source: Source
  /**
   * Property elements of the paragraph, the nearest first; `readLook` asks them after the run's
   * own.
   */
  readonly #paragraphPlaces: readonly (XmlElement | undefined)[]
  /**
   * Open fields, the innermost last. A field can begin in one run and end in another, so this must
   * not be reset between runs.
   */
  readonly #fields: Field[] = []

  constructor(source: Source, paragraphPlaces: readonly (XmlElement | undefined)[]) {
    this.#source = source
    this.#paragraphPlaces = paragraphPlaces
  }

  /**
   * `link` is handed down to all that lies within; an inner hyperlink replaces it only if it leads
   * somewhere itself.
   */
  read(parent: XmlElement, link?: string): void {
    for (const child of parent.children) {
      if (skipped.has(child.name)) continue
      if (child.name === 'r') this.#readRun(child, link)
      else if (child.name === 'hyperlink') this.read(child, this.#linkOf(child) ?? link)
      else if (child.name === 'fldSimple') {
        // A simple field holds its result as children, so it starts out in the result. It is on
        // the stack only while these are read; left there, it would lend its instruction to the
        // text that follows.
        this.#fields.push({ instruction: attributeOf(child, 'instr') ?? '', isInResult: true })
        this.read(child, link)
        this.#fields.pop()
      } else if (child.name === 'oMath') this.pieces.push({ text: writeFormula(child) })
      else if (child.name === 'AlternateContent') this.read(chooseBranch(child), link)
      else this.read(child, link)
    }
  }

  #linkOf(element: XmlElement): string | undefined {
    const anchor = attributeOf(element, 'anchor')
    // A target from the part's relations wins; otherwise an anchor "top" becomes "#top", a place
    // in the same document.
    const target = this.#source.files
      .relations(this.#source.part)
      .get(attributeOf(element, 'id') ?? '')?.target
    return target ?? (anchor && `#${anchor}`)
  }

  #readRun(run: XmlElement, link: string | undefined): void {
    const look = readLook(childOf(run, 'rPr'), this.#paragraphPlaces, this.#source.styles)
    for (const child of run.children) {
      // Asked anew for each child, because a field sign in the same run can change the answer.
      // Every open field must have reached its result: one nested in another's instruction stays
      // unseen.
      const isShown = !look.isHidden && this.#fields.every(({ isInResult }) => isInResult)
      if (child.name === 'fldChar') this.#readFieldSign(child, look)
      else if (child.name === 'instrText') {
        // An instruction may be cut into several pieces, which are joined here; what comes after
        // the separator no longer counts.
        const field = this.#fields.at(-1)
        if (field && !field.isInResult) field.instruction += child.text
      } else if (isShown && !skipped.has(child.name)) this.#readPart(child, look, link)
    }
  }

  #readFieldSign(sign: XmlElement, look: Look): void {
    const type = attributeOf(sign, 'fldCharType')
    if (type === 'begin') {
      this.#fields.push({ instruction: '', isInResult: false })
      // Check boxes and lists of a form keep their state in the beginning sign itself, so their
      // text is written here.
      const [box] = elementsNamed('checkBox', sign)
      if (box) {
        // The present state goes before the default. An element without a value means ticked, and
        // neither element means not ticked.
        const state = childOf(box, 'checked') ?? childOf(box, 'default')
        this.#add(state && attributeOf(state, 'val') !== '0' ? '☒' : '☐', look)
      }
      const [choice] = elementsNamed('ddList', sign)
      if (choice) {
        const entries = choice.children.filter(({ name }) => name === 'listEntry')
        const result = childOf(choice, 'result')
        // The result counts from 0, and without one the first entry is taken. A number beyond the
        // list gives an empty text, which `#add` drops.
        const entry = entries[Number((result && attributeOf(result, 'val')) ?? 0)]
        this.#add((entry && attributeOf(entry, 'val')) ?? '', look)
      }
    }
    // Taken before the field leaves the stack: at the end its instruction is still needed, while
    // `#add` must already see the field around it.
    const field = this.#fields.at(-1)
    if (type === 'separate' && field) field.isInResult = true
    if (type === 'end') {
      this.#fields.pop()
      if (field) this.#add(readSymbolField(field.instruction), look)
    }
  }

  /**
   * Takes out what only matters while reading; the rest of the look goes into the run as it is.
   */
  #add(text: string, { isHidden: _, isUpperCase, font: __, ...look }: Look, link?: string): void {
    if (!text) return
    // Where the original's page stands, ours comes: it is another one.
    const instruction = this.#fields.at(-1)?.instruction ?? ''
    // The first word is the kind, the second the target without its quotes: `PAGEREF _Toc1 \h`
    // gives "PAGEREF" and "_Toc1".
    const [, kind = '', target = ''] = /^\s*(\w+)\s*"?([^\s"]*)/.exec(instruction) ?? []
    if (this.#source.isHeadOrFoot && /^(page|numpages|sectionpages)$/i.test(kind)) {
      this.pieces.push({ text: pageMark })
      return
    }
    const isPageOf = /^pageref$/i.test(kind) && this.#source.targets.has(target)
    // A link handed in goes before that of the field. A second word such as `\l` is a switch and
    // no address, so it makes no link.
    const ownLink = link ?? (/^hyperlink$/i.test(kind) && !target.startsWith('\\') ? target : undefined)
    this.pieces.push({
      text: isUpperCase ? text.toLocaleUpperCase() : text,
      ...look,
      ...(ownLink && { link: ownLink }),
      ...(isPageOf && { pageOf: target }),
    })
  }

  #readPart(part: XmlElement, look: Look, link: string | undefined): void {
    const source = this.#source
    switch (part.name) {
      case 't':
        this.#add(readSymbols(part.text, look.font), look, link)
        break
      case 'tab':
      case 'ptab':
        this.#add('\t', look)
        break
      case 'cr':
        this.#add('\n', look)
        break
      case 'br':
        if (attributeOf(part, 'type') === 'page') this.pieces.push('page')
        else this.#add('\n', look)
        break
      case 'noBreakHyphen':
        this.#add('-', look)
        break
      case 'sym': {
        // The code is hexadecimal; one that is missing, unreadable or 0 becomes a bullet.
        const sign = String.fromCodePoint(Number.parseInt(attributeOf(part, 'char') ?? '', 16) || 0x2022)
        this.#add(readSymbols(sign, attributeOf(part, 'font') ?? ''), look)
        break
      }
      case 'footnoteReference':
      case 'endnoteReference': {
        if (attributeOf(part, 'customMarkFollows')) break
        const kind = part.name === 'footnoteReference' ? 'footnote' : 'endnote'
        const number = source.notes.refer(kind, attributeOf(part, 'id') ?? '')
        this.pieces.push({ text: number, script: 'sup' })
        break
      }
      case 'ruby': {
        // The reading follows its base in brackets, as in 漢字(かんじ). Both hold runs of their own, so
        // they go back through `read`.
        const base = childOf(part, 'rubyBase')
        const reading = childOf(part, 'rt')
        if (base) this.read(base, link)
        if (!reading) break
        this.#add('(', look)
        this.read(reading, link)
        this.#add(')', look)
        break
      }
      case 'drawing':
        this.pieces.push(...readDrawing(part, source))
        break
      case 'pict':
      case 'object':
        this.pieces.push(...readOldDrawing(part, source))
        break
      case 'AlternateContent':
        // The branch holds parts of this run, not runs, so they keep its look and link.
        for (const child of chooseBranch(part).children) this.#readPart(child, look, link)
        break
      default:
    }
  }
}
