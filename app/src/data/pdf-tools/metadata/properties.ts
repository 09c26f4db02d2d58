/*
 * Reads, rewrites and clears what a PDF tells of itself in two places: the Info dictionary that
 * the trailer points to and the XML packet under the catalog's Metadata. Reading lets Info win and
 * asks the packet only for the gaps. Writing edits the packet as text, by regular expressions and
 * not by an XML parser. Removing goes on to other dictionaries and to JPEG pictures.
 */
import {
  decodePDFRawStream,
  PDFDict,
  type PDFDocument,
  PDFHexString,
  PDFName,
  PDFRawStream,
  PDFString,
} from '@cantoo/pdf-lib'
import { withoutExif } from '../images/reencodeImage'
import { visitObjects } from '../qpdf/visitObjects'

export const editableProperties = ['Title', 'Author', 'Subject', 'Keywords', 'Creator', 'Producer'] as const
export type PropertyName = (typeof editableProperties)[number]

const name = PDFName.of

/** What the file's second place for properties calls them. */
const xmpNames: Record<PropertyName, string> = {
  Title: 'dc:title',
  Author: 'dc:creator',
  Subject: 'dc:description',
  Keywords: 'pdf:Keywords',
  Creator: 'xmp:CreatorTool',
  Producer: 'pdf:Producer',
}

function infoOf({ context }: PDFDocument): PDFDict | undefined {
  const info = context.lookup(context.trailerInfo.Info)
  return info instanceof PDFDict ? info : undefined
}

function xmpOf({ context, catalog }: PDFDocument): string {
  const stream = context.lookup(catalog.get(name('Metadata')))
  if (!(stream instanceof PDFRawStream)) return ''
  try {
    return new TextDecoder().decode(decodePDFRawStream(stream).decode())
  } catch {
    return '' // Damaged: it tells nobody anything.
  }
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const escapeXml = (text: string) => text.replace(/[&<>"]/g, (sign) => entities[sign] ?? sign)
/**
 * Tags go before entities are decoded, so a decoded "<" can't be taken for the start of one. The
 * blank they leave keeps list items apart. Entities are replaced in one pass: "&amp;lt;" gives
 * "&lt;" and not "<".
 */
const plainXml = (xml: string) =>
  xml
    .replace(/<[^>]*>/g, ' ')
    .replace(/&(amp|lt|gt|quot);/g, (entity) =>
      String(Object.keys(entities).find((sign) => entities[sign] === entity)),
    )
    .replace(/\s+/g, ' ')
    .trim()
/**
 * The first group holds what stands inside; for an element that closes itself it is undefined.
 * matchAll throws without the g flag, and writeProperties needs it to remove every occurrence.
 */
const elementOf = (tag: string) => new RegExp(`<${tag}\\b[^>]*?(?:/>|>([\\s\\S]*?)</${tag}>)`, 'g')
const attributeOf = (tag: string) => new RegExp(`\\s${tag}=(?:"([^"]*)"|'([^']*)')`, 'g')

function readXmp(xmp: string, tag: string): string {
  // Only the first match counts. An element that closes itself falls through to the attribute, one
  // with empty content doesn't, as ?? passes over undefined but not over ''.
  const [element] = xmp.matchAll(elementOf(tag))
  const [attribute] = xmp.matchAll(attributeOf(tag))
  return plainXml(element?.[1] ?? attribute?.[1] ?? attribute?.[2] ?? '')
}

/** All that a file says about itself, by the names that the file gives it. */
export function readProperties(document: PDFDocument): Map<string, string> {
  const found = new Map<string, string>()
  for (const [key, value] of infoOf(document)?.entries() ?? []) {
    const text = document.context.lookup(value)
    if (text instanceof PDFString || text instanceof PDFHexString) {
      // Blank entries aren't taken, so the packet can still fill them in below.
      if (text.decodeText().trim()) found.set(key.decodeText(), text.decodeText())
    }
  }
  const xmp = xmpOf(document)
  for (const property of editableProperties) {
    const text = readXmp(xmp, xmpNames[property])
    if (text && !found.has(property)) found.set(property, text)
  }
  return found
}

/** Writes the same into both places; an empty text takes a property out. */
export function writeProperties(document: PDFDocument, values: Readonly<Record<PropertyName, string>>): void {
  const { context, catalog } = document
  let info = infoOf(document)
  if (!info) {
    info = context.obj({})
    context.trailerInfo.Info = context.register(info)
  }
  let xmp = xmpOf(document)
  let added = ''
  for (const property of editableProperties) {
    const text = values[property].trim()
    const tag = xmpNames[property]
    if (text) info.set(name(property), PDFHexString.fromText(text))
    else info.delete(name(property))
    // Element and attribute both go, even when the new text is empty: an old value left in either
    // form would be read again.
    xmp = xmp.replace(elementOf(tag), '').replace(attributeOf(tag), '')
    const escaped = escapeXml(text)
    if (!text) continue
    // XMP wants authors as an ordered list, titles and descriptions as alternatives by language,
    // and the pdf: and xmp: fields here as plain text.
    if (property === 'Author') added += `<${tag}><rdf:Seq><rdf:li>${escaped}</rdf:li></rdf:Seq></${tag}>`
    else if (tag.startsWith('dc:'))
      added += `<${tag}><rdf:Alt><rdf:li xml:lang="x-default">${escaped}</rdf:li></rdf:Alt></${tag}>`
    else added += `<${tag}>${escaped}</${tag}>`
  }
  if (!catalog.has(name('Metadata'))) return
  const spaces =
    'xmlns:dc="http://purl.org/dc/elements/1.1/" xmlns:pdf="http://ns.adobe.com/pdf/1.3/" xmlns:xmp="http://ns.adobe.com/xap/1.0/"'
  const description = `<rdf:Description rdf:about="" ${spaces}>${added}</rdf:Description>`
  const end = xmp.lastIndexOf('</rdf:RDF>')
  // Without the closing tag there is no place to insert, as with a damaged packet that came back
  // as ''. The packet then goes altogether, so that it can't contradict Info.
  if (end < 0) {
    catalog.delete(name('Metadata'))
    return
  }
  const bytes = new TextEncoder().encode(xmp.slice(0, end) + description + xmp.slice(end))
  const packet = context.stream(bytes, { Type: 'Metadata', Subtype: 'XML' })
  catalog.set(name('Metadata'), context.register(packet))
}

/** Removes all properties, also what single pages and pictures tell of themselves, such as where a photo was taken. */
export function removeProperties(document: PDFDocument): void {
  const { context } = document
  context.trailerInfo.Info = undefined
  // The id would lead back to the file that this one was made from.
  context.trailerInfo.ID = undefined
  visitObjects(context, (object) => {
    if (!(object instanceof PDFDict)) return
    for (const key of ['Metadata', 'PieceInfo', 'LastModified']) object.delete(name(key))
  })
  for (const [ref, stream] of context.enumerateIndirectObjects()) {
    if (!(stream instanceof PDFRawStream)) continue
    // pdf-lib keeps one object for each name, so === compares them. With this filter alone the raw
    // bytes are a JPEG file.
    if (context.lookup(stream.dict.get(name('Filter'))) !== name('DCTDecode')) continue
    const contents = withoutExif(stream.getContents())
    if (contents.length < stream.getContentsSize())
      context.assign(ref, PDFRawStream.of(stream.dict, contents))
  }
}
