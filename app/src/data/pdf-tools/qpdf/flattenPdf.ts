import { unpinAttachments } from '../attachments/attachments'
import { drawFields } from '../draw/drawFields'
import { drawNotes } from '../draw/drawNotes'
import type { Qpdf } from './openQpdf'
import { openPdf, savePdf } from './structure'

/**
 * Makes notes and filled-in fields part of their pages; links stay. Both are drawn first: the engine leaves out what
 * no program has drawn yet, and loses letters that a field's own font lacks. Files that were pinned to a page stay with
 * the document, unless nothing of what lay there may stay.
 */
export async function flattenPdf(qpdf: Qpdf, path: string, keepsFiles = true): Promise<void> {
  const document = await openPdf(qpdf.take(path))
  await drawFields(document)
  await drawNotes(document)
  if (keepsFiles) unpinAttachments(document)
  qpdf.write('/fields.pdf', await savePdf(document))
  qpdf.run(['/fields.pdf', '--flatten-annotations=screen', path])
  qpdf.take('/fields.pdf')
}
