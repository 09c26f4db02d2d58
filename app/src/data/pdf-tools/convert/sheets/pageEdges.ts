import type { ContentColumns } from 'pdfmake/interfaces'
import { parseXml } from '@/shared/utils/parseXml'
import { breakLines } from '../flow/breakLines'
import { currentWriting } from './cellText'
import { margin, page as paper } from './measures'

/** What a sheet prints above and below each page, in the workbook's own codes: "&LDraft&RPage &P". */
export interface PageEdges {
  head?: string
  foot?: string
}

/** How much of a sheet's end is read: heads and feet stand behind the cells, which are too many to be read again. */
const tailLength = 100_000

export function readEdges(sheet: Uint8Array): PageEdges {
  const tail = new TextDecoder().decode(sheet.subarray(Math.max(0, sheet.length - tailLength)))
  const read = (name: string) => {
    const [element] = new RegExp(`<(\\w+:)?${name}[ >][^<]*</`).exec(tail) ?? []
    return element && parseXml(element).root?.text
  }
  return { head: read('oddHeader'), foot: read('oddFooter') }
}

interface PageFacts {
  page: number
  pages: number
  sheet: string
  /** The name of the file, without its ending. */
  file: string
}

const codes = /&(?:"[^"]*"|K[\dA-F]{6}|K\d\d[+-]\d{3}|\d+|([\s\S]))/g

/** The parts of a head or foot on the left, in the middle and on the right. */
function writeEdge(edge: string, facts: PageFacts): Record<'L' | 'C' | 'R', string> {
  const parts = { L: '', C: '', R: '' }
  let side: keyof typeof parts = 'C'
  let last = 0
  const add = (text: string) => {
    parts[side] += text
  }
  for (const { 0: whole, 1: code = '', index } of edge.matchAll(codes)) {
    add(edge.slice(last, index))
    last = index + whole.length
    if (code === 'L' || code === 'C' || code === 'R') side = code
    else if (code === 'P') add(String(facts.page))
    else if (code === 'N') add(String(facts.pages))
    else if (code === 'A') add(facts.sheet)
    else if (code === 'F') add(facts.file)
    else if (code === 'D') add(new Date().toLocaleDateString(currentWriting().locale))
    else if (code === 'T') add(new Date().toLocaleTimeString(currentWriting().locale, { timeStyle: 'short' }))
    else if (code === '&') add('&')
  }
  add(edge.slice(last))
  // The sheet's name stands there anyway; of a path only its strokes are left.
  const isNeeded = (text: string) => text !== facts.sheet && /[\p{L}\p{N}]/u.test(text)
  for (const place of ['L', 'C', 'R'] as const) {
    const text = parts[place].trim()
    parts[place] = isNeeded(text) ? text : ''
  }
  return parts
}

const width = (paper.width - 2 * margin) / 3

/** A head or foot on two lines at most, as there is no room for more. */
export function setEdge(edge: string | undefined, facts: PageFacts): ContentColumns | undefined {
  if (!edge) return undefined
  const { L, C, R } = writeEdge(edge, facts)
  if (!L && !C && !R) return undefined
  let fontSize = 7.5
  while (fontSize > 3 && [L, C, R].some((text) => breakLines(text, width, fontSize).length > 2))
    fontSize -= 0.5
  return {
    columns: [
      { width, text: L },
      { width, text: C, alignment: 'center' },
      { width, text: R, alignment: 'right' },
    ],
    fontSize,
    color: '#666666',
  }
}
