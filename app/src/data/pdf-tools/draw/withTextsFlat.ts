import { PDFDict, type PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { keepAnnotations } from '../metadata/cleanDocument'
import { removeHiddenLayers } from '../metadata/removeHiddenLayers'
import { flattenPdf } from '../qpdf/flattenPdf'
import { listLayers } from '../qpdf/layers'
import { openLazily } from '../qpdf/openLazily'
import { openQpdf } from '../qpdf/openQpdf'
import { openPdf, savePdf } from '../qpdf/structure'

/** Notes that say something on the page itself; comments open beside it. */
const spoken = ['FreeText', 'Stamp', 'Widget']

const hasSpoken = (document: PDFDocument): boolean =>
  document.getPages().some(({ node }) =>
    node
      .Annots()
      ?.asArray()
      .some((ref) => {
        const note = document.context.lookup(ref)
        const kind = note instanceof PDFDict && note.get(PDFName.of('Subtype'))
        return kind instanceof PDFName && spoken.includes(kind.decodeText())
      }),
  )

/**
 * A file for those who read what pages say: filled-in fields, typed notes and stamps are part of them, and hidden layers
 * aren't.
 */
export async function withTextsFlat(file: File): Promise<File> {
  try {
    const given = openLazily(new Uint8Array(await file.arrayBuffer()))
    if (!hasSpoken(given) && !listLayers(given).some(({ isOff }) => isOff)) return file
    const qpdf = await openQpdf([file])
    qpdf.run(['/1.pdf', '--decrypt', '/flat.pdf'])
    const document = await openPdf(qpdf.take('/flat.pdf'))
    removeHiddenLayers(document)
    keepAnnotations(document, ['Link', ...spoken])
    qpdf.write('/flat.pdf', await savePdf(document))
    await flattenPdf(qpdf, '/flat.pdf', { files: false })
    return new File([qpdf.take('/flat.pdf').slice()], file.name)
  } catch {
    return file // A file that is locked or damaged stays: whoever reads it next says so.
  }
}
