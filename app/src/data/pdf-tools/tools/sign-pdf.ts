/*
 * Draws signature pictures that were placed by hand into a PDF, and repeats them on further pages
 * if a range is given. The marks and the range come from the options; run loads the drawing
 * modules and does all the work within a single edit of the file.
 */
import type { PictureMark } from '../draw/marks'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'sign-pdf',
  group: 'edit',
  order: 1,
  isDaily: true,
  name: (t) => t('pdfTools.sign-pdf.name', 'Sign PDF'),
  summary: (t) => t('pdfTools.sign-pdf.summary', 'Puts your signature where it belongs'),
  action: (t) => t('pdfTools.sign-pdf.action', 'Sign'),
  resultWord: (t) => t('pdfTools.sign-pdf.result', 'signed'),
  features: ['signature', 'autograph', 'deal memo', 'unterschreiben', 'Unterschrift', 'signieren'],
  accept: pdfFiles,
  options: {
    marks: {
      kind: 'byHand',
      value: [] as readonly PictureMark[],
      label: (t) => t('pdfTools.sign-pdf.signature', 'Signature'),
    },
    range: {
      kind: 'pages',
      value: '',
      isExtra: true,
      label: (t) => t('pdfTools.sign-pdf.range', 'Also on pages'),
    },
  },
  async run([file], { name, marks, range }, progress) {
    const [{ editFile }, { drawMarks }, { repeatMarks }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../draw/drawMarks'),
      import('../draw/repeatMarks'),
    ])
    // The marks are repeated inside the edit because repeatMarks needs the open document;
    // drawMarks then gets the placed and the repeated ones in one go.
    return editFile(
      file,
      { name, edit: (document) => drawMarks(document, repeatMarks(document, marks, range)) },
      progress,
    )
  },
})
