import { PDFArray, type PDFContext, PDFDict, type PDFObject, PDFStream } from '@cantoo/pdf-lib'

/** Shows `visit` every dictionary and list of a document, also those within others, each once. */
export function visitObjects(context: PDFContext, visit: (object: PDFDict | PDFArray) => void): void {
  const look = (object: PDFObject): void => {
    if (object instanceof PDFStream) look(object.dict)
    if (!(object instanceof PDFDict || object instanceof PDFArray)) return
    visit(object)
    for (const part of object instanceof PDFDict ? object.values() : object.asArray()) look(part)
  }
  for (const [, object] of context.enumerateIndirectObjects()) look(object)
}
