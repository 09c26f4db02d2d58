import { PDFArray, PDFName, type PDFPage } from '@cantoo/pdf-lib'
import { openPdf, savePdf } from './structure'

function hasContent({ node, doc: { context } }: PDFPage): boolean {
  const content = node.get(PDFName.of('Contents'))
  const found = context.lookup(content)
  const parts = found instanceof PDFArray ? found.asArray() : [content]
  return !content || parts.every((part) => context.lookup(part))
}

/**
 * Writes a document anew, by a reader that looks for each object itself: the engine for pages gives up where a file's
 * own table names one wrong place. Null where a page or what stands on it would be missing.
 */
export async function mendFile(file: File): Promise<File | null> {
  try {
    const document = await openPdf(new Uint8Array(await file.arrayBuffer()))
    const pages = document.getPages()
    const isWhole = pages.length === document.catalog.Pages().Count().asNumber() && pages.every(hasContent)
    if (!pages.length || document.isEncrypted || !isWhole) return null
    return new File([(await savePdf(document)) as Uint8Array<ArrayBuffer>], file.name, { type: file.type })
  } catch {
    return null // What was wrong with it at first is said.
  }
}
