import type { PDFDocument } from '@cantoo/pdf-lib'
import type { ReportProgress } from '../pdfTool'
import { type ProcessorOutput, pdfOutput } from '../toolOutput'
import { openQpdf } from './openQpdf'
import { openPdf, savePdf } from './structure'

/** A document to read from. Whatever was damaged is mended; a locked file fails by its name. */
export async function readFile(file: File): Promise<PDFDocument> {
  const qpdf = await openQpdf([file])
  qpdf.run(['/1.pdf', '--decrypt', '/sound.pdf'])
  return openPdf(qpdf.take('/sound.pdf'))
}

interface Edit {
  /** Notes and filled-in fields become part of their pages before `edit` begins; links stay. */
  isFlat?: boolean
  /** Notes that open when they are pressed stay notes all the same. */
  keepsStickyNotes?: boolean
  /** Nothing may stay of what `edit` takes out, such as files that were pinned there. */
  isRemoving?: boolean
  /** The result's name, without its ending. */
  name: string
  edit: (document: PDFDocument) => unknown
}

/** Lets `edit` change a document, and writes it anew: of what it took out nothing stays in the file. */
export async function editFile(
  file: File,
  { isFlat = false, keepsStickyNotes = false, isRemoving = false, name, edit }: Edit,
  progress: ReportProgress,
): Promise<ProcessorOutput> {
  const qpdf = await openQpdf([file])
  qpdf.run(['/1.pdf', '--decrypt', '/sound.pdf'])
  progress(20)
  if (isFlat) {
    const { flattenPdf } = await import('./flattenPdf')
    await flattenPdf(qpdf, '/sound.pdf', { files: !isRemoving, stickyNotes: keepsStickyNotes })
  }
  const document = await openPdf(qpdf.take('/sound.pdf'))
  progress(40)
  await edit(document)
  progress(60)
  qpdf.write('/edited.pdf', await savePdf(document))
  qpdf.run(['/edited.pdf', '--object-streams=generate', '/out.pdf'], (percent) =>
    progress(60 + percent * 0.4),
  )
  return pdfOutput(qpdf.take('/out.pdf'), name, { pages: document.getPageCount() })
}
