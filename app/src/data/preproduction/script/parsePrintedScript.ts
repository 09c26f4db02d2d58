import { cuesOfScenes } from './characterCue'
import { linesPerPage, type ParsedScene, type ParsedScript, toEighths } from './parsedScript'
import { type HeadingLine, readSceneHeading, readSceneNumber, type SceneHeading } from './sceneHeading'
import { commonIndent, lineIndent, reflowScriptLines } from './scriptLines'
import { writeScriptText } from './scriptText'

/** A line as printed; `place` counts pages, with the part of its page behind the point. */
export interface PrintedLine {
  text: string
  place?: number
}

const pageFurniture =
  /^(?:\(?(?:CONTINUED|FORTSETZUNG|MORE|MEHR|WEITER)\)?:?(?:\s*\(\d+\))?|(?:Page\s+|Seite\s+)?\d{1,4}\s*[.)]|-\s*\d{1,4}\s*-|(?:[\dA-Z/.:-]*\d[A-Z]*\s+)?(?:CONTINUED|FORTSETZUNG):(?:\s*\(\d+\))?(?:\s+[\dA-Z/.:-]*\d[A-Z]*)?)\s*\**$/

/** A speech that goes on overleaf says so, and names the speaker again there. */
export const goesOn = /^\((?:MORE|MEHR|WEITER)\)\s*\**$/i
const isContinued = /\((?:CONT['’.]?D?|CONTINUED|FORTS\.?|FORTSETZUNG|WEITER)\)\s*\**$/i

/** Whether a line only counts pages or says that a scene goes on. */
export const isPageMark = (words: string): boolean => pageFurniture.test(words) && !goesOn.test(words)

/** The lines of the text itself, without what only the pages need. */
function* withoutFurniture(lines: readonly PrintedLine[]): Generator<PrintedLine | undefined> {
  let isBroken = false
  for (const line of lines) {
    yield
    const words = line.text.trim()
    isBroken ||= goesOn.test(words)
    if (pageFurniture.test(words) || (isBroken && !words)) continue
    if (!isBroken || !isContinued.test(words)) yield line
    isBroken = false
  }
}

interface ReadLine extends PrintedLine {
  heading: HeadingLine | null
}

/**
 * Splits a printed or typed script into its scenes, with a pause for the page at each step. What stands before the first
 * heading is left out.
 */
export function* parseLinesInSteps(lines: readonly PrintedLine[]): Generator<undefined, ParsedScript> {
  const kept: ReadLine[] = []
  for (const line of withoutFurniture(lines)) {
    yield
    if (line) kept.push({ ...line, heading: readSceneHeading(line.text) })
  }
  joinNumbers(kept)
  findPlainHeadings(kept)
  const base = baseIndent(kept)
  yield
  const isLaidOut = lines.some(({ place: printed }) => printed !== undefined) || hasColumns(kept, base)
  const omitted: string[] = []
  const found: { heading: SceneHeading; lines: string[]; from: number; to: number }[] = []
  let current: (typeof found)[number] | null = null
  let place = 0
  for (const [index, line] of kept.entries()) {
    yield
    place = line.place ?? index / linesPerPage
    const { heading } = line
    if (heading?.isOmitted) {
      omitted.push(heading.scene_number)
      current = null
    } else if (heading && (heading.scene_number || lineIndent(line.text) - base < 10)) {
      const { isOmitted: _, ...fields } = heading
      const before = found.at(-1)
      if (before) before.to = Math.min(before.to, place)
      current = { heading: fields, lines: [], from: place, to: place }
      found.push(current)
    } else if (current) {
      current.lines.push(line.text.replace(/\s{2,}\*+\s*$/, ''))
      if (line.text.trim()) current.to = place + 1 / linesPerPage
    }
  }
  const scenes: ParsedScene[] = []
  const texts: string[][] = []
  for (const { heading, lines: body, from, to } of found) {
    yield
    const text = isLaidOut ? reflowScriptLines(joinAsides(body, base), base) : joinPlainLines(body)
    const plain = text ? text.split('\n') : []
    texts.push(plain)
    scenes.push({
      ...heading,
      body_text: writeScriptText(plain.map((line) => (line ? [{ text: line }] : []))),
      page_eighths: toEighths(isLaidOut ? to - from : flatLength(plain) / linesPerPage),
      characters: [],
    })
  }
  const cues = cuesOfScenes(texts)
  return { scenes: scenes.map((scene, index) => ({ ...scene, characters: cues[index] ?? [] })), omitted }
}

export const parseScriptText = (text: string): Generator<undefined, ParsedScript> =>
  parseLinesInSteps(
    text
      .replace(/\r\n?/g, '\n')
      .replace(/\f/g, '\n')
      .split('\n')
      .map((line) => ({ text: line })),
  )

/** Gives headings the numbers that stand alone above them. */
function joinNumbers(lines: ReadLine[]): void {
  let above: ReadLine | undefined
  for (const line of lines) {
    const number = line.heading && !line.heading.scene_number && above && readSceneNumber(above.text)
    if (line.heading && above && number) {
      line.heading.scene_number = number
      above.text = ''
    }
    if (line.text.trim()) above = line
  }
}

const plainHeading = /^\s*(\d{1,4})[.):]?\s+(\p{Lu}[^\p{Ll}]{2,}?)(?:\s+\1)?\s*$/u

/** "3 PACKSHOT" tells no place. In a numbered script it begins a scene where that number is the next, and missing. */
function findPlainHeadings(lines: ReadLine[]): void {
  const numbers = new Set(lines.map(({ heading }) => heading?.scene_number))
  let last = 0
  for (const [index, line] of lines.entries()) {
    if (line.heading) last = Number(/(\d+)\D*$/.exec(line.heading.scene_number)?.[1] ?? 0)
    const [, scene_number = '', heading = ''] = plainHeading.exec(line.text) ?? []
    const isNext = last > 0 && Number(scene_number) === last + 1 && !numbers.has(scene_number)
    if (line.heading || !isNext || lines[index - 1]?.text.trim()) continue
    line.heading = { scene_number, heading, setting: '', time_of_day: '', isOmitted: false }
    last += 1
  }
}

/** Where action begins: scene numbers stand left of it, and a stray line must not move it. */
function baseIndent(lines: readonly ReadLine[]): number {
  const counts = new Map<number, number>()
  let total = 0
  for (const { text, heading } of lines) {
    if (!text.trim() || heading) continue
    total += 1
    const indent = lineIndent(text)
    counts.set(indent, (counts.get(indent) ?? 0) + 1)
  }
  const usual = [...counts].filter(([, count]) => count >= total * 0.05).map(([indent]) => indent)
  const base = usual.length ? Math.min(...usual) : commonIndent(lines.map(({ text }) => text))
  return Number.isFinite(base) ? base : 0
}

/** Whether cues and speeches stand in columns of their own, so that lines are broken by the paper's width. */
function hasColumns(lines: readonly PrintedLine[], base: number): boolean {
  const written = lines.filter(({ text }) => text.trim())
  return written.filter(({ text }) => lineIndent(text) - base >= 10).length > written.length * 0.1
}

/** A remark such as "(to the gull, who knows)" is one line, however narrow its column. */
function joinAsides(lines: readonly string[], base: number): string[] {
  const joined: string[] = []
  let isOpen = false
  for (const line of lines) {
    const words = line.trim()
    if (isOpen && words) joined.push(`${joined.pop()} ${words}`)
    else joined.push(line)
    const begins = words.startsWith('(') && lineIndent(line) - base >= 10
    isOpen = Boolean(words) && (isOpen || begins) && !words.includes(')')
  }
  return joined
}

const joinPlainLines = (lines: readonly string[]) =>
  lines
    .map((line) => line.trim().replace(/ {2,}/g, ' '))
    .join('\n')
    .trim()
    .replace(/\n{3,}/g, '\n\n')

/** The lines that a text without columns takes on paper, its heading included. */
const flatLength = (lines: readonly string[]): number =>
  lines.reduce((sum, line) => sum + Math.max(1, Math.ceil(line.length / 60)), 3)
