import type { Content as Node } from 'pdfmake/interfaces'
import { measureText } from '../flow/measureText'
import type { SlideParagraph, SlideRun } from './readTextBody'
import type { Frame } from './source'

/** How much higher a line is than its letters' size. */
const fontHeight = 1.149
const labelRoom = 0.4

/** Where the label and the text beside it begin. A first line that hangs without a label takes the others along. */
function indentsOf(
  { left, hanging, label, runs }: SlideParagraph,
  scale: number,
): { start: number; text: number } {
  const start = Math.max(0, left - hanging) * scale
  if (!label) return { start, text: start }
  const size = (runs[0]?.size ?? 18) * scale
  return { start, text: Math.max(left * scale, start + measureText(label, size) + size * labelRoom) }
}

/** Breaks it into lines as the generator will. */
function measureParagraph(paragraph: SlideParagraph, width: number, scale: number): number {
  const room = Math.max(10, width - indentsOf(paragraph, scale).text)
  let height = 0
  let used = 0
  let tallest = 0
  const endLine = () => {
    height += tallest * fontHeight * paragraph.lineHeight
    used = 0
  }
  for (const run of paragraph.runs) {
    const size = run.size * scale
    for (const piece of run.text.split(/(\n)|(?<=[\s-])/)) {
      if (!piece) continue
      tallest = Math.max(tallest, size)
      if (piece === '\n') {
        endLine()
        tallest = size
        continue
      }
      const length = measureText(piece.trimEnd(), size, run.bold)
      if (used > 0 && used + length > room) {
        endLine()
        tallest = size
      }
      used += measureText(piece, size, run.bold)
      // A word that is longer than the line breaks within.
      for (; used > room * 1.01 && length > room; used -= room)
        height += size * fontHeight * paragraph.lineHeight
    }
  }
  endLine()
  return height + (paragraph.before + paragraph.after) * scale
}

export const measureTexts = (paragraphs: readonly SlideParagraph[], width: number, scale: number): number =>
  paragraphs.reduce((sum, paragraph) => sum + measureParagraph(paragraph, width, scale), 0)

/** Text keeps its size where it fits; what is longer than its frame becomes smaller, and then may run on below. */
function findScale({ paragraphs, frame, fits, usualScale }: TextBox, width: number, room: number): number {
  let scale = usualScale
  const wanted = frame.height * (fits ? 1.05 : 1.4)
  while (scale > 0.6 && measureTexts(paragraphs, width, scale) > wanted) scale -= 0.04
  while (scale > 0.1 && measureTexts(paragraphs, width, scale) > room) scale *= 0.94
  return scale
}

const setRun = ({ text, size, ...look }: SlideRun, scale: number) => ({
  ...look,
  text,
  fontSize: size * scale,
})

export function setParagraphs(paragraphs: readonly SlideParagraph[], scale: number): Node[] {
  return paragraphs.map((paragraph): Node => {
    const { runs, align, before, after, lineHeight, label } = paragraph
    const text: Node = { text: runs.map((run) => setRun(run, scale)), alignment: align, lineHeight }
    const indents = indentsOf(paragraph, scale)
    const margin: [number, number, number, number] = [indents.start, before * scale, 0, after * scale]
    const [first] = runs
    if (!label || !first) return { ...text, margin }
    const look = setRun({ size: first.size, color: first.color, text: label }, scale)
    return {
      columns: [
        { width: indents.text - indents.start, ...look, lineHeight, noWrap: true },
        { width: '*', ...text },
      ],
      margin,
    }
  })
}

export interface TextBox {
  paragraphs: readonly SlideParagraph[]
  /** Where the text stands, without what the shape keeps free at its edges. */
  frame: Frame
  anchor: 'top' | 'center' | 'bottom'
  isOneLine: boolean
  /** The frame holds all of its text; otherwise it may hang out a little. */
  fits: boolean
  /** What the program that made it has found to fit. */
  usualScale: number
}

const lineWidths = (paragraph: SlideParagraph) => {
  const widths = [0]
  for (const { text, size, bold } of paragraph.runs) {
    for (const [index, line] of text.split('\n').entries()) {
      if (index > 0) widths.push(0)
      widths.push((widths.pop() ?? 0) + measureText(line, size, bold))
    }
  }
  return widths.map((width) => width + indentsOf(paragraph, 1).text + 2)
}

/** Text within its frame, at the place that it is anchored to. */
export function setTextBox(box: TextBox, page: Frame): Node[] {
  const { paragraphs, frame, anchor, isOneLine } = box
  if (!paragraphs.some(({ runs }) => runs.some(({ text }) => text.trim()))) return []
  let { x, y, width } = frame
  if (isOneLine) {
    const wanted = Math.min(page.width, Math.max(width, ...paragraphs.flatMap(lineWidths)))
    const align = paragraphs[0]?.align
    x -= align === 'center' ? (wanted - width) / 2 : align === 'right' ? wanted - width : 0
    x = Math.min(Math.max(0, x), page.width - wanted)
    width = wanted
  }
  width = Math.max(20, width)
  const scale = findScale(box, width, page.height)
  const height = measureTexts(paragraphs, width, scale)
  const rest = frame.height - height
  if (anchor !== 'top') y += anchor === 'center' ? rest / 2 : rest
  y = Math.max(0, Math.min(y, page.height - height))
  return [{ columns: [{ width, stack: setParagraphs(paragraphs, scale) }], absolutePosition: { x, y } }]
}
