import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { splitCountedName, splitTypedName } from '@/shared/utils/countedName'
import { parseCsv, sniffCsvSeparator } from '@/shared/utils/io/parseCsv'
import { lettersIn } from '@/shared/utils/lettersIn'
import { decimalSignOf, parseAmount } from '@/shared/utils/parseAmount'
import { nameKey } from '@/shared/utils/shape'
import { isCalledSum, isCountedSum } from '@/shared/utils/sumsOfOffers'
import {
  type CsvRow,
  canonicalKeys,
  mapHeaderAlias,
  maxRows,
  maxTextLength,
  meansCanceled,
} from './csvParser'

export interface GearTable {
  rows: CsvRow[]
  /** Whether the file goes on after the rows that were read of it. */
  isCut: boolean
  /** Headings of columns that say something, and that nobody has read. */
  unread: string[]
}

/** Titles, dates and addresses above the headings take no more rows than this. */
const headingDepth = 30
const germanLetters: Record<string, string> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss' }
const moreHeadings: readonly (readonly [RegExp, string])[] = [
  [/^(?:anz|qty|quant|stueckzahl)|menge$/, 'quantity'],
  [/^(what|was|gear|material)$/, 'name'],
  [/^(notiz|anmerkung)/, 'details'],
  // In a column of its own stand names; "Good" in one about the state is nobody's.
  [
    /^(provider|supplier|vendor|rentalhouse|verleih|leihfirma|vermieter|woher|anbieter|lieferant)/,
    'provider',
  ],
  [/^(manufacturer|maker|make|brand|hersteller|marke|fabrikat)$/, 'maker'],
  [/^(model|modell)$/, 'model'],
  [/^(type|typ)$/, 'type'],
]

function keyOfHeading(heading: string): string {
  const plain = heading.toLowerCase().replace(/[äöüß]/g, (letter) => germanLetters[letter] ?? letter)
  const bare = plain.replace(/[^a-z0-9]/g, '')
  return moreHeadings.find(([pattern]) => pattern.test(bare))?.[1] ?? mapHeaderAlias(plain)
}

const isKnown = (key: string) => key === 'provider' || key === 'maker' || canonicalKeys.includes(key)
const isFilled = (cell: string | undefined) => !!cell

/** "Stk" heads a column of quantities, and also stands behind each of them. */
const isUnit = (cell: string) => keyOfHeading(cell) === 'quantity'

/** The row of headings and how many of them are known: in a title such as "Name: Brot und Beton" it is one. */
function findHeadings(table: readonly string[][]) {
  const counts = table
    .slice(0, headingDepth)
    .map((row) => new Set(row.filter(isFilled).map(keyOfHeading).filter(isKnown)).size)
  const known = Math.max(0, ...counts)
  const isItem = table[0]?.some((cell, column) => isUnit(cell) && isCount(table[0]?.[column - 1]))
  /** "Qty; What; From whom", where nobody knows the other words. */
  const headsNumbers = (cells: readonly string[], row: number) =>
    cells.some((cell, column) => isUnit(cell) && isCount(table[row + 1]?.[column]))
  const row =
    known > 1 || (counts[0] === 1 && !isItem)
      ? counts.indexOf(known)
      : table.slice(0, known && headingDepth).findIndex(headsNumbers)
  return { row, known: row < 0 ? 0 : known }
}

/** "- 2x tripod", "• tripod" and "☐ tripod", as notes, messages and lists to tick have it. */
const bullets = /^ *(?:(?:[-–—•*·◦▪●○] +)?(?:\[[ x]?\] +|[☐☑☒✓✔] *)|[-–—•*·◦▪●○] +)/gim

/** Text programs copy a tab behind each bullet, which is no column. */
const tabbedBullets = /^[ \t]*[•·◦▪●○o]\t(?=[^\t\n]*$)/gm

/** A list without its bullets, or the numbers of its lines. */
function withoutMarks(text: string): string {
  const plain = text.replace(tabbedBullets, '').replace(bullets, '')
  const numbers = [...plain.matchAll(/^ *(?:(\d+)[.)][ \t]+)?\S/gm)].map(([, number]) => Number(number))
  const areNumbered = numbers.length > 1 && numbers.every((number, index) => number === index + 1)
  return areNumbered ? plain.replace(/^ *\d+[.)][ \t]+/gm, '') : plain
}

/** Prices and remarks in German can hold more commas than the table has semicolons: the headings decide. */
function splitTable(text: string) {
  const separators = [sniffCsvSeparator(text), ';', '\t', ',']
  let best: { table: string[][]; row: number; known: number } | undefined
  for (const separator of separators) {
    const table = parseCsv(text, { separator, maxRows: maxRows + 1 })
    const headings = findHeadings(table)
    if (!best || headings.known > best.known) best = { table, ...headings }
    if (best.known > 1) break
  }
  return best ?? { table: [], row: -1 }
}

/** Stands for a comma that parts nothing. */
const heldComma = '\uE000'
const withCommas = (text: string) => text.replaceAll(heldComma, ',')
/** "(18, 25, 32)" and "1,2 kW", but not "Alexa 35,2 pcs". */
const wholeWithCommas = /\([^()\n]*\)|\d,\d+(?= ?\p{L})(?! ?(?:x|stk|stück|pcs|pieces)\b)/giu

/** "Zeiss set 18, 25, 35 mm" among lines of other lengths: somebody wrote them, and only a remark stands apart. */
function isWritten(table: readonly string[][]): boolean {
  const isOdd = ([, second, third]: readonly string[]) =>
    third !== undefined && (!isCount(second) || /^\d/.test(third))
  return new Set(table.map((cells) => cells.length)).size > 1 && table.some(isOdd)
}

/** Without headings nothing says that commas part cells. */
function splitLines(text: string): string[][] {
  const held = text.replace(wholeWithCommas, (part) => part.replaceAll(',', heldComma))
  const { table } = splitTable(held)
  if (sniffCsvSeparator(held) !== ',' || !isWritten(table)) return table.map((cells) => cells.map(withCommas))
  return held.split(/\r?\n/).flatMap((line) => {
    const [, name, remark = ''] = /^([^,:]+),\s+(\p{L}.*)$/u.exec(line.trim()) ?? []
    return line.trim() ? [(name ? [name, remark] : [line.trim()]).map(withCommas)] : []
  })
}

/** Items that begin further right than their categories, as in a table out of a text program. */
function withoutIndent(lines: readonly string[][]): readonly string[][] {
  const items = lines.filter((cells) => cells.filter(isFilled).length > 1)
  const indent = items.length ? Math.min(...items.map((cells) => cells.findIndex(isFilled))) : 0
  return lines.map((cells) => (cells.slice(0, indent).some(isFilled) ? cells : cells.slice(indent)))
}

/**
 * What each column holds. Of "Item", "Article" and "Description" the first that holds words is the name, the others
 * tell details; where no heading means a name, the wordiest column does.
 */
function keysOf(headings: readonly string[], rows: readonly string[][]): string[] {
  const found = headings.map(keyOfHeading)
  const keys = found.map((key) => {
    if (key === 'model' && !found.includes('name')) return 'name'
    // "Camera" beside a name, else the model.
    if (key === 'type') return found.some((other) => ['name', 'model'].includes(other)) ? 'details' : 'name'
    return key
  })
  const letters = keys.map((_, column) => rows.reduce((sum, row) => sum + lettersIn(row[column]), 0))
  const named = keys.flatMap((key, column) => (key === 'name' ? [column] : []))
  const others = keys.flatMap((key, column) => (isKnown(key) ? [] : [column]))
  const lettersOf = (column: number) => letters[column] ?? 0
  const name = named.length
    ? (named.find((column) => lettersOf(column) > rows.length) ?? named[0])
    : others.sort((a, b) => lettersOf(b) - lettersOf(a))[0]
  return keys.map((key, column) => {
    if (column === name) return 'name'
    if (key !== 'name') return key
    return letters[column] ? 'details' : ''
  })
}

/** "1,5", which people are asked to check before they take it over. */
const isFraction = (cell = '') => /^\d{1,4}[.,]\d+$/.test(cell)
const isCount = (cell = '') =>
  /^(?:x ?)?\d{1,4} ?(?:x|×|stk\.?|stück|pcs\.?|pieces|satz|sets?|paar|pairs?|psch\.?)?$/i.test(cell)

const isQuantity = (cell = '') => isCount(cell) || isFraction(cell)

/**
 * Whether lines begin with their own numbers. No name is a mere number, so the one before a quantity is none of pieces;
 * nor are 1, 2, 3 where the quantity follows the name.
 */
const areNumbered = (rows: readonly string[][]) =>
  rows.length > 0 &&
  rows.every(([first, second, third], index) => {
    const isNext = rows.length > 2 && first === `${index + 1}` && isCount(third)
    return isCount(first) && third && (isCount(second) || isNext)
  })

/**
 * The usual order of columns, or the other one that people write: "2; Monitor". A column with anything but numbers of
 * pieces, such as "25mm", tells details.
 */
function orderOf(rows: readonly string[][]): string[] {
  const isCounted = rows.some((row) => row[1]) && rows.every((row) => !row[1] || isCount(row[1]))
  // Some items lack their number: ["", "Gaffer tape"].
  const whole = rows.filter(([first, second]) => first && second)
  if (areNumbered(whole)) return ['', ...orderOf(rows.map((cells) => cells.slice(1)))]
  // No name is a mere number, but details can be: "Lens; 2.8".
  if ((whole.length ? whole : rows).every(([first]) => isQuantity(first))) {
    const hasUnits = whole.length > 0 && whole.every(([, unit = '', name]) => isUnit(unit) && name)
    return ['quantity', ...(hasUnits ? [''] : []), 'name', ...canonicalKeys.slice(2)]
  }
  return isCounted ? canonicalKeys : ['name', 'details', ...canonicalKeys.slice(2)]
}

/** What the columns hold where no headings say it. */
function usualKeys(lines: readonly string[][]): string[] {
  // Categories stand alone in their lines, and the sums of an offer anywhere below it.
  const filled = lines.filter((row) => row.filter(isFilled).length > 1 && !isSum(row, []))
  const rows = filled.length ? filled : lines
  // Prices in the last columns are no categories.
  const hasWords = (column: number) => rows.some((row) => lettersIn(row[column]))
  return orderOf(rows).map((key, column) =>
    ['status', 'category'].includes(key) && !hasWords(column) ? '' : key,
  )
}

/** "Lighting" and "Total; 930.00" begin where the other lines have their quantity. */
const withNameInPlace = (cells: string[], name: number): string[] =>
  !cells[0] || isQuantity(cells[0]) || (cells[1] && !isSum(cells, []))
    ? cells
    : [...Array<string>(name).fill(''), ...cells]

const withMaker = (name: string, maker: string) =>
  name.toLowerCase().startsWith(maker.toLowerCase()) ? name : `${maker} ${name}`

/** Maker and model make the name together, unless a column has it whole: "4K camera" beside them tells details. */
function nameAndDetails({ maker = '', model = '', name = '', details = '' }: CsvRow) {
  if (!name) return { name: model && withMaker(model, maker), details }
  if (name.toLowerCase().includes(model.toLowerCase())) return { name: withMaker(name, maker), details }
  const isWhole = withMaker(name, maker) === name
  const remark = isWhole ? model : name
  return {
    name: isWhole ? name : withMaker(model, maker),
    details: [remark, details].filter(Boolean).join(', '),
  }
}

function toRow(cells: readonly string[], keys: readonly string[]): CsvRow {
  const row: CsvRow = {}
  for (const [column, key] of keys.entries()) {
    const cell = cells[column] ?? ''
    if (key === 'status' && meansCanceled(cell)) {
      row.canceled = cell
      continue
    }
    row[key] = key === 'details' ? [row[key], cell].filter(Boolean).join(', ') : row[key] || cell
  }
  if (row.maker || row.model) Object.assign(row, nameAndDetails(row))
  const counted = row.quantity ? undefined : splitCountedName(row.name ?? '')
  return { ...row, ...counted }
}

/** What a line is about: neither its number of pieces nor their unit. A single letter says it only as the name, as in "4x4". */
const subjectOf = (cells: readonly string[], keys: readonly string[]) =>
  cells.find(
    (cell, column) => lettersIn(cell) > (keys[column] === 'name' ? 0 : 1) && !isCount(cell) && !isUnit(cell),
  ) ?? ''

/** "1.290,00" may stand where the items have their quantity. */
const isPrice = (cell: string) => /\d[.,]\d\d\b/.test(cell)

/** Below an offer stand its sums, which are no gear. Some programs count them as one piece, or sum up all pieces. */
function isSum(cells: readonly string[], keys: readonly string[]): boolean {
  const subject = subjectOf(cells, keys)
  const quantity = cells[keys.indexOf('quantity')]
  return quantity && !isPrice(quantity) ? isCountedSum(subject) : isCalledSum(subject)
}

/** Once all pieces are counted and summed up, an offer goes on with terms of payment and regards. */
function withoutSums(lines: readonly string[][], keys: readonly string[]): readonly string[][] {
  const quantity = keys.indexOf('quantity')
  const name = keys.indexOf('name')
  const last = lines.findLastIndex((cells) => cells[quantity] && cells[name] && !isSum(cells, keys))
  const end = last < 0 ? -1 : lines.findIndex((cells, index) => index > last && isSum(cells, keys))
  return lines.slice(0, end < 0 ? undefined : end).filter((cells) => !isSum(cells, keys))
}

const isLoud = (text: string) => text === text.toUpperCase()
const titleIn = (row: readonly string[]) => row.find((cell) => lettersIn(cell) > 1) ?? ''

/** Whether the only figure of a line is what those below it cost, up to the next one without a quantity. */
function hasSumOfBelow(rows: readonly string[][], index: number, keys: readonly string[]): boolean {
  const quantity = keys.indexOf('quantity')
  const [title = [], ...others] = rows.slice(index)
  if (title[quantity]) return false
  const end = others.findIndex((row) => !row[quantity])
  const below = others.slice(0, end < 0 ? undefined : end)
  const column = title.findLastIndex(isFilled)
  const sign = decimalSignOf([title, ...below].map((row) => row[column] ?? ''))
  const amountIn = (row: readonly string[]) => parseAmount(row[column], 'EUR', sign)?.amount ?? 0
  const sumOf = (costOf: (row: readonly string[]) => number) =>
    roundMoney(below.reduce((sum, row) => sum + costOf(row), 0))
  // The column may hold what all pieces of a line cost, or a single one.
  const countIn = (row: readonly string[]) => Number.parseInt(row[quantity] ?? '', 10)
  const sums = [sumOf(amountIn), sumOf((row) => amountIn(row) * countIn(row))]
  return amountIn(title) > 0 && sums.includes(amountIn(title))
}

/** "Camera" alone in its line, or behind its number, is the category of the lines below. */
function findTitles(
  rows: readonly string[][],
  keys: readonly string[],
  isOffer: boolean,
): ReadonlySet<string[]> {
  const name = keys.indexOf('name')
  // "1", with "1.1" in the next line: any other number may be that of an item.
  const isPosition = (cell: string, column: number, next: readonly string[] = []) =>
    column < name && /^\d+\.?$/.test(cell) && !!next[column]?.startsWith(`${cell.replace('.', '')}.`)
  const titlesWith = (cells: number) =>
    rows.filter((row, index) => {
      const filled = row.filter((cell, column) => cell && !isPosition(cell, column, rows[index + 1]))
      const title = titleIn(row)
      return (
        title &&
        filled.length === cells &&
        row.indexOf(title) <= name &&
        (cells === 1 || hasSumOfBelow(rows, index, keys))
      )
    })
  // By chance a single item may cost as much as the next one.
  const summedUp = titlesWith(2)
  const titles = new Set([...titlesWith(1), ...(summedUp.length > 1 ? summedUp : [])])
  // An item without number and remark looks the same: only where all others are counted it is none, and fewer than they.
  // In an offer there can be as many.
  const quantity = keys.indexOf('quantity')
  const othersAreCounted = rows.every((row) => titles.has(row) || !row[name] || isFilled(row[quantity]))
  const last = rows.at(-1)
  const areFew = titles.size * 2 < rows.length || (isOffer && !!last && !titles.has(last))
  return othersAreCounted && areFew ? titles : new Set()
}

/** Cells merged downwards leave the category beside the first of its rows only. */
function fillCategories(rows: CsvRow[]): CsvRow[] {
  const isRepeated = rows.some(({ category }, index) => category && category === rows[index - 1]?.category)
  if (isRepeated || !rows[0]?.category) return rows
  let current = ''
  return rows.map((row) => {
    current = row.category || current
    return { ...row, category: current }
  })
}

const meansName = (key: string) => key === 'name' || key === 'model' || key === 'type'

const columnsWith = (words: readonly string[], wanted: string | undefined) =>
  words.flatMap((word, column) => (word && word === wanted ? [column] : []))

/**
 * The columns at which lists begin that stand side by side: they have the same headings. The first one may have more
 * before them, such as numbers of lines. Where lists are headed "Camera" and "Lighting", each ends with its quantities.
 */
function startsOf(headings: readonly string[]): readonly number[] {
  const words = headings.map((heading) => heading.toLowerCase().replace(/[^\p{L}\p{N}]/gu, ''))
  const first = words.findIndex(isFilled)
  const whole = columnsWith(words, words[first])
  if (whole.length > 1) return whole
  const keys = headings.map(keyOfHeading)
  const named = columnsWith(words, words[keys.indexOf('name')])
  const headsFrom = (start = 0, end?: number) => words.slice(start, end).filter(isFilled).join()
  if (named.length > 1) {
    const heads = headsFrom(named[0], named[1])
    return named.every((start, index) => headsFrom(start, named[index + 1]) === heads) ? named : [first]
  }
  const counted = columnsWith(keys, 'quantity')
  if (keys.some(meansName) || counted.length < 2) return [first]
  const next = counted.map((end) => words.findIndex((word, column) => column > end && word))
  return [first, ...next.filter((start) => start > 0)]
}

/** One of several lists is read after the other, each with what stands over it. */
function partTable(headings: readonly string[], lines: readonly string[][], above: readonly string[]) {
  const starts = startsOf(headings)
  const areHeadedByContents = starts.length > 1 && !headings.map(keyOfHeading).some(meansName)
  return starts.map((start, index) => {
    const from = index ? start : 0
    const part = (cells: readonly string[]) => cells.slice(from, starts[index + 1])
    return {
      headings: part(headings),
      lines: lines.map(part).filter((cells) => cells.some(isFilled)),
      titles: areHeadedByContents
        ? part(headings).filter((heading) => heading && !isKnown(keyOfHeading(heading)))
        : part(above).filter(isFilled),
    }
  })
}

const unreadOf = (headings: readonly string[], keys: readonly string[], lines: readonly string[][]) =>
  headings.filter(
    (heading, column) =>
      heading &&
      !['', 'details', 'model'].includes(keys[column] ?? '') &&
      !isKnown(keys[column] ?? '') &&
      lines.some((cells) => cells[column]),
  )

/**
 * The rows of one list. `above` is what stands alone over its headings: the first category, where others follow or
 * `isCategory` says so.
 */
function readRows(
  keys: readonly string[],
  lines: readonly string[][],
  above = '',
  isCategory = false,
): CsvRow[] {
  const gear = withoutSums(lines, keys)
  if (keys.includes('category')) return fillCategories(gear.map((cells) => toRow(cells, keys)))
  const found = findTitles(gear, keys, gear.length < lines.length) // Only offers are summed up.
  // Below items that belong to no category, a line without a quantity is one more of them, unless it stands out.
  const begins = above || gear.some((cells, index) => found.has(cells) && (!index || isLoud(titleIn(cells))))
  const titles = begins ? found : new Set<string[]>()
  let category = titles.size || isCategory ? above : ''
  return gear.flatMap((cells) => {
    if (!titles.has(cells)) return [{ ...toRow(cells, keys), category }]
    category = titleIn(cells)
    return []
  })
}

/** "2 Fresnel", as people write lines without columns. "18 Prime" and "25 Prime" are two lenses, and not 43. */
function countLines(rows: readonly CsvRow[], isName: (text: string) => boolean): CsvRow[] {
  const counted = rows.map(({ quantity, name = '' }) => (quantity ? undefined : splitTypedName(name, isName)))
  const byName = groupBy(counted, (typed) => typed && nameKey(typed.name))
  return rows.map((row, index) => {
    const typed = counted[index]
    return typed && byName.get(nameKey(typed.name))?.length === 1 ? { ...row, ...typed } : row
  })
}

/** Alone in a line between counted things, these are no things themselves. */
const departments =
  /^(?:kamera|camera|objektive|optik(?:en)?|lenses|licht|lights?|lighting|ton|sound|audio|grip|bühne)$/i

/**
 * "Camera:" over lines without columns is their category, and so is "CAMERA" where all others are counted, or "Camera"
 * where some are.
 */
function categorizeLines(rows: readonly CsvRow[]): CsvRow[] {
  const open = new Set(rows.filter(({ quantity, details }) => !quantity && !details))
  const areShouted = [...open].every(
    ({ name = '' }) => /\p{Lu}{3}/u.test(name) && name === name.toUpperCase(),
  )
  const areTitles = areShouted && open.size > 1 && open.size * 2 < rows.length
  const isCounted = rows.some(({ quantity }) => quantity)
  const isDepartment = (row?: CsvRow) => isCounted && departments.test(row?.name ?? '')
  let category = ''
  return rows.flatMap((row, index) => {
    const { name = '' } = row
    const next = rows[index + 1]
    const isOverThings = isDepartment(row) && !!next && !isDepartment(next)
    const isTitle = open.has(row) && (areTitles || isOverThings || /^\S+(?: \S+){0,2}:$/.test(name))
    if (!isTitle) return [{ ...row, category: row.category || category }]
    category = name.replace(/:$/, '')
    return []
  })
}

/**
 * Reads a gear list as people keep it in a spreadsheet: with a title above the headings, categories between the
 * rows or beside the first of them, and headings that repeat on every page. `isName`
 * knows gear whose name begins with a number.
 */
export function parseGearListCsv(text: string, isName = (_: string) => false): GearTable {
  const plain = withoutMarks(text.slice(0, maxTextLength))
  const { table, row } = splitTable(plain)
  const isCut = text.length > maxTextLength || table.length > maxRows
  const headings = table[row]
  if (!headings) {
    const lines = withoutIndent(splitLines(plain).slice(0, maxRows))
    const width = Math.max(0, ...lines.map((cells) => cells.findLastIndex(isFilled) + 1))
    const keys = usualKeys(lines).slice(0, width)
    const name = keys.indexOf('name')
    const rows = readRows(
      keys,
      keys[0] === 'quantity' ? lines.map((cells) => withNameInPlace(cells, name)) : lines,
    )
    return {
      rows: keys.includes('quantity') ? rows : categorizeLines(countLines(rows, isName)),
      isCut,
      unread: [],
    }
  }
  const repeated = headings.join('\n')
  const lines = table.slice(row + 1, maxRows).filter((cells) => cells.join('\n') !== repeated)
  const lists = partTable(headings, lines, table[row - 1] ?? [])
  // Over a single list the same place may hold the title of it all.
  const areNamed = lists.length > 1 && lists.every(({ titles }) => titles.length === 1)
  const parts = lists.map((part) => {
    const keys = keysOf(part.headings, part.lines)
    const [above, ...more] = part.titles
    return {
      rows: readRows(keys, part.lines, more.length ? '' : above, areNamed),
      unread: unreadOf(part.headings, keys, part.lines),
    }
  })
  return {
    rows: parts.flatMap(({ rows }) => rows),
    isCut,
    unread: [...new Set(parts.flatMap(({ unread }) => unread))],
  }
}
