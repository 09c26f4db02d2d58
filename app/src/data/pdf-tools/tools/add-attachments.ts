/*
 * Describes the tool that attaches files to a PDF, either to the document as a whole or to chosen
 * pages. The options decide what the form shows, and run gets their settled values. It wraps the
 * work in an edit function, which editFile calls with the opened document.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { parsePageRange } from '../parsePageRange'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

export default pdfTool({
  slug: 'add-attachments',
  group: 'metadata',
  order: 4,
  name: (t) => t('pdfTools.add-attachments.name', 'Add Attachments'),
  summary: (t) => t('pdfTools.add-attachments.summary', 'Puts files of any kind into a PDF'),
  action: (t) => t('pdfTools.add-attachments.action', 'Attach files'),
  resultWord: (t) => t('pdfTools.add-attachments.result', 'with attachments'),
  features: ['embed', 'enclose', 'Anhang', 'anhängen', 'Anlage', 'einbetten'],
  accept: pdfFiles,
  options: {
    attachments: {
      kind: 'files',
      value: [],
      label: (t) => t('pdfTools.add-attachments.files', 'Choose files to attach'),
    },
    level: {
      kind: 'choice',
      value: 'document',
      label: (t) => t('pdfTools.add-attachments.level', 'Attach to'),
      choices: [
        { value: 'document', label: (t) => t('pdfTools.add-attachments.document', 'The document') },
        { value: 'page', label: (t) => t('pdfTools.add-attachments.page', 'Single pages') },
      ],
    },
    range: {
      kind: 'pages',
      value: '',
      isNeeded: true,
      label: (t) => t('pdfTools.pages', 'Pages'),
      // The range only matters for single pages; run ignores it at the other level.
      isShown: ({ level }) => level === 'page',
    },
  },
  async run([file], { name, attachments, level, range }, progress) {
    // Loaded only when the tool runs, so listing the tools doesn't bring in the code that edits
    // PDFs.
    const [{ editFile }, { addAttachments }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../attachments/attachments'),
    ])
    const edit = (document: PDFDocument) => {
      // The range can only be read here, as the page count is known once the document is open.
      const pages = level === 'page' ? parsePageRange(range, document.getPageCount()) : []
      // At document level the list of pages is empty too. Without this check, a range beyond the
      // last page would look the same to addAttachments as a wish to attach to the document.
      if (level === 'page' && !pages.length)
        throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
      return addAttachments(document, attachments, pages)
    }
    return editFile(file, { name, edit }, progress)
  },
})
