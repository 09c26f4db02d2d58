import { drawFields } from '../draw/drawFields'
import type { Qpdf } from './openQpdf'
import { openPdf, savePdf } from './structure'

/**
 * Makes notes and filled-in fields part of their pages; links stay. Fields are drawn first: the engine leaves out what
 * no program has drawn yet, and loses letters that a field's own font lacks.
 */
export async function flattenPdf(qpdf: Qpdf, path: string): Promise<void> {
  const document = await openPdf(qpdf.take(path))
  await drawFields(document)
  qpdf.write('/fields.pdf', await savePdf(document))
  qpdf.run(['/fields.pdf', '--flatten-annotations=all', path])
  qpdf.take('/fields.pdf')
}
