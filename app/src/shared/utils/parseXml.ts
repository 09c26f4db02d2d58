import { SaxesParser } from 'saxes'

/** As much of an XML document as its readers need. Names come without their prefix. */
export interface XmlElement {
  name: string
  attributes: Readonly<Record<string, string>>
  children: XmlElement[]
  text: string
}

export interface XmlDocument {
  root: XmlElement | null
  /** Why the document ends before its end; what was read until then counts. */
  fault: string | null
}

const localName = (name: string) => name.slice(name.indexOf(':') + 1)

/**
 * Also answers the beginning of a document that was cut off. Entities that it declares are never expanded; a reference
 * that stands for nothing stays as it is written, which is its `fault` only where nobody calls it harmless.
 */
export function parseXml(text: string, isHarmless?: (fault: string) => boolean): XmlDocument {
  const parser = new SaxesParser()
  const open: XmlElement[] = []
  let root: XmlElement | null = null
  let fault: string | null = null
  parser.on('error', ({ message }) => {
    if (!isHarmless?.(message)) fault ??= message
  })
  parser.on('opentag', ({ name, attributes }) => {
    const element = { name: localName(name), attributes, children: [], text: '' }
    open.at(-1)?.children.push(element)
    root ??= element
    open.push(element)
  })
  parser.on('closetag', () => void open.pop())
  const addText = (part: string) => {
    const element = open.at(-1)
    if (element) element.text += part
  }
  parser.on('text', addText)
  parser.on('cdata', addText)
  parser.write(text).close()
  return { root, fault }
}

export const childOf = (element: XmlElement, name: string): XmlElement | undefined =>
  element.children.find((child) => child.name === name)

/** All elements of this name at any depth, in the order of the document. */
export function elementsNamed(name: string, { children }: XmlElement): XmlElement[] {
  return children.flatMap((child) => (child.name === name ? [child] : elementsNamed(name, child)))
}
