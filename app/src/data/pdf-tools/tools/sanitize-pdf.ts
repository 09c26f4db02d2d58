/*
 * Takes active content, properties, hidden layers and annotations other than links out of one PDF.
 * The modules are loaded when run is called, and their functions are joined into one edit that
 * editFile applies to the opened document.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'sanitize-pdf',
  group: 'secure',
  order: 5,
  name: (t) => t('pdfTools.sanitize-pdf.name', 'Sanitize PDF'),
  summary: (t) => t('pdfTools.sanitize-pdf.summary', 'Scripts, attachments, metadata and hidden layers go'),
  action: (t) => t('pdfTools.sanitize-pdf.action', 'Sanitize file'),
  resultWord: (t) => t('pdfTools.sanitize-pdf.result', 'clean'),
  features: ['clean', 'scripts', 'privacy', 'hidden', 'bereinigen', 'säubern', 'verborgen', 'Datenschutz'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const [
      { editFile },
      { keepAnnotations, removeActiveContent },
      { removeProperties },
      { removeHiddenLayers },
    ] = await Promise.all([
      import('../qpdf/editFile'),
      import('../metadata/cleanDocument'),
      import('../metadata/properties'),
      import('../metadata/removeHiddenLayers'),
    ])
    // All four steps change the same document in place, one after the other, so each sees what the
    // earlier ones left. Of the annotations, the list names only "Link" to be kept.
    const edit = (document: PDFDocument) => {
      keepAnnotations(document, ['Link'])
      removeHiddenLayers(document)
      removeActiveContent(document)
      removeProperties(document)
    }
    return editFile(file, { name, isFlat: true, edit }, progress)
  },
})
