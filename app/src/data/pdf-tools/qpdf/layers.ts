import { PDFArray, PDFDict, type PDFDocument, PDFName, PDFRef } from '@cantoo/pdf-lib'
import { openPdf, savePdf } from './structure'

const name = PDFName.of

interface Layer {
  ref: PDFRef
  /** Whether readers leave it out at first. */
  isOff: boolean
}

export function listLayers({ catalog, context }: PDFDocument): Layer[] {
  const entryOf = (holder: PDFDict | undefined, key: string) => context.lookup(holder?.get(name(key)))
  const refsOf = (holder: PDFDict, key: string) => {
    const list = entryOf(holder, key)
    return list instanceof PDFArray ? list.asArray().filter((part) => part instanceof PDFRef) : []
  }
  const layers = entryOf(catalog, 'OCProperties')
  if (!(layers instanceof PDFDict)) return []
  const found = entryOf(layers, 'D')
  const state = found instanceof PDFDict ? found : context.obj({})
  const isBaseOff = entryOf(state, 'BaseState') === name('OFF')
  const on = new Set(refsOf(state, 'ON').map(String))
  const off = new Set(refsOf(state, 'OFF').map(String))
  const all = new Map([...refsOf(layers, 'OCGs'), ...refsOf(state, 'OFF')].map((ref) => [String(ref), ref]))
  return [...all].map(([key, ref]) => ({ ref, isOff: off.has(key) || (isBaseOff && !on.has(key)) }))
}

/** Stands on a layer while its pages move to another file. */
const mark = name('KelvoraLayer')

/**
 * Writes onto each layer whether it shows: the list that says so belongs to the document, and stays behind when pages
 * leave it. Answers what it changed.
 */
export function markLayers(document: PDFDocument): PDFRef[] {
  return listLayers(document).flatMap(({ ref, isOff }) => {
    const layer = document.context.lookup(ref)
    if (!(layer instanceof PDFDict)) return []
    layer.set(mark, name(isOff ? 'OFF' : 'ON'))
    return [ref]
  })
}

/** Gives a file of moved pages a list of their marked layers. Without one all of them would show. */
export async function listMarkedLayers(bytes: Uint8Array): Promise<Uint8Array> {
  const document = await openPdf(bytes)
  const { catalog, context } = document
  const all: PDFRef[] = []
  const off: PDFRef[] = []
  for (const [ref, layer] of context.enumerateIndirectObjects()) {
    const state = layer instanceof PDFDict && layer.get(mark)
    if (!state) continue
    layer.delete(mark)
    all.push(ref)
    if (state === name('OFF')) off.push(ref)
  }
  if (!all.length) return bytes
  catalog.set(name('OCProperties'), context.obj({ OCGs: all, D: { Order: all, OFF: off } }))
  return savePdf(document)
}
