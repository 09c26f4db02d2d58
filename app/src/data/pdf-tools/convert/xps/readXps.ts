/*
 * Converts an XPS package into a PDF, page by page. The start part leads to the documents and
 * these to their pages, in the order in which they are named. Each page gets its own drawer and
 * resources, while fonts and pictures are cached for the whole file by their resolved part names.
 * Fonts are written after the last page, when the glyphs in use are known, and before the document
 * is saved.
 */
import { PDFDocument, type PDFRef } from '@cantoo/pdf-lib'
import { elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { embedPixels, readTiff } from '../../pictures/readTiff'
import type { Reader } from '../converter'
import { readPictureFacts } from '../flow/preparePictures'
import { LossCounter } from '../losses'
import { attributeOf, type OpenPackage, openPackage, resolvePart } from '../openPackage'
import { PageDrawer } from './PageDrawer'
import { XpsFont } from './XpsFont'

/** The parts that an element of `part` names by "Source". */
const sourcesIn = (file: OpenPackage, part: string, name: string): string[] => {
  // A part that cannot be read yields no sources, so a broken reference drops its pages without
  // ending the conversion.
  const root = file.xml(part)
  return root
    ? elementsNamed(name, root).map((element) => resolvePart(part, attributeOf(element, 'Source') ?? ''))
    : []
}

/** The resources of a page by their keys; it may keep them in a part of their own. */
function readResources(file: OpenPackage, part: string, root: XmlElement): Map<string, XmlElement> {
  const found = new Map<string, XmlElement>()
  for (const dictionary of elementsNamed('ResourceDictionary', root)) {
    const source = dictionary.attributes.Source
    const remote = source && file.xml(resolvePart(part, source))
    // A dictionary kept elsewhere replaces the children of the one naming it. When a key occurs
    // twice, the later element wins.
    for (const child of (remote || dictionary).children) found.set(child.attributes['x:Key'] ?? '', child)
  }
  return found
}

/** XPS and OpenXPS: its pages are drawn as they are, with its own fonts. */
export const readXps: Reader<Record<never, never>> = async (bytes, _, progress) => {
  const file = openPackage(bytes)
  const counter = new LossCounter()
  const document = await PDFDocument.create()
  const fonts = new Map<string, XpsFont>()
  // Null is remembered as well, so a picture that failed is neither loaded nor counted again.
  const pictures = new Map<string, PDFRef | null>()
  const loadPicture = async (part: string): Promise<PDFRef | null> => {
    const data = file.bytes(part)
    // The type comes from the bytes, not from the part's name.
    const type = data && readPictureFacts(data)?.type
    try {
      if (data && type === 'image/jpeg') return (await document.embedJpg(data)).ref
      if (data && type === 'image/png') return (await document.embedPng(data)).ref
      if (data && type === 'image/tiff') return embedPixels(document.context, await readTiff(data))
    } catch {
      // Counted like one of a kind that nothing here draws.
    }
    counter.add('picture')
    return null
  }

  const start = file.related('', 'fixedrepresentation') ?? ''
  const parts = sourcesIn(file, start, 'DocumentReference').flatMap((part) =>
    sourcesIn(file, part, 'PageContent'),
  )
  for (const [index, part] of parts.entries()) {
    const root = file.xml(part)
    if (!root) continue
    // XPS measures in 96ths of an inch and PDF in 72nds: 400 by 200 becomes 300 by 150. A side
    // that is missing or zero counts as 1000.
    const size = ['Width', 'Height'].map((side) => (Number(root.attributes[side]) || 1000) * 0.75)
    const drawer = new PageDrawer(document.addPage(size as [number, number]), {
      document,
      resources: readResources(file, part, root),
      font: (address) => {
        // What follows the # is no part of the name and would make the lookup fail.
        const name = resolvePart(part, address.split('#')[0] ?? '')
        const data = file.bytes(name)
        const font = fonts.get(name) ?? (data ? new XpsFont(document.context, data, name) : null)
        if (font) fonts.set(name, font)
        return font
      },
      picture: async (address) => {
        const name = resolvePart(part, address)
        // Asks has first, because get alone cannot tell a remembered null from a picture not yet
        // tried.
        const picture = pictures.has(name) ? (pictures.get(name) ?? null) : await loadPicture(name)
        pictures.set(name, picture)
        return picture
      },
    })
    // Elements are awaited one after another, since later ones paint over earlier ones.
    for (const element of root.children) await drawer.draw(element)
    drawer.finish()
    progress(index / parts.length)
  }
  // Checked before saving, because pdf-lib adds an empty page to a document that has none.
  if (!document.getPageCount()) throw new Error('It has no pages')
  for (const font of fonts.values()) font.write(document.context)
  return { pdf: await document.save(), pages: document.getPageCount(), losses: counter.losses }
}
