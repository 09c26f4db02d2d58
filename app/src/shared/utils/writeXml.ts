import { escapeXml } from '@common/escapeXml'

/** What stands inside an element: other elements, or a text. Empty ones are left out. */
export type XmlContent = string | readonly (XmlElement | null)[]

export interface XmlElement {
  name: string
  content: XmlContent
  attributes: Readonly<Record<string, string>>
}

const noAttributes: XmlElement['attributes'] = {}

/** Null where it would be empty, so a missing particular leaves out all that was made for it. */
export function element(
  name: string,
  content: XmlContent | null | undefined,
  attributes = noAttributes,
): XmlElement | null {
  const inner = typeof content === 'string' ? content.trim() : (content ?? []).filter((part) => part !== null)
  return inner.length ? { name, content: inner, attributes } : null
}

/** One element a line, two spaces deeper than the one around it. People who open the file read the notes first. */
export function writeXml(root: XmlElement, notes: readonly string[] = []): string {
  // The pieces of all lines: a text for each line would be made only to be copied.
  const pieces = ['<?xml version="1.0" encoding="UTF-8"?>\n']
  if (notes.length)
    pieces.push('<!--\n', ...notes.map((note) => `  ${escapeXml(note.replace(/-+/g, '-'))}\n`), '-->\n')
  const write = ({ name, content, attributes }: XmlElement, indent: string) => {
    pieces.push(indent, '<', name)
    for (const key in attributes) pieces.push(` ${key}="`, escapeXml(attributes[key] ?? ''), '"')
    if (typeof content === 'string') pieces.push('>', escapeXml(content))
    else {
      pieces.push('>\n')
      const deeper = `${indent}  `
      for (const child of content) if (child) write(child, deeper)
      pieces.push(indent)
    }
    pieces.push('</', name, '>\n')
  }
  write(root, '')
  return pieces.join('')
}
