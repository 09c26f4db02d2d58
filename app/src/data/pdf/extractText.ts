import { pdfLoader } from '@/shared/services/pdfLoader'
import { readPageText } from '@/shared/services/readPageText'

/**
 * The text of a PDF, its lines laid out as on the page. Fails with "PDF_NO_TEXT" for a scan without a text
 * layer.
 */
export async function extractTextFromPdf(bytes: ArrayBuffer | Uint8Array): Promise<string> {
  const { getDocument } = await pdfLoader()
  const task = getDocument({
    data: new Uint8Array(bytes), // a copy: the reader empties what it is given
    verbosity: 0,
  })
  try {
    const document = await task.promise
    const pages = await Promise.all(
      Array.from({ length: document.numPages }, (_, index) => readPageText(document, index + 1)),
    )
    const text = pages.join('')
    if (!text.trim()) throw new Error('PDF_NO_TEXT')
    return text
  } finally {
    await task.destroy()
  }
}
