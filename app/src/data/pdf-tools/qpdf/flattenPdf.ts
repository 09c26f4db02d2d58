import { PDFDict, type PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { unpinAttachments } from '../attachments/attachments'
import { drawFields } from '../draw/drawFields'
import { drawNotes } from '../draw/drawNotes'
import type { Qpdf } from './openQpdf'
import { openPdf, savePdf } from './structure'

interface Kept {
  /** Files that were pinned to a page stay with the document; not where nothing of what lay there may stay. */
  files?: boolean
  /** Notes that open when they are pressed stay notes: a drawing shows their sign, not their words. */
  stickyNotes?: boolean
}

/** The engine leaves notes alone that have no drawing, and viewers draw the sign of these by themselves. */
function dropDrawingsOfStickyNotes(document: PDFDocument): void {
  for (const { node } of document.getPages()) {
    for (const ref of node.Annots()?.asArray() ?? []) {
      const note = document.context.lookup(ref)
      if (note instanceof PDFDict && note.get(PDFName.of('Subtype')) === PDFName.of('Text'))
        note.delete(PDFName.of('AP'))
    }
  }
}

/**
 * Makes notes and filled-in fields part of their pages; links stay. Both are drawn first: the engine leaves out what
 * no program has drawn yet, and loses letters that a field's own font lacks.
 */
export async function flattenPdf(
  qpdf: Qpdf,
  path: string,
  { files = true, stickyNotes = false }: Kept = {},
): Promise<void> {
  const document = await openPdf(qpdf.take(path))
  if (stickyNotes) dropDrawingsOfStickyNotes(document)
  await drawFields(document)
  await drawNotes(document)
  if (files) unpinAttachments(document)
  qpdf.write('/fields.pdf', await savePdf(document))
  qpdf.run(['/fields.pdf', '--flatten-annotations=screen', path])
  qpdf.take('/fields.pdf')
}
