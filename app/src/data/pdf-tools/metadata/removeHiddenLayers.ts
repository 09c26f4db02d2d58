/*
 * Cuts out of a document what its switched-off layers draw, then frees the rest from layers.
 * removeHiddenLayers collects the references of those layers, deletes the layer settings and goes
 * through the pages, then through the indirect streams. dropLayers does the cutting: it reads
 * content operator by operator and leaves out drawing inside hidden marked parts, but keeps
 * changes of state, since later visible content builds on them.
 */
import {
  decodePDFRawStream,
  PDFArray,
  PDFDict,
  type PDFDocument,
  PDFName,
  type PDFObject,
  PDFRawStream,
  PDFStream,
} from '@cantoo/pdf-lib'
import { listLayers } from '../qpdf/layers'

const name = PDFName.of

/**
 * A string in parentheses, which may nest to three levels in all; a parenthesis after a backslash
 * doesn't count.
 */
const string = String.raw`\((?:\\[\s\S]|[^\\()]|\((?:\\[\s\S]|[^\\()]|\((?:\\[\s\S]|[^\\()])*\))*\))*\)`
/**
 * Comments, strings and inline pictures are matched whole, so that an "EMC" or "f" inside them
 * isn't taken for an operator.
 */
const tokens = new RegExp(
  String.raw`%[^\r\n]*|${string}|<<|>>|<[\da-fA-F\s]*>|\bBI\s[\s\S]*?\sEI\b|/[^\s/<>()[\]{}%]*|[^\s/<>()[\]{}%]+`,
  'g',
)
const pathParts = new Set(['m', 'l', 'c', 'v', 'y', 'h', 're'])
const pathEnds = new Set(['S', 's', 'f', 'F', 'f*', 'B', 'B*', 'b', 'b*', 'n'])
const marks = new Set(['Tj', 'TJ', "'", '"', 'Do', 'sh', 'MP', 'DP'])

/** The content without what `isHidden` layers draw; whatever they set for those behind them stays. */
export function dropLayers(content: string, isHidden: (layer: string) => boolean): string {
  let kept = ''
  let start = 0
  let path = ''
  let isClip = false
  /** Whether each marked part that is open is hidden. */
  const open: boolean[] = []
  for (const { 0: token, index } of content.matchAll(tokens)) {
    const isInline = token.startsWith('BI')
    // Operands don't end a piece: they wait for the operator behind them, so "0 0 9 9 re" is one
    // piece. true, false and null look like operators but are operands.
    if (!isInline && !/^(?!true$|false$|null$)[A-Za-z'"][\w*'"]*$/.test(token)) continue
    const end = index + token.length
    const piece = content.slice(start, end)
    start = end
    // Asked before the stack changes. The EMC that closes a hidden part thus still counts as
    // hidden and goes together with its BDC.
    const wasHidden = open.includes(true)
    if (token === 'BDC' || token === 'BMC') {
      const layer = /\/OC\s*\/([^\s/<>()[\]{}%]+)\s*BDC$/.exec(piece)?.[1]
      open.push(layer !== undefined && isHidden(layer))
    }
    if (token === 'EMC') open.pop()
    const isMark = token === 'BDC' || token === 'BMC' || token === 'EMC'
    if (!wasHidden && !open.includes(true)) kept += piece
    else if (token === "'" || token === '"')
      kept += ' T*' // These two operators begin a new line before they write: what follows still has to stand there.
    else if (isMark || isInline || marks.has(token)) continue
    else if (pathParts.has(token)) path += piece
    else if (token === 'W' || token === 'W*') {
      // A clip can outlast the hidden part, so its path is kept but not painted: "0 0 9 9 re W f"
      // ends up as "0 0 9 9 re W n".
      path += piece
      isClip = true
    } else if (pathEnds.has(token)) {
      if (isClip) kept += `${path} n`
      path = ''
      isClip = false
    } else kept += piece
  }
  return kept
}

const bytesOf = (text: string) => Uint8Array.from(text, (sign) => sign.charCodeAt(0))
const textOf = (stream: PDFRawStream) => new TextDecoder('latin1').decode(decodePDFRawStream(stream).decode())

/** Takes out what readers don't show at first; all else no longer belongs to a layer. */
export function removeHiddenLayers(document: PDFDocument): void {
  const { context, catalog } = document
  const dictOf = (object: PDFObject | undefined): PDFDict | undefined => {
    const found = object && context.lookup(object)
    if (found instanceof PDFDict) return found
    if (found instanceof PDFStream) return found.dict
    return undefined
  }
  const listOf = (object: PDFObject | undefined): PDFObject[] => {
    const found = object && context.lookup(object)
    if (found instanceof PDFArray) return found.asArray()
    if (object) return [object]
    return []
  }
  const hidden = new Set(
    listLayers(document)
      .filter(({ isOff }) => isOff)
      .map(({ ref }) => String(ref)),
  )
  catalog.delete(name('OCProperties'))
  if (!hidden.size) return

  const isHidden = (object: PDFObject | undefined): boolean => {
    if (!object) return false
    if (hidden.has(String(object))) return true
    // A group of layers is seen while one of them is, unless it says otherwise.
    const members = listOf(dictOf(object)?.get(name('OCGs'))).map((member) => hidden.has(String(member)))
    if (!members.length) return false
    // Of two layers with one off, AnyOn and AnyOff show the content, AllOn and AllOff hide it.
    const policy = String(dictOf(object)?.get(name('P')) ?? '/AnyOn')
    if (policy === '/AllOn') return members.includes(true)
    if (policy === '/AnyOff') return !members.includes(true)
    if (policy === '/AllOff') return members.includes(false)
    return !members.includes(false)
  }
  const clean = (content: string, resources: PDFDict | undefined) => {
    const properties = dictOf(resources?.get(name('Properties')))
    if (!properties?.values().some(isHidden)) return content
    return dropLayers(content, (layer) => isHidden(properties.get(name(layer))))
  }
  for (const { node } of document.getPages()) {
    const streams = listOf(node.get(name('Contents'))).map((part) => context.lookup(part))
    // A marked part may begin in one stream and end in the next, so they are read as one. The line
    // break keeps the last token of one from running into the next.
    const content = streams.map((part) => (part instanceof PDFRawStream ? textOf(part) : '')).join('\n')
    const cleaned = clean(content, node.Resources())
    if (cleaned !== content)
      node.set(name('Contents'), context.register(context.flateStream(bytesOf(cleaned))))
  }
  for (const [ref, stream] of context.enumerateIndirectObjects()) {
    if (!(stream instanceof PDFRawStream)) continue
    const { dict } = stream
    // An empty form takes the place under the same reference, so that a Do that still names it
    // finds something.
    if (isHidden(dict.get(name('OC'))))
      context.assign(ref, context.stream('', { Type: 'XObject', Subtype: 'Form', BBox: [0, 0, 0, 0] }))
    else if (dict.get(name('Subtype')) === name('Form')) {
      const content = textOf(stream)
      const cleaned = clean(content, dictOf(dict.get(name('Resources'))))
      if (cleaned === content) continue
      const next = context.flateStream(bytesOf(cleaned))
      for (const [key, value] of dict.entries()) {
        // The new stream has a length and a filter of its own; with the old ones a reader would
        // decode it wrongly.
        if (!['/Length', '/Filter', '/DecodeParms'].includes(String(key))) next.dict.set(key, value)
      }
      context.assign(ref, next)
    }
  }
  // Names of removed layers tell of them, too.
  for (const [ref, layer] of context.enumerateIndirectObjects()) {
    if (hidden.has(String(ref)) && layer instanceof PDFDict) layer.delete(name('Name'))
  }
}
