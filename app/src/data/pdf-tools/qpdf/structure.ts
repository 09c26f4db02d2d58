import {
  PDFArray,
  type PDFContext,
  PDFDict,
  PDFDocument,
  PDFHexString,
  PDFName,
  PDFNumber,
  type PDFObject,
  PDFRef,
  PDFString,
} from '@cantoo/pdf-lib'
import { PdfToolFailure } from '../toolOutput'
import { writtenAs } from './openLazily'

/** A page, counted from 0, and how it is shown: "/XYZ", 72, 700, null. */
export interface Target {
  page: number
  view: readonly (string | number | null)[]
}

export interface OutlineEntry {
  title: string
  target?: Target
  isOpen?: boolean
  kids: readonly OutlineEntry[]
}

/** What a file says about its pages beside them, which the engine for pages doesn't carry along. */
export interface Structure {
  outline: readonly OutlineEntry[]
  /** Targets of links that go by a name. A manual has thousands that no link asks for: each is looked up when one does. */
  names: Pick<ReadonlyMap<string, Target>, 'size' | 'get'>
  hasAttachments: boolean
  hasLayers: boolean
}

const knownNames = new Map<string, PDFName>()
/** Of a manual's thousands of links each is asked for the same few entries; the library reads a name anew each time. */
function name(text: string): PDFName {
  const known = knownNames.get(text) ?? PDFName.of(text)
  knownNames.set(text, known)
  return known
}
/** A damaged or hostile file may run in circles. */
const mostEntries = 20_000

export async function openPdf(bytes: Uint8Array): Promise<PDFDocument> {
  try {
    // The worker needs no pauses while it reads: nobody waits there.
    const parseSpeed = Number.POSITIVE_INFINITY
    const options = { updateMetadata: false, throwOnInvalidObject: false, password: '', parseSpeed }
    const document = await PDFDocument.load(bytes, options)
    const pageCount = document.getPageCount() // Damaged files fail here, not in the middle of the work.
    const pages = document.catalog.Pages()
    const claimed = pages.get(name('Count'))
    // No file holds more pages than bytes. The engine for pages would believe it, or give up.
    if (claimed instanceof PDFNumber && claimed.asNumber() > bytes.length)
      pages.set(name('Count'), PDFNumber.of(pageCount))
    return document
  } catch (error) {
    if (error instanceof RangeError) throw error // Too little memory is no fault of the file.
    throw new PdfToolFailure('PDF_MALFORMED', error instanceof Error ? error.message : String(error))
  }
}
export const savePdf = (document: PDFDocument) =>
  document.save({
    useObjectStreams: false,
    updateFieldAppearances: false,
    addDefaultPage: false,
    objectsPerTick: Number.POSITIVE_INFINITY,
  })

const textOf = (object: PDFObject | undefined) =>
  object instanceof PDFString || object instanceof PDFHexString || object instanceof PDFName
    ? object.decodeText()
    : undefined

const dictOf = (context: PDFContext, object: PDFObject | undefined) => {
  const found = object instanceof PDFRef ? context.lookup(object) : object
  return found instanceof PDFDict ? found : undefined
}
const arrayOf = (context: PDFContext, object: PDFObject | undefined) => {
  const found = object instanceof PDFRef ? context.lookup(object) : object
  return found instanceof PDFArray ? found : undefined
}

/** What a tree of names holds. */
export function collectNames(context: PDFContext, root: PDFDict | undefined): Map<string, PDFObject> {
  const found = new Map<string, PDFObject>()
  const seen = new Set<PDFDict>()
  const visit = (node: PDFDict | undefined) => {
    if (!node || seen.has(node) || seen.size > mostEntries) return
    seen.add(node)
    const pairs = arrayOf(context, node.get(name('Names')))?.asArray() ?? []
    for (let index = 0; index + 1 < pairs.length; index += 2) {
      const key = textOf(pairs[index])
      if (key !== undefined) found.set(key, pairs[index + 1] as PDFObject)
    }
    for (const kid of arrayOf(context, node.get(name('Kids')))?.asArray() ?? []) visit(dictOf(context, kid))
  }
  visit(root)
  return found
}

export function structureOf(document: PDFDocument): Structure {
  const { context, catalog } = document
  const pages = new Map(document.getPages().map((page, index) => [page.ref.toString(), index]))

  const toTarget = (object: PDFObject | undefined): Target | undefined => {
    const found = object instanceof PDFRef ? context.lookup(object) : object
    // A named target may be wrapped in a dictionary.
    if (found instanceof PDFDict) return toTarget(found.get(name('D')))
    if (!(found instanceof PDFArray)) return undefined
    const [place, ...view] = found.asArray()
    const page = place instanceof PDFNumber ? place.asNumber() : pages.get(String(place))
    if (page === undefined) return undefined
    return {
      page,
      view: view.map((part) => {
        if (part instanceof PDFName) return part.decodeText()
        if (part instanceof PDFNumber) return part.asNumber()
        return null
      }),
    }
  }

  const named = new Map<string, PDFObject>()
  for (const [key, value] of dictOf(context, catalog.get(name('Dests')))?.entries() ?? [])
    named.set(key.decodeText(), value)
  const trees = dictOf(context, catalog.get(name('Names')))
  const tree = dictOf(context, trees?.get(name('Dests')))
  for (const [key, value] of collectNames(context, tree)) named.set(key, value)
  const names = { size: named.size, get: (key: string) => toTarget(named.get(key)) }

  const seen = new Set<PDFDict>()
  const listKids = (parent: PDFDict | undefined): OutlineEntry[] => {
    const entries: OutlineEntry[] = []
    let item = dictOf(context, parent?.get(name('First')))
    while (item && !seen.has(item) && seen.size < mostEntries) {
      seen.add(item)
      const place = item.get(name('Dest')) ?? dictOf(context, item.get(name('A')))?.get(name('D'))
      const key = textOf(place)
      const title = item.get(name('Title'))
      const count = item.get(name('Count'))
      entries.push({
        title: textOf(title instanceof PDFRef ? context.lookup(title) : title) ?? '',
        target: key === undefined ? toTarget(place) : names.get(key),
        isOpen: count instanceof PDFNumber && count.asNumber() > 0,
        kids: listKids(item),
      })
      item = dictOf(context, item.get(name('Next')))
    }
    return entries
  }
  return {
    outline: listKids(dictOf(context, catalog.get(name('Outlines')))),
    names,
    hasAttachments: Boolean(trees?.has(name('EmbeddedFiles'))),
    hasLayers: catalog.has(name('OCProperties')),
  }
}

/** Entries whose page is gone go too, unless something below them is left. */
export function moveOutline(
  entries: readonly OutlineEntry[],
  move: (target: Target) => Target | undefined,
): OutlineEntry[] {
  return entries.flatMap((entry) => {
    const kids = moveOutline(entry.kids, move)
    const target = entry.target && move(entry.target)
    if (target) return [{ ...entry, target, kids }]
    return kids
  })
}

/** The entries of each part of a file, as `moveOutline` would find them part by part. */
export function divideOutline(
  entries: readonly OutlineEntry[],
  partOf: (page: number) => number,
): Map<number, OutlineEntry[]> {
  const parts = new Map<number, OutlineEntry[]>()
  for (const entry of entries) {
    const below = divideOutline(entry.kids, partOf)
    const own = entry.target && partOf(entry.target.page)
    if (own !== undefined) below.set(own, [{ ...entry, kids: below.get(own) ?? [] }])
    for (const [part, found] of below) {
      const known = parts.get(part)
      if (known) known.push(...found)
      else parts.set(part, found)
    }
  }
  return parts
}

const destinationOf = (document: PDFDocument, pages: readonly PDFRef[], { page, view }: Target) =>
  document.context.obj([pages[page], ...view])

/** `pages` for whoever knows them: to find them, each is read. */
export function writeOutline(
  document: PDFDocument,
  entries: readonly OutlineEntry[],
  pages: readonly PDFRef[] = document.getPages().map(({ ref }) => ref),
): void {
  const { context, catalog } = document
  catalog.delete(name('Outlines'))
  if (!entries.length) return
  /** Answers how many entries are to be seen below the parent. */
  const addKids = (parent: PDFRef, dict: PDFDict, kids: readonly OutlineEntry[]): number => {
    const refs = kids.map(() => context.nextRef())
    let shown = kids.length
    for (const [index, { title, target, isOpen, kids: below }] of kids.entries()) {
      const ref = refs[index] as PDFRef
      const item = context.obj({ Parent: parent })
      item.set(name('Title'), PDFHexString.fromText(title))
      if (target) item.set(name('Dest'), destinationOf(document, pages, target))
      const previous = refs[index - 1]
      const next = refs[index + 1]
      if (previous) item.set(name('Prev'), previous)
      if (next) item.set(name('Next'), next)
      if (below.length) {
        const count = addKids(ref, item, below)
        item.set(name('Count'), context.obj(isOpen ? count : -count))
        if (isOpen) shown += count
      }
      context.assign(ref, item)
    }
    const [first] = refs
    const last = refs.at(-1)
    if (first && last) {
      dict.set(name('First'), first)
      dict.set(name('Last'), last)
    }
    return shown
  }
  const root = context.obj({ Type: 'Outlines' })
  const ref = context.register(root)
  root.set(name('Count'), context.obj(addKids(ref, root, entries)))
  catalog.set(name('Outlines'), ref)
}

/**
 * What a link to a page can't do without: its target, or an action that says so itself or stands elsewhere. Letters of a
 * name may be written as numbers.
 */
const mayNameTarget = /\/Dest|\/GoTo|\/A\s+[^<\s]|\/[^\s/]*#/

/**
 * Links that go by a name get their target itself; those to pages that aren't there lead nowhere, so they go. `find`
 * tells the target of a name for a link on this page. Answers what it has changed.
 */
export function settleNamedLinks(
  document: PDFDocument,
  find: (key: string, page: number) => Target | undefined,
): PDFRef[] {
  const { context } = document
  const pages = document.getPages()
  const refs = pages.map(({ ref }) => ref)
  const changed = new Set<PDFRef>()
  for (const [page, { node, ref: pageRef }] of pages.entries()) {
    const list = node.get(name('Annots'))
    const annotations = arrayOf(context, list)
    for (let index = (annotations?.size() ?? 0) - 1; annotations && index >= 0; index--) {
      const place = annotations.get(index)
      // A manual has thousands of links to the web.
      const text = place instanceof PDFRef ? writtenAs(document, place) : undefined
      if (text && !mayNameTarget.test(text)) continue
      const link = dictOf(context, place)
      if (link?.get(name('Subtype')) !== name('Link')) continue
      const action = dictOf(context, link.get(name('A')))
      const holder = action?.get(name('S')) === name('GoTo') ? action : link
      const entry = name(holder === link ? 'Dest' : 'D')
      const value = holder.get(entry)
      const key = textOf(value instanceof PDFRef ? context.lookup(value) : value)
      if (key === undefined) continue
      const target = find(key, page)
      // Whatever stands within another object is written with it.
      const holders = target
        ? [holder === action && link.get(name('A')), place, list, pageRef]
        : [list, pageRef]
      const written = holders.find((part) => part instanceof PDFRef)
      if (written) changed.add(written)
      if (target) holder.set(entry, destinationOf(document, refs, target))
      else annotations.remove(index)
    }
  }
  return [...changed]
}
