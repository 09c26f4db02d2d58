/*
 * Walks the XML of a screenplay token by token, without building a tree, and turns its paragraphs
 * into a flat list for collectScenes. The loop in parseFdx keeps its place in a few variables:
 * which paragraphs are open, the style of the current run, and whether it stands in the title
 * page, the content or an omitted scene. Words are kept only while both a run and a paragraph are
 * open, and they go to the innermost paragraph.
 */
import { collectScenes, type ParagraphKind, type ScriptParagraph } from './collectScenes'
import type { ParsedScript } from './parsedScript'
import { decodeEntities, type ScriptRun } from './scriptText'

const kinds: Record<string, ParagraphKind> = {
  'Scene Heading': 'heading',
  Character: 'character',
  Parenthetical: 'parenthetical',
  Dialogue: 'dialog',
  Transition: 'transition',
}

const token = /<!--[\s\S]*?-->|<!\[CDATA\[([\s\S]*?)\]\]>|<(\/?)([\w:-]+)([^<>]*?)(\/?)>|<[?!][^>]*>|([^<]+)/g
const attribute = /([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g

/** Reads the XML of a screenplay program, which names the kind of each paragraph. Fails with "SCRIPT_UNREADABLE". */
export function parseFdx(source: string): ParsedScript {
  const paragraphs: ScriptParagraph[] = []
  // Two people who speak at once stand as paragraphs within a paragraph.
  const open: ScriptParagraph[] = []
  // Null outside a Text element, so the line breaks and indents between tags are dropped. A run
  // without styles has an empty object instead, which still lets its words in.
  let style: Omit<ScriptRun, 'text'> | null = null
  let isContent = false
  let isComplete = false
  let omitted = 0
  let isTitle = false
  for (const [, data, closing, name, rest = '', isEmpty, text] of source.matchAll(token)) {
    const words = data ?? (text === undefined ? undefined : decodeEntities(text))
    if (words !== undefined) {
      if (style && words) open.at(-1)?.line.push({ text: words, ...style })
      continue
    }
    if (name === 'TitlePage') isTitle = !closing && !isEmpty
    // The title page can hold a Content element of its own, which must neither add paragraphs nor
    // count as proof that the script was read to its end.
    if (name === 'Content' && !isTitle) {
      isContent = !closing
      isComplete ||= Boolean(closing)
    }
    if (!isContent) continue
    // What a scene held before it was omitted still stands in the file.
    if (name === 'OmittedScene') omitted += closing ? -1 : isEmpty ? 0 : 1
    else if (omitted) continue
    else if (name === 'Paragraph' && closing) open.pop()
    else if (name === 'Paragraph' && !isEmpty) {
      const { Type = '', Number: number } = readAttributes(rest)
      const paragraph = { kind: kinds[Type] ?? 'action', line: [], scene_number: number?.trim() || undefined }
      // Listed when it opens, so a paragraph that holds others comes before them.
      paragraphs.push(paragraph)
      open.push(paragraph)
    } else if (name === 'SceneProperties' && !closing) {
      const paragraph = open.at(-1)
      if (paragraph) paragraph.eighths = readLength(readAttributes(rest).Length)
    } else if (name === 'Text') style = closing || isEmpty ? null : readStyle(readAttributes(rest).Style)
  }
  if (!isComplete) throw new Error('SCRIPT_UNREADABLE')
  return collectScenes(paragraphs)
}

const readAttributes = (text: string): Record<string, string | undefined> =>
  Object.fromEntries(
    [...text.matchAll(attribute)].map(([, name, double, single]) => [
      name,
      decodeEntities(double ?? single ?? ''),
    ]),
  )

const readStyle = (style = ''): Omit<ScriptRun, 'text'> => ({
  ...(style.includes('Bold') && { bold: true }),
  ...(style.includes('Italic') && { italic: true }),
  ...(style.includes('Underline') && { underline: true }),
})

/** "2 3/8" or "3/8" pages. */
function readLength(length: string | undefined): number | undefined {
  // "2 3/8" gives 2 * 8 + 3 = 19 and "3/8" gives 3, while an empty text or another fraction such
  // as "3/4" gives undefined.
  const [, pages, eighths] = /^\s*(?:(\d+)(?!\s*\/))?\s*(?:(\d+)\s*\/\s*8)?\s*$/.exec(length ?? '') ?? []
  const total = Number(pages ?? 0) * 8 + Number(eighths ?? 0)
  return total > 0 ? total : undefined
}
