import { PDFDict, PDFName, type PDFObject, PDFRawStream } from '@cantoo/pdf-lib'

const name = PDFName.of

/**
 * Writes the layer of a note into its drawings: the engines forget it, and would show notes of layers that are off.
 * Answers whether there was anything to write.
 */
export function nameLayer(note: PDFDict): boolean {
  const { context } = note
  const layer = note.get(name('OC'))
  const drawings = context.lookup(note.get(name('AP')))
  if (!layer || !(drawings instanceof PDFDict)) return false
  let hasChanged = false
  const visit = (holder: PDFDict, key: PDFName, drawing: PDFObject) => {
    const found = context.lookup(drawing)
    if (found instanceof PDFDict) {
      for (const [state, each] of found.entries()) visit(found, state, each)
    } else if (found instanceof PDFRawStream && !found.dict.has(name('OC'))) {
      // One of them asks for the layer of a drawing only where it stands within another.
      const inner = found.clone()
      inner.dict.set(name('OC'), layer)
      inner.dict.delete(name('Matrix'))
      const outer = context.stream('/Drawing Do', {
        Type: 'XObject',
        Subtype: 'Form',
        OC: layer,
        Resources: { XObject: { Drawing: context.register(inner) } },
      })
      for (const part of ['BBox', 'Matrix'].map(name)) {
        const value = found.dict.get(part)
        if (value) outer.dict.set(part, value)
      }
      holder.set(key, context.register(outer))
      hasChanged = true
    }
  }
  for (const [key, drawing] of drawings.entries()) visit(drawings, key, drawing)
  return hasChanged
}
