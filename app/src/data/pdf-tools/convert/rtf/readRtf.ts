/*
 * Reads rich text into blocks, a title and a record of losses. Tokens change one current state in
 * file order: an opening group saves it, and a closing one first runs what the group left for its
 * end, then puts the saved state back. Bytes of text are held until a word or a group's edge
 * comes, and are decoded under the state in which they arrived. That state's destination decides
 * whether they become runs, a label, a font's name, an instruction, a picture or nothing.
 */
import type { Block, Content, Paragraph, ParagraphStyle, Run } from '../content'
import { HeadsOrFeet, pageMark } from '../headsAndFeet'
import { LossCounter } from '../losses'
import { readSymbolField, readSymbols } from '../symbolFonts'
import { BlockBuilder, type CellShape, type RowShape } from './BlockBuilder'
import { decodeBytes, encodingOfCharset, encodingOfPage } from './codePages'
import { readTokens, type Token } from './readTokens'
import { changeState, type Destination, firstState, type RtfState, signs } from './rtfState'

/**
 * Where a group's text goes, by the word that opens it. Under "skip" the words inside are passed
 * over too, while "facts" drops the text but still lets a picture open within.
 */
const destinations: Readonly<Record<string, Destination>> = {
  fonttbl: 'fonts',
  colortbl: 'colors',
  stylesheet: 'styles',
  listtext: 'label',
  pntext: 'label',
  fldinst: 'field',
  pict: 'picture',
  bkmkstart: 'bookmark',
  title: 'title',
  sp: 'facts',
  info: 'skip',
  listtable: 'skip',
  listoverridetable: 'skip',
  revtbl: 'skip',
  rsidtbl: 'skip',
  nonshppict: 'skip',
  shprslt: 'skip',
  filetbl: 'skip',
  pntxta: 'skip',
  pntxtb: 'skip',
  pnseclvl: 'skip',
  objdata: 'skip',
  objclass: 'skip',
  xe: 'skip',
  tc: 'skip',
  rxe: 'skip',
  annotation: 'skip',
  atnid: 'skip',
  atnauthor: 'skip',
  bkmkend: 'skip',
  template: 'skip',
  themedata: 'skip',
}
/** Groups that older programs leave out, with text all the same. */
const knownToFew = /^(shppict|shpinst|shptxt|ud|nesttableprops|fldinst|bkmkstart|sp)$/
/**
 * The end must be matched as well: "headery" states a distance and opens no group.
 */
const heads = /^(header|footer)([lrf]?)$/

/**
 * Keys are in lower case, since names are lowered before they are looked up.
 */
const styleNames: Readonly<Record<string, ParagraphStyle>> = {
  title: 'title',
  subtitle: 'subtitle',
  'heading 1': 'heading1',
  'heading 2': 'heading2',
  'heading 3': 'heading3',
  'heading 4': 'heading4',
}

interface PictureFacts {
  hex: string
  data: Uint8Array | null
  isKnown: boolean
  width: number
  height: number
  scaleX: number
  scaleY: number
}

/** What ends with the group that began it. */
interface Group {
  /**
   * What the closing group puts back. A group's end may replace it, to hand something on to what
   * follows.
   */
  state: RtfState
  onEnd?: () => void
}

/** Reads rich text: groups inherit how things look, and take it back at their end. */
class RtfReader {
  readonly counter = new LossCounter()
  readonly #fonts = new Map<number, { encoding: string | undefined; name: string }>()
  /**
   * The index is the number by which words refer to a colour, so entries without one must keep
   * their place.
   */
  readonly #colors: (string | undefined)[] = []
  readonly #styles = new Map<number, ParagraphStyle>()
  readonly #groups: Group[] = []
  readonly #heads = new HeadsOrFeet()
  readonly #feet = new HeadsOrFeet()
  #isHeadOrFoot = false
  readonly #notes: Block[] = []
  #builder = new BlockBuilder()
  #state = firstState
  #codePage = 'windows-1252'
  /**
   * Kept as bytes, since the two halves of one sign can arrive in separate tokens.
   */
  #bytes: number[] = []
  /** Signs still to be skipped behind a Unicode one. */
  #fallbacks = 0
  #isStarred = false
  #label = ''
  #anchor = ''
  #instruction = ''
  #title = ''
  #color: { red?: number; green?: number; blue?: number } = {}
  #picture: PictureFacts | null = null
  /**
   * Holds from one "trowd" to the next, so rows that don't state their shape again keep the last
   * one.
   */
  #row: { left: number; cells: CellShape[]; isHead: boolean } = { left: 0, cells: [], isHead: false }
  /**
   * What is said of a cell comes before the "cellx" that closes its description.
   */
  #nextCell: Omit<CellShape, 'right'> = {}
  #startsPage = false
  #notesCount = 0

  read(bytes: Uint8Array): Content {
    for (const token of readTokens(bytes)) this.#take(token)
    // At the end of the file no further token would bring out the last bytes.
    this.#flush()
    // Whoever gets half a contract must know.
    if (this.#groups.length) this.counter.losses.isEndMissing = true
    const text = this.#builder.finish(this.#paragraphLook())
    const blocks = [...this.#heads.blocks, ...text, ...this.#feet.blocks, ...this.#notes]
    // A broken file that yielded some blocks is still returned, marked as incomplete.
    if (this.#groups.length && !blocks.length) throw new Error('It breaks off before its first word')
    return {
      blocks,
      title: this.#title.trim() || undefined,
      losses: this.counter.losses,
    }
  }

  #take(token: Token): void {
    if (token.type === 'open') {
      // Bytes before the brace belong to the outer group, so they go out before anything changes.
      this.#flush()
      this.#groups.push({ state: this.#state })
      this.#fallbacks = 0
      this.#isStarred = false
    } else if (token.type === 'close') {
      this.#flush()
      // The group is off the stack before its end runs, so the last one there is then its parent.
      const group = this.#groups.pop()
      // Runs before the state goes back: it still sees the group's own state, and what it writes
      // to the saved one takes effect on the next line.
      group?.onEnd?.()
      if (group) this.#state = group.state
      this.#fallbacks = 0
      this.#isStarred = false
    } else if (token.type === 'text') this.#takeText(token.bytes)
    else if (token.type === 'data') {
      if (this.#picture && this.#state.destination === 'picture') this.#picture.data = token.bytes
    } else if (token.type === 'word') this.#takeWord(token.word, token.value)
  }

  #takeText(bytes: Uint8Array): void {
    const skipped = Math.min(this.#fallbacks, bytes.length)
    this.#fallbacks -= skipped
    for (let index = skipped; index < bytes.length; index++) this.#bytes.push(bytes[index] ?? 0)
  }

  /** Makes text of the bytes so far: signs of Asian code pages take two. */
  #flush(): void {
    if (!this.#bytes.length) return
    const font = this.#fonts.get(this.#state.font)
    const bytes = Uint8Array.from(this.#bytes)
    this.#bytes = []
    // Only shown text follows the encoding of its font; names, titles and instructions use the
    // document's code page.
    const isShown = this.#state.destination === 'text' || this.#state.destination === 'label'
    const text = decodeBytes(bytes, (isShown && font?.encoding) || this.#codePage)
    this.#addText(text)
  }

  #addText(text: string): void {
    const { destination, isHidden, isUpperCase, isPageNumber, look, link, font } = this.#state
    const shown = () => readSymbols(text, this.#fonts.get(font)?.name ?? '')
    switch (destination) {
      case 'text':
        // The number stored in a page field gives way to the mark by which heads and feet later
        // drop it.
        if (isPageNumber) this.#addRun({ text: pageMark })
        else if (!isHidden) {
          this.#addRun({
            text: isUpperCase ? text.toLocaleUpperCase() : shown(),
            ...look,
            ...(link && { link }),
          })
        }
        break
      case 'label':
        this.#label += shown()
        break
      case 'field':
        this.#instruction += text
        break
      case 'title':
        this.#title += text
        break
      case 'bookmark':
        // The first name wins if several bookmarks stand before one paragraph.
        this.#anchor ||= text.trim()
        break
      case 'picture':
        if (this.#picture) this.#picture.hex += text
        break
      case 'fonts': {
        const font = this.#fonts.get(this.#state.font)
        // A name may come in pieces and ends at its semicolon.
        if (font) font.name += text.replace(/;.*$/, '')
        break
      }
      case 'styles': {
        const style = styleNames[text.replace(/;.*$/, '').trim().toLowerCase()]
        if (style) this.#styles.set(this.#state.style, style)
        break
      }
      case 'colors':
        // Each semicolon ends an entry, so a table that begins with one has no colour at index 0.
        for (const _ of text.matchAll(/;/g)) this.#addColor()
        break
      case 'facts':
      case 'skip':
        break
    }
  }

  #addColor(): void {
    const { red, green, blue } = this.#color
    const parts = [red ?? 0, green ?? 0, blue ?? 0].map((part) => part.toString(16).padStart(2, '0'))
    // Red alone tells whether a colour was stated: 255, 0, 0 gives "#FF0000", no red gives
    // undefined.
    this.#colors.push(red === undefined ? undefined : `#${parts.join('')}`.toUpperCase())
    this.#color = {}
  }

  readonly #colorAt = (index: number) => {
    const color = this.#colors[index]
    // Black is treated like no colour at all.
    return color === '#000000' ? undefined : color
  }

  #addRun(run: Run): void {
    this.#builder.addRun(run)
  }

  #depth(): number {
    return this.#state.isInTable ? this.#state.depth : 0
  }

  #paragraphLook(): Omit<Paragraph, 'runs'> {
    const { style, align, level, startsPage } = this.#state
    const label = this.#label.trim()
    const anchor = this.#anchor
    const startsHere = startsPage || this.#startsPage
    // Label, anchor and page start are used up here, so call this only when a paragraph ends, or
    // the next one loses them.
    this.#label = this.#anchor = ''
    this.#startsPage = false
    return {
      style: this.#styles.get(style) ?? (label ? 'list' : 'normal'),
      ...(align && { align }),
      ...(label && { list: { level, label } }),
      ...(anchor && { anchor }),
      ...(startsHere && { startsPage: true }),
    }
  }

  #takeWord(word: string, value: number | undefined): void {
    if (word === '*') {
      this.#isStarred = true
      return
    }
    const isStarred = this.#isStarred
    // The star holds for the very next word only.
    this.#isStarred = false
    if (word === 'u') {
      this.#takeUnicode(value ?? 0)
      return
    }
    const sign = signs[word]
    if (sign !== undefined) {
      if (this.#fallbacks > 0) this.#fallbacks--
      else {
        this.#flush()
        this.#addText(sign)
      }
      return
    }
    if (word === '-' || word === ':' || word === '|') return // Where a word may be parted.
    // The word may change font or destination, so earlier bytes are decoded first.
    this.#flush()
    const { destination } = this.#state
    // Only the end of the group leads out of a skipped one.
    if (destination === 'skip') return
    if (this.#openDestination(word, isStarred)) return
    if (destination === 'colors' && (word === 'red' || word === 'green' || word === 'blue')) {
      this.#color[word] = value ?? 0
      return
    }
    // Returns for every word, so nothing within a picture changes how text looks.
    if (destination === 'picture') {
      this.#takePictureWord(word, value ?? 0)
      return
    }
    const changed = changeState(this.#state, word, value, this.#colorAt)
    if (changed) {
      this.#state = changed
      // Starts an empty entry in the font table, which the following charset and name fill.
      if (destination === 'fonts' && word === 'f')
        this.#fonts.set(value ?? 0, { encoding: undefined, name: '' })
      return
    }
    if (word === 'fcharset') {
      const font = this.#fonts.get(this.#state.font)
      if (font) font.encoding = encodingOfCharset(value ?? 0)
    } else if (word === 'ansicpg') this.#codePage = encodingOfPage(value ?? 0)
    else if (word === 'mac') this.#codePage = 'macintosh'
    else if (word === 'pc' || word === 'pca') this.#codePage = 'dos'
    else if (destination === 'text') this.#takeTextWord(word, value)
  }

  #takeUnicode(value: number): void {
    this.#flush()
    // Values are signed 16-bit numbers: -3913 stands for 61623. The halves of a surrogate pair
    // come as two words and meet again when runs of the same look are joined.
    this.#addText(String.fromCharCode(value < 0 ? value + 65536 : value))
    this.#fallbacks = this.#state.fallbackLength
  }

  /** Whether the word says what its group is for. */
  #openDestination(word: string, isStarred: boolean): boolean {
    const group = this.#groups.at(-1)
    const state = this.#state
    if (!group) return false
    if (heads.test(word) && state.destination === 'text') {
      this.#isHeadOrFoot = true
      const found = word.startsWith('header') ? this.#heads : this.#feet
      this.#divert(group, (blocks) => {
        this.#isHeadOrFoot = false
        found.add(blocks)
      })
      return true
    }
    if (word === 'footnote' && state.destination === 'text') {
      // The note takes the number that the last mark in the text has reached.
      const label = String(this.#notesCount)
      this.#divert(group, (blocks) => {
        // Only the first block carries the number; further paragraphs get an empty label, and
        // tables stay as they are.
        for (const [index, block] of blocks.entries()) {
          this.#notes.push(
            'rows' in block
              ? block
              : { ...block, style: 'note', list: { level: 0, label: index ? '' : label } },
          )
        }
      })
      return true
    }
    if (word === 'shptxt') {
      this.#divert(group, (box) => this.#addRun({ box }))
      return true
    }
    // The first version is dropped as "facts"; "ud" then opens the second.
    if (word === 'upr') {
      // The text stands here twice: the second one has all its signs.
      this.#state = { ...state, destination: 'facts' }
      return true
    }
    if (word === 'ud') {
      // The group around this one saved its state before "upr" changed it, so the text goes where
      // it would have gone without the pair.
      this.#state = { ...state, destination: this.#groups.at(-2)?.state.destination ?? 'text' }
      return true
    }
    const destination = Object.hasOwn(destinations, word) ? destinations[word] : undefined
    if (destination === undefined) {
      // A star marks groups that a reader may ignore if it doesn't know their word.
      if (!isStarred || knownToFew.test(word)) return false
      this.#state = { ...state, destination: 'skip' }
      return true
    }
    if (destination === 'picture') {
      this.#picture = { hex: '', data: null, isKnown: false, width: 0, height: 0, scaleX: 100, scaleY: 100 }
      group.onEnd = () => this.#endPicture()
    } else if (state.destination === 'facts') return true
    if (destination === 'field') {
      // Emptied for each field, or the instruction of the one before would still stand in front.
      this.#instruction = ''
      group.onEnd = () => this.#endInstruction(group)
    }
    if (destination === 'label') this.#label = ''
    this.#state = { ...state, destination }
    return true
  }

  /** The result stands beside the instruction: what this says holds until the field's own group ends. */
  #endInstruction(group: Group): void {
    const instruction = this.#instruction
    const symbol = readSymbolField(instruction)
    if (symbol) this.#addRun({ text: symbol })
    // Takes the target with or without quotes; "\l" means a place in the same document, so
    // HYPERLINK \l "intro" links to "#intro".
    const [, isWithin, quoted, plain] =
      /^\s*HYPERLINK\s+(\\l\s+)?(?:"([^"]*)"|(\S+))/i.exec(instruction) ?? []
    const target = quoted ?? plain
    if (target) group.state = { ...group.state, link: isWithin ? `#${target}` : target }
    // Matches PAGE, NUMPAGES and SECTIONPAGES, but not PAGEREF, and only in heads and feet.
    if (this.#isHeadOrFoot && /^\s*(NUM|SECTION)?PAGES?\b/i.test(instruction))
      group.state = { ...group.state, isPageNumber: true }
  }

  /** Text that stands elsewhere than in the flow: it is gathered apart until its group ends. */
  #divert(group: Group, take: (blocks: Block[]) => void): void {
    const builder = this.#builder
    const label = this.#label
    const row = this.#row
    this.#builder = new BlockBuilder()
    this.#label = ''
    this.#state = { ...firstState, font: this.#state.font, fallbackLength: this.#state.fallbackLength }
    group.onEnd = () => {
      take(this.#builder.finish(this.#paragraphLook()))
      this.#builder = builder
      this.#label = label
      this.#row = row
    }
  }

  #takePictureWord(word: string, value: number): void {
    const picture = this.#picture
    if (!picture) return
    if (word === 'pngblip' || word === 'jpegblip') picture.isKnown = true
    // Twips are twentieths of a point: 2880 make 144.
    if (word === 'picwgoal') picture.width = value / 20
    if (word === 'pichgoal') picture.height = value / 20
    // Percent; a missing or zero scale counts as 100.
    if (word === 'picscalex') picture.scaleX = value || 100
    if (word === 'picscaley') picture.scaleY = value || 100
  }

  #endPicture(): void {
    const picture = this.#picture
    this.#picture = null
    if (!picture || this.#groups.at(-1)?.state.destination === 'skip') return
    const { hex, data, width, height, scaleX, scaleY } = picture
    const digits = hex.replace(/[^\da-f]/gi, '')
    // Binary data goes before digits. Two digits make a byte, and an odd last one is dropped.
    const bytes = data ?? new Uint8Array(digits.length >> 1)
    if (!data) {
      for (let i = 0; i < bytes.length; i++) bytes[i] = Number.parseInt(digits.slice(i * 2, i * 2 + 2), 16)
    }
    if (!bytes.length) return
    // 144 points at 50 percent give 72; a size of zero is left undefined.
    this.#addRun({
      picture: bytes,
      width: (width * scaleX) / 100 || undefined,
      height: (height * scaleY) / 100 || undefined,
    })
  }

  #takeTextWord(word: string, value: number | undefined): void {
    const twips = value ?? 0
    switch (word) {
      case 'par':
      case 'sect':
        this.#builder.endParagraph(this.#paragraphLook(), this.#depth())
        // A section starts a new page unless "sbknone" or "sbkcol" takes that back before the next
        // paragraph ends.
        if (word === 'sect') this.#startsPage = true
        break
      case 'page':
        // A page start belongs to a whole paragraph, so a break in the middle splits it in two.
        if (!this.#builder.isEmpty) this.#builder.endParagraph(this.#paragraphLook(), this.#depth())
        this.#startsPage = true
        break
      case 'sbknone':
      case 'sbkcol':
        this.#startsPage = false
        break
      case 'cell':
        // Always the outermost table; cells of inner ones come as "nestcell" and use the current
        // depth.
        this.#builder.endCell(this.#paragraphLook(), 1)
        break
      case 'nestcell':
        this.#builder.endCell(this.#paragraphLook(), this.#state.depth)
        break
      case 'row':
        this.#builder.endRow(this.#rowShape(), 1)
        break
      case 'nestrow':
        this.#builder.endRow(this.#rowShape(), this.#state.depth)
        break
      case 'trowd':
        this.#row = { left: 0, cells: [], isHead: false }
        this.#nextCell = {}
        break
      case 'trleft':
        this.#row.left = twips
        break
      case 'trhdr':
        this.#row.isHead = true
        break
      case 'clmrg':
        this.#nextCell.isMergedLeft = true
        break
      case 'clvmrg':
        this.#nextCell.isMergedUp = true
        break
      case 'clcbpat':
        this.#nextCell.fill = this.#colorAt(twips)
        break
      case 'cellx':
        // Closes the description of one cell with its right edge and begins the next without
        // merges or fill.
        this.#row.cells.push({ ...this.#nextCell, right: twips })
        this.#nextCell = {}
        break
      case 'chpgn':
        if (this.#isHeadOrFoot) this.#addRun({ text: pageMark })
        break
      case 'chftn':
        // In the text this sign is the note's number; within the note that stands in front already.
        if (this.#groups.every(({ onEnd }) => !onEnd)) {
          this.#notesCount++
          // Counted up before it is written, so the first note is 1.
          this.#addRun({ text: String(this.#notesCount), script: 'sup' })
        }
        break
      default:
    }
  }

  /**
   * Copies the cells, as a later "cellx" adds to the same array and would change rows already
   * finished.
   */
  #rowShape = (): RowShape => ({ ...this.#row, cells: [...this.#row.cells] })
}

/**
 * Each file needs a new reader, since its state is never reset.
 */
export const readRtf = (bytes: Uint8Array): Content => new RtfReader().read(bytes)
