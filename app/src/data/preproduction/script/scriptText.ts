/** A piece of a script's line in one style. */
export interface ScriptRun {
  text: string
  bold?: true
  italic?: true
  underline?: true
  /** The colour of a highlight, as "#rrggbb". */
  mark?: string
}

export type ScriptTextLine = ScriptRun[]

type Style = Omit<ScriptRun, 'text'>

const noStyle: Style = {}
const styles: Record<string, Style> = {
  b: { bold: true },
  strong: { bold: true },
  i: { italic: true },
  em: { italic: true },
  u: { underline: true },
}
const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }
const token = /<(\/?)([a-z][a-z0-9]*)\b([^>]*)>|&(#x?[0-9a-f]+|[a-z]+);|[^<&]+|[<&]/gi
const color = /background(?:-color)?\s*:\s*(#[0-9a-f]{6}|#[0-9a-f]{3}|rgb\(\s*\d+\s*,\s*\d+\s*,\s*\d+\s*\))/i

function decode(name: string): string {
  if (!name.startsWith('#')) return entities[name.toLowerCase()] ?? `&${name};`
  const code = /^#x/i.test(name) ? Number.parseInt(name.slice(2), 16) : Number(name.slice(1))
  return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
}

function readColor(attributes = ''): string {
  const value = color.exec(attributes)?.[1]?.toLowerCase()
  if (!value) return '#ffff00'
  if (value.startsWith('rgb'))
    return `#${(value.match(/\d+/g) ?? []).map((part) => Math.min(255, Number(part)).toString(16).padStart(2, '0')).join('')}`
  return value.length === 4 ? value.replace(/[0-9a-f]/g, '$&$&') : value
}

/** Line ends of a text without blocks count; between blocks they are only the layout of the markup. */
const joinLayout = (markup: string) =>
  /<(div|p|br)\b/i.test(markup) ? markup.replace(/\s*[\r\n]+\s*/g, ' ') : markup.replace(/\r\n?|\n/g, '<br>')

/**
 * The stored text of a scene as lines of plain runs, to be drawn as elements. Only the few tags of a script mean
 * anything; what else stands in angle brackets is dropped, so nothing from a file ever reaches the page as markup.
 */
export function readScriptText(markup: unknown): ScriptTextLine[] {
  if (typeof markup !== 'string' || !markup) return []
  const lines: ScriptTextLine[] = []
  const open: { tag: string; style: Style }[] = []
  let line: ScriptTextLine | null = null
  const write = (text: string) => {
    if (!line && !text.trim()) return
    line ??= []
    const style: Style = open.length ? Object.assign({}, ...open.map((entry) => entry.style)) : noStyle
    const last = line.at(-1)
    if (last && sameStyle(last, style)) last.text += text
    else line.push({ text, ...style })
  }
  for (const [piece, closing, name, attributes, entity] of joinLayout(markup).matchAll(token)) {
    const tag = name?.toLowerCase()
    if (entity) write(decode(entity))
    else if (!tag) write(piece)
    else if (tag === 'br') {
      lines.push(line ?? [])
      line = null
    } else if (tag === 'div' || tag === 'p') {
      if (line && (closing || line.length)) lines.push(line)
      line = closing ? null : []
    } else if (closing) {
      const index = open.findLastIndex((entry) => entry.tag === tag)
      if (index >= 0) open.splice(index, 1)
    } else if (tag === 'mark') open.push({ tag, style: { mark: readColor(attributes) } })
    else if (styles[tag]) open.push({ tag, style: styles[tag] })
  }
  if (line) lines.push(line)
  return lines
}

const sameStyle = (first: Style, second: Style) =>
  first.bold === second.bold &&
  first.italic === second.italic &&
  first.underline === second.underline &&
  first.mark === second.mark

export const decodeEntities = (text: string): string =>
  text.replace(/&(#x?[0-9a-f]+|[a-z]+);/gi, (_, name: string) => decode(name))

const escapeText = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')

function writeRun({ text, bold, italic, underline, mark }: ScriptRun): string {
  let markup = escapeText(text)
  if (underline) markup = `<u>${markup}</u>`
  if (italic) markup = `<i>${markup}</i>`
  if (bold) markup = `<b>${markup}</b>`
  return mark ? `<mark style="background-color: ${mark}">${markup}</mark>` : markup
}

/** The text of a scene as it is stored: one block for each line. */
export const writeScriptText = (lines: readonly ScriptTextLine[]): string =>
  lines.map((line) => `<div>${line.map(writeRun).join('') || '<br>'}</div>`).join('')

export const plainLine = (line: ScriptTextLine): string => line.map(({ text }) => text).join('')

/** The words of a scene's text, line by line. */
export const plainScriptLines = (markup: unknown): string[] => readScriptText(markup).map(plainLine)
