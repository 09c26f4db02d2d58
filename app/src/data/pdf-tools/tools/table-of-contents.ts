/*
 * Adds a page of contents, made from the bookmarks, to a PDF. The options set the heading, the
 * font, its size and whether the new page gets a bookmark of its own; run hands them to
 * drawContents within one edit of the file.
 */
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'table-of-contents',
  operation: 'generate-toc',
  group: 'edit',
  order: 8,
  name: (t) => t('pdfTools.table-of-contents.name', 'Table of Contents'),
  summary: (t) =>
    t('pdfTools.table-of-contents.summary', 'A first page that lists the bookmarks, to press on'),
  action: (t) => t('pdfTools.table-of-contents.action', 'Add contents'),
  resultWord: (t) => t('pdfTools.table-of-contents.result', 'with contents'),
  features: ['contents', 'toc', 'index', 'Inhalt', 'Übersicht', 'Gliederung'],
  accept: pdfFiles,
  options: {
    title: {
      kind: 'text',
      value: 'Contents',
      label: (t) => t('pdfTools.table-of-contents.heading', 'Heading'),
    },
    fontFamily: {
      kind: 'choice',
      value: 'ubuntu',
      // The values are short font names that go on to drawContents unchanged, so a new choice
      // needs a font there too. Font names are the same in every language, so their labels skip
      // the translation.
      label: (t) => t('pdfTools.table-of-contents.font', 'Font'),
      choices: [
        { value: 'ubuntu', label: () => 'Ubuntu' },
        { value: 'helv', label: () => 'Helvetica' },
        { value: 'tiro', label: () => 'Times' },
        { value: 'cour', label: () => 'Courier' },
      ],
    },
    fontSize: {
      kind: 'number',
      value: 12,
      min: 6,
      max: 40,
      unit: () => 'pt',
      label: (t) => t('pdfTools.fontSize', 'Font size'),
    },
    addBookmark: {
      kind: 'switch',
      value: true,
      label: (t) => t('pdfTools.table-of-contents.bookmark', 'A bookmark for this page too'),
    },
  },
  // Everything but the name is gathered into settings, so title, fontFamily, fontSize and
  // addBookmark must keep the names that drawContents reads.
  async run([file], { name, ...settings }, progress) {
    const [{ editFile }, { drawContents }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../draw/drawContents'),
    ])
    return editFile(file, { name, edit: (document) => drawContents(document, settings) }, progress)
  },
})
