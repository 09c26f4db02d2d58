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
  let text = '<?xml version="1.0" encoding="UTF-8"?>\n'
  if (notes.length)
    text += `<!--\n${notes.map((note) => `  ${escapeXml(note.replace(/-+/g, '-'))}\n`).join('')}-->\n`
  const write = ({ name, content, attributes }: XmlElement, indent: string) => {
    text += `${indent}<${name}`
    for (const key in attributes) text += ` ${key}="${escapeXml(attributes[key] ?? '')}"`
    if (typeof content === 'string') text += `>${escapeXml(content)}</${name}>\n`
    else {
      text += '>\n'
      for (const child of content) {
        if (child) write(child, `${indent}  `)
      }
      text += `${indent}</${name}>\n`
    }
  }
  write(root, '')
  return text
}
