/*
 * Writes the document properties of one PDF. The option keys are the standard names of the PDF
 * information dictionary, and run passes them on unchanged to writeProperties inside editFile, so
 * renaming a key here changes which property is written.
 */
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'edit-metadata',
  group: 'metadata',
  order: 2,
  name: (t) => t('pdfTools.edit-metadata.name', 'Edit Metadata'),
  summary: (t) => t('pdfTools.edit-metadata.summary', 'Title, author and keywords of a file'),
  action: (t) => t('pdfTools.edit-metadata.action', 'Save metadata'),
  resultWord: (t) => t('pdfTools.edit-metadata.result', 'with metadata'),
  features: ['title', 'author', 'keywords', 'properties', 'Titel', 'Autor', 'Stichwörter', 'Eigenschaften'],
  accept: pdfFiles,
  isByHand: true,
  options: {
    Title: { kind: 'text', value: '', label: (t) => t('pdfTools.properties.Title', 'Title') },
    Author: { kind: 'text', value: '', label: (t) => t('pdfTools.properties.Author', 'Author') },
    Subject: { kind: 'text', value: '', label: (t) => t('pdfTools.properties.Subject', 'Subject') },
    Keywords: { kind: 'text', value: '', label: (t) => t('pdfTools.properties.Keywords', 'Keywords') },
    Creator: { kind: 'text', value: '', label: (t) => t('pdfTools.properties.Creator', 'Made with') },
    Producer: { kind: 'text', value: '', label: (t) => t('pdfTools.properties.Producer', 'PDF written by') },
  },
  // The rest pattern gathers whatever comes besides name, so a further option added above reaches
  // writeProperties without a change here. A field left blank goes along as an empty string and is
  // not filtered out.
  async run([file], { name, ...properties }, progress) {
    const [{ editFile }, { writeProperties }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../metadata/properties'),
    ])
    return editFile(file, { name, edit: (document) => writeProperties(document, properties) }, progress)
  },
})
