import { highlightMatches } from '@/shared/utils/searchUtils'

const blocks = 'p, li, td, th, dt, dd, pre, blockquote, summary, h1, h2, h3, h4, h5, h6'
/** What is drawn, or says what a press does, is no text of the document. */
const skipped = 'svg, button'

/** All texts, those of one paragraph together: a match may begin in plain words and end in bold ones. */
function readParagraphs(root: Element): Text[][] {
  const paragraphs: Text[][] = []
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  let last: Element | null | undefined
  while (walker.nextNode()) {
    const text = walker.currentNode as Text
    const { parentElement } = text
    if (!text.data || parentElement?.closest(skipped)) continue
    const block = parentElement?.closest(blocks)
    if (block !== last || !block) paragraphs.push([])
    paragraphs.at(-1)?.push(text)
    last = block
  }
  return paragraphs
}

/** One place that was found. It has several marks where its words look different. */
export type Match = readonly HTMLElement[]

/** Marks a phrase wherever it stands. Answers the places in their order, and how to take the marks away. */
export function markMatches(root: Element, query: string): { matches: Match[]; clear: () => void } {
  const matches: Match[] = []
  const undo: (() => void)[] = []
  for (const texts of readParagraphs(root)) {
    const whole = texts.map(({ data }) => data).join('')
    const pieces = highlightMatches(whole.replace(/\s/g, ' '), query)
    if (!pieces.some(({ isMatch }) => isMatch)) continue
    const parts = texts.map((): (string | HTMLElement)[] => [])
    let index = 0
    let from = 0
    for (const { text, isMatch } of pieces) {
      const match: HTMLElement[] = []
      for (let left = text.length; left > 0; ) {
        const { data } = texts[index] as Text
        const part = data.slice(from, from + left)
        const mark = isMatch && document.createElement('mark')
        if (mark) {
          mark.textContent = part
          match.push(mark)
        }
        parts[index]?.push(mark || part)
        left -= part.length
        from += part.length
        if (from === data.length) {
          index++
          from = 0
        }
      }
      if (isMatch) matches.push(match)
    }
    for (const [place, text] of texts.entries()) {
      if (parts[place]?.some((part) => typeof part !== 'string')) undo.push(replaceText(text, parts[place]))
    }
  }
  const clear = () => {
    for (const restore of undo) restore()
  }
  return { matches, clear }
}

/** The text itself stays, empty, in its place: React would fail to change or remove it elsewhere. */
function replaceText(text: Text, parts: readonly (string | HTMLElement)[]): () => void {
  const { data } = text
  const added = parts.map((part) => (typeof part === 'string' ? document.createTextNode(part) : part))
  text.data = ''
  text.after(...added)
  return () => {
    for (const node of added) node.remove()
    text.data ||= data
  }
}
