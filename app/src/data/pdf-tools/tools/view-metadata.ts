/*
 * Lists the properties of a PDF as a table and adds the number of pages as the last row. Nothing
 * is written; the document is only read, and dates are put into a readable form.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { tableOutput } from '../toolOutput'

export default pdfTool({
  slug: 'view-metadata',
  group: 'metadata',
  order: 1,
  name: (t) => t('pdfTools.view-metadata.name', 'View Metadata'),
  summary: (t) =>
    t('pdfTools.view-metadata.summary', 'What a file tells about who made it, when and with what'),
  action: (t) => t('pdfTools.view-metadata.action', 'Show metadata'),
  resultWord: (t) => t('pdfTools.view-metadata.result', 'metadata'),
  features: ['author', 'properties', 'info', 'Autor', 'Eigenschaften', 'Titel', 'wer'],
  accept: pdfFiles,
  gives: 'other',
  options: {},
  async run([file], { name }) {
    const [{ readFile }, { readProperties }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../metadata/properties'),
    ])
    const document = await readFile(file)
    const rows = [...readProperties(document)].map(([key, text]) => {
      // PDF dates look like D:20240305143000 and come out as "2024-03-05 14:30"; seconds and time
      // zone are dropped. Without hour and minute only the day is shown, and a text that lacks
      // month or day stays as it is.
      const day = /^D:(\d{4})(\d\d)(\d\d)(?:(\d\d)(\d\d))?/.exec(text)
      if (!day) return [key, text]
      const [, year, month = '', date = '', hour, minute] = day
      return [key, `${year}-${month}-${date}${hour ? ` ${hour}:${minute}` : ''}`]
    })
    return tableOutput([...rows, ['Pages', String(document.getPageCount())]], name)
  },
})
