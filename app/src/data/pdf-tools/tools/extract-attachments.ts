/*
 * Collects the attachments of up to 200 PDFs into one output. Files are read one after another
 * into a shared map of names and bytes, while names of what couldn't be read gather in a second
 * list that goes out with the result.
 */
import { pdfFiles, pdfTool, stemOf } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

export default pdfTool({
  slug: 'extract-attachments',
  group: 'metadata',
  order: 6,
  name: (t) => t('pdfTools.extract-attachments.name', 'Extract Attachments'),
  summary: (t) => t('pdfTools.extract-attachments.summary', 'Saves the files that are attached to PDFs'),
  action: (t) => t('pdfTools.extract-attachments.action', 'Extract attachments'),
  resultWord: (t) => t('pdfTools.extract-attachments.result', 'attachments'),
  features: ['save attachment', 'e-invoice', 'XML', 'Anhang speichern', 'Anlagen', 'E-Rechnung'],
  accept: pdfFiles,
  gives: 'other',
  maxFiles: 200,
  options: {},
  async run(files, { name }, progress) {
    const [{ readFile }, { listAttachments }, { nameAttachment }, { filesOutput }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../attachments/attachments'),
      import('../attachments/nameAttachment'),
      import('../toolOutput'),
    ])
    const found = new Map<string, Uint8Array>()
    const unread: string[] = []
    for (const [index, file] of files.entries()) {
      try {
        for (const attachment of listAttachments(await readFile(file))) {
          try {
            // The names already found are passed along for choosing the new one, as setting a name
            // twice in the map would replace the earlier bytes. If read throws, nothing is set.
            found.set(nameAttachment(attachment, stemOf(file.name), found), attachment.read())
          } catch {
            unread.push(attachment.name)
          }
        }
      } catch (error) {
        // Other files may hold what is looked for; the result names this one.
        if (files.length === 1) throw error
        unread.push(file.name)
      }
      // Counts failed files too: after the second of four it reports 50.
      progress(((index + 1) / files.length) * 100)
    }
    // One readable attachment is enough for a result, even if other files failed.
    if (!found.size)
      throw new PdfToolFailure('FILE_TYPE_INVALID', 'No attachments were found in the selected PDF(s).')
    return filesOutput(found, name, { unread })
  },
})
