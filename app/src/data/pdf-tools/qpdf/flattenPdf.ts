import fontkit from '@cantoo/fontkit'
import { PDFBool, PDFName } from '@cantoo/pdf-lib'
import regular from '@expo-google-fonts/ubuntu/400Regular/Ubuntu_400Regular.ttf?inline'
import type { Qpdf } from './openQpdf'
import { openPdf, savePdf } from './structure'

const name = PDFName.of

/**
 * Makes notes and filled-in fields part of their pages; links stay. Fields are drawn first: the engine leaves out what
 * no program has drawn yet, and loses letters that a field's own font lacks.
 */
export async function flattenPdf(qpdf: Qpdf, path: string): Promise<void> {
  const document = await openPdf(qpdf.take(path))
  const form = document.catalog.getAcroForm()
  if (form) {
    const { dict } = form
    const isOutdated = document.context.lookup(dict.get(name('NeedAppearances'))) === PDFBool.True
    dict.delete(name('NeedAppearances'))
    document.registerFontkit(fontkit)
    const font = await document.embedFont(regular, { subset: true })
    for (const field of document.getForm().getFields()) {
      const isTyped = 'getText' in field || 'getOptions' in field
      try {
        if ((isOutdated && isTyped) || field.needsAppearancesUpdate()) field.defaultUpdateAppearances(font)
      } catch {
        // It can't be drawn anew, as with rich text: what the file shows of it stays.
      }
    }
  }
  qpdf.write('/fields.pdf', await savePdf(document))
  qpdf.run(['/fields.pdf', '--flatten-annotations=all', path])
  qpdf.take('/fields.pdf')
}
