/*
 * Lists what is attached to a PDF or removes a selection of it, depending on the hidden isListing
 * switch. Listing only reads the file and answers a table of name and page; removal goes through
 * editFile. Both modes take their order from listAttachments, since a row's place in the table is
 * the number that remove expects back.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, tableOutput } from '../toolOutput'

export default pdfTool({
  slug: 'edit-attachments',
  group: 'metadata',
  order: 5,
  name: (t) => t('pdfTools.edit-attachments.name', 'Edit Attachments'),
  summary: (t) =>
    t('pdfTools.edit-attachments.summary', 'Shows what is attached to a PDF, and takes out what you choose'),
  action: (t) => t('pdfTools.edit-attachments.action', 'Remove attachments'),
  resultWord: (t) => t('pdfTools.edit-attachments.result', 'without attachments'),
  features: ['edit attachments', 'delete attachment', 'Anhänge entfernen', 'Anlagen löschen', 'Anhang'],
  accept: pdfFiles,
  isByHand: true,
  options: {
    /** "0,2": places in the list of attachments. Empty takes out all. */
    remove: {
      kind: 'text',
      value: '',
      label: (t) => t('pdfTools.edit-attachments.remove', 'Attachments to remove'),
    },
    /** Answers what is attached, and changes nothing. */
    isListing: { kind: 'switch', value: false, label: () => '', isShown: () => false },
  },
  async run([file], { name, remove, isListing }, progress) {
    const [{ editFile, readFile }, { listAttachments }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../attachments/attachments'),
    ])
    if (isListing) {
      const attachments = listAttachments(await readFile(file))
      return tableOutput(
        attachments.map((attachment) => [attachment.name, String(attachment.page)]),
        name,
      )
    }
    const edit = (document: PDFDocument) => {
      // Spaces around the commas don't matter: "0, 2" gives the places "0" and "2".
      const chosen = new Set(remove.split(',').map((place) => place.trim()))
      // With three attachments, "0,2" picks the first and third. The list is complete before the
      // first removal, so no place shifts while the loop below runs.
      const gone = listAttachments(document).filter((_, index) => !remove.trim() || chosen.has(String(index)))
      if (!gone.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'Nothing is attached')
      for (const attachment of gone) attachment.remove()
    }
    return editFile(file, { name, edit }, progress)
  },
})
