import { PDFDict, type PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { visitObjects } from '../qpdf/visitObjects'

const name = PDFName.of

/** Notes of other kinds than these go. */
export function keepAnnotations(document: PDFDocument, kinds: readonly string[]): void {
  const kept = new Set(kinds.map((kind) => name(kind)))
  for (const { node } of document.getPages()) {
    const notes = node.Annots()
    for (let index = (notes?.size() ?? 0) - 1; index >= 0; index--) {
      const note = document.context.lookup(notes?.get(index))
      const kind = note instanceof PDFDict && note.get(name('Subtype'))
      if (kind instanceof PDFName && kept.has(kind)) continue
      notes?.remove(index)
      // The texts for screen readers may still hold it.
      if (note instanceof PDFDict) {
        for (const key of note.keys()) note.delete(key)
      }
    }
  }
}

/** What a reader needs of a document beside its pages. Scripts, attachments and forms stand in other places. */
const harmless = new Set(
  ['Type', 'Version', 'Pages', 'PageLabels', 'Names', 'Dests', 'Outlines', 'Lang', 'PageLayout', 'PageMode']
    .concat(['ViewerPreferences', 'MarkInfo', 'StructTreeRoot', 'OCProperties'])
    .map((key) => name(key)),
)
/** Links may lead to a place in the file or on the web; all else that they could set off goes. */
const harmlessActions = new Set(['GoTo', 'URI', 'Named'].map((kind) => name(kind)))

/** Takes out whatever could run, be opened or be sent, and whatever hangs on to the document. */
export function removeActiveContent(document: PDFDocument): void {
  const { catalog, context } = document
  for (const key of catalog.keys()) {
    if (!harmless.has(key)) catalog.delete(key)
  }
  const names = context.lookup(catalog.get(name('Names')))
  if (names instanceof PDFDict) {
    for (const key of names.keys()) {
      if (key !== name('Dests')) names.delete(key)
    }
  }
  visitObjects(context, (object) => {
    if (!(object instanceof PDFDict)) return
    for (const key of ['AA', 'AF', 'EF', 'JS']) object.delete(name(key))
    const action = context.lookup(object.get(name('A')))
    if (!(action instanceof PDFDict)) return
    const kind = action.get(name('S'))
    if (!(kind instanceof PDFName && harmlessActions.has(kind))) object.delete(name('A'))
    else action.delete(name('Next')) // The next action could be a harmful one.
  })
}
