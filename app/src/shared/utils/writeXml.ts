import { escapeXml } from '@common/escapeXml'

/** What stands inside an element: other elements, or a text. Empty ones are left out. */
export type XmlContent = string | readonly (XmlElement | null)[]

export interface XmlElement {
  name: string
  content: XmlContent
  attributes: Readonly<Record<string, string>>
}

/** Null where it would be empty, so a missing particular leaves out all that was made for it. */
export function element(
  name: string,
  content: XmlContent | null | undefined,
  attributes: Readonly<Record<string, string>> = {},
): XmlElement | null {
  const inner = typeof content === 'string' ? content.trim() : (content ?? []).filter((part) => part !== null)
  return inner.length ? { name, content: inner, attributes } : null
}

const opening = ({ name, attributes }: XmlElement) =>
  [name, ...Object.entries(attributes).map(([key, value]) => `${key}="${escapeXml(value)}"`)].join(' ')

/** One element a line, two spaces deeper than the one around it. People who open the file read the notes first. */
export function writeXml(root: XmlElement, notes: readonly string[] = []): string {
  const lines = ['<?xml version="1.0" encoding="UTF-8"?>']
  if (notes.length)
    lines.push('<!--', ...notes.map((note) => `  ${escapeXml(note.replace(/-+/g, '-'))}`), '-->')
  const write = (part: XmlElement, indent: string) => {
    const { name, content } = part
    if (typeof content === 'string') {
      lines.push(`${indent}<${opening(part)}>${escapeXml(content)}</${name}>`)
      return
    }
    lines.push(`${indent}<${opening(part)}>`)
    for (const child of content) if (child) write(child, `${indent}  `)
    lines.push(`${indent}</${name}>`)
  }
  write(root, '')
  return `${lines.join('\n')}\n`
}
