/*
 * Sets a plain text file as PDF pages. The bytes are read once and used twice, to decode the text
 * and to find out what kind of file they are; only then does partsToPdf lay the text out.
 */
import { pdfTool } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

export default pdfTool({
  slug: 'txt-to-pdf',
  group: 'toPdf',
  order: 9,
  name: (t) => t('pdfTools.txt-to-pdf.name', 'Text to PDF'),
  summary: (t) => t('pdfTools.txt-to-pdf.summary', 'Plain text becomes pages, line by line'),
  action: (t) => t('pdfTools.makePdf', 'Make PDF'),
  resultWord: (t) => t('pdfTools.asPdf', 'as PDF'),
  features: ['txt', 'notes', 'log', 'Textdatei', 'Notizen'],
  accept: '.txt,.md,.log,.csv,text/plain',
  options: {
    fontSize: {
      kind: 'number',
      value: 11,
      min: 5,
      max: 40,
      unit: () => 'pt',
      label: (t) => t('pdfTools.fontSize', 'Font size'),
    },
  },
  async run([file], { name, fontSize }, progress) {
    const [{ decodeText }, { findFileKind }, { partsToPdf }] = await Promise.all([
      import('@/shared/utils/io/readTextFile'),
      import('../convert/fileKind'),
      import('../texts/partsToPdf'),
    ])
    const bytes = new Uint8Array(await file.arrayBuffer())
    const text = decodeText(bytes)
    // Blanks and line breaks alone count as empty too. This check comes first, so such a file is
    // called empty whatever its kind.
    if (!text.trim()) throw new PdfToolFailure('FILE_EMPTY', 'Nothing is written in it', { file: file.name })
    const kind = findFileKind(bytes)
    // The kind is judged by the bytes, not by the ending. HTML and XML pass as well, and their
    // source is set as it is written.
    if (!/^(text|html|xml)$/.test(kind))
      throw new PdfToolFailure('OTHER_KIND', `This is no text: ${kind}`, { file: file.name, kind })
    // A form feed is the page break of plain text: "a\fb" gives the two parts "a" and "b".
    return partsToPdf(text.split('\f'), { name, fontSize }, progress)
  },
})
