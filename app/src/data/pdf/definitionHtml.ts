/*
 * Renders a pdfmake document definition as one self-contained HTML page. The content tree is
 * walked recursively and each kind of node becomes its HTML counterpart. Images are first written
 * with their names as the source, and only afterwards are the names replaced by the data from the
 * definition, so that step has to come last. Text and styles are escaped on the way.
 */
import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import { escapeHtml } from '@/shared/utils/escapeHtml'
import { isRecord } from '@/shared/utils/plain'

type Node = Record<string, unknown>

const style = `
@page { size: A4; margin: 14mm }
body { font: 9pt/1.35 Ubuntu, system-ui, sans-serif; margin: 0; print-color-adjust: exact }
table { width: 100%; border-collapse: collapse; margin: 6pt 0 } tr { break-inside: avoid }
td { padding: 1.5pt 6pt 1.5pt 0; vertical-align: top; border-bottom: .5pt solid #dbe1ea; overflow-wrap: anywhere }
.columns { display: flex; gap: 12pt } .columns > * { flex: 1 } img { max-width: 100% }`

/** Any document as a plain page: its words, tables and pictures in their order, without its drawings. */
export const definitionHtml = (
  { info, content, images = {} }: TDocumentDefinitions,
  locale: string,
): string =>
  `<!doctype html><html lang="${escapeHtml(locale)}"><head><meta charset="utf-8"><title>${escapeHtml(
    info?.title,
  )}</title><style>${style}</style></head><body>${withImages(htmlOf(content), images)}</body></html>`

/** Puts the pictures in where the content names them. */
const withImages = (html: string, images: NonNullable<TDocumentDefinitions['images']>): string =>
  html.replace(/(?<=<img src=")[^"]+/g, (name) =>
    Object.hasOwn(images, name) ? escapeHtml(images[name]) : name,
  )

/**
 * The first matching key decides, so a node with text is rendered as text whatever else it holds.
 * Lists are joined without a wrapper.
 */
function htmlOf(content: unknown): string {
  if (Array.isArray(content)) return content.map(htmlOf).join('')
  // Bare values become a block of their own. Zero is printed, while empty strings, null and
  // undefined leave nothing.
  if (!isRecord(content)) return content || content === 0 ? `<div>${escapeHtml(content)}</div>` : ''
  const node: Node = content
  if ('text' in node) return `<div style="${cssOf(node)}">${inlineHtml(node.text)}</div>`
  if (node.columns)
    return `<div class="columns">${each(node.columns, (part) => `<div>${htmlOf(part)}</div>`)}</div>`
  if (node.ul) return `<ul>${each(node.ul, (part) => `<li>${htmlOf(part)}</li>`)}</ul>`
  if (node.ol) return `<ol>${each(node.ol, (part) => `<li>${htmlOf(part)}</li>`)}</ol>`
  if (isRecord(node.table)) return tableHtml(node.table)
  if (typeof node.image === 'string') return `<img src="${escapeHtml(node.image)}" alt="">`
  // As a picture it runs no scripts, whatever it holds.
  if (typeof node.svg === 'string')
    return `<img src="data:image/svg+xml,${encodeURIComponent(node.svg)}" alt="">`
  // Stacks and sections are unwrapped. A node of no known kind, such as a canvas, ends up here as
  // an empty string.
  return htmlOf(node.stack ?? node.section ?? '')
}

/**
 * Anything that is not an array gives an empty string, so a malformed list costs its own content
 * but not the page.
 */
const each = (list: unknown, html: (part: unknown) => string) =>
  Array.isArray(list) ? list.map(html).join('') : ''

/**
 * Runs within a text nest as spans, not blocks, so they stay on one line and inner styles override
 * outer ones.
 */
const inlineHtml = (text: unknown): string => {
  if (Array.isArray(text)) return text.map(inlineHtml).join('')
  if (isRecord(text)) return `<span style="${cssOf(text)}">${inlineHtml(text.text)}</span>`
  return escapeHtml(text)
}

const tableHtml = ({ body }: Node): string =>
  `<table>${each(body, (row) => `<tr>${each(row, cellHtml)}</tr>`)}</table>`

/**
 * A title cell with colSpan 5 is followed by four empty objects. Those are skipped, because the
 * HTML cell already covers their columns and extra ones would widen the row.
 */
function cellHtml(cell: unknown): string {
  // The generator wants an empty cell for each that a wider one covers.
  if (isRecord(cell) && !Object.keys(cell).length) return ''
  const { colSpan = 1, rowSpan = 1, alignment } = isRecord(cell) ? cell : {}
  return `<td colspan="${Number(colSpan)}" rowspan="${Number(rowSpan)}" style="${cssOf({ alignment })}">${htmlOf(cell)}</td>`
}

/**
 * Unset styles leave falsy entries that are filtered out: bold with size 8 gives
 * "font-weight:bold;font-size:8pt". The result goes into a quoted attribute, hence the escaping.
 */
function cssOf({ bold, italics, fontSize, color, alignment }: Node): string {
  const rules = [
    bold && 'font-weight:bold',
    italics && 'font-style:italic',
    typeof fontSize === 'number' && `font-size:${fontSize}pt`,
    typeof color === 'string' && `color:${color}`,
    typeof alignment === 'string' && `text-align:${alignment}`,
  ]
  return escapeHtml(rules.filter(Boolean).join(';'))
}
