import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import { darkEnough } from '@/shared/utils/cameraColors'
import { getFormattingLocale, setFormattingLocale } from '@/shared/utils/numberFormat'
import { getUserUnits, setUserUnits } from '@/shared/utils/units'
import { definitionHtml } from './definitionHtml'
import { fitText } from './fitText'
import { createPaperTexts } from './paperTexts'
import type { Paper, PdfDocument, PdfRequest } from './pdfDocument'
import type { PdfGenerator } from './pdfGenerator'
import { buildPdfTheme } from './pdfTheme'
import { getBlobFromGenerator } from './pdfUtils'
import { trimEnd } from './trimEnd'

type AnyDocument = PdfDocument<PdfRequest['data']>

const documents = import.meta.glob<AnyDocument>(['./documents/*.ts', '!./documents/*.test.ts'], {
  import: 'default',
})

export const loadDocument = (kind: string): Promise<AnyDocument> | undefined =>
  documents[`./documents/${kind}.ts`]?.()

/** Makes the file of a request, the same in the worker and on the page. It is composed while the generator loads. */
export const generateDocument = (
  loading: PdfGenerator | Promise<PdfGenerator>,
  request: PdfRequest,
  isWatched = false,
): Promise<Blob> =>
  inLanguage(request, async () => {
    const [{ document, definition, paper }, generator] = await Promise.all([
      buildDefinition(request),
      loading,
    ])
    const blob = await getBlobFromGenerator(generator.createPdf(withFonts(definition)), isWatched)
    if (!document.finish) return blob
    const file = new Uint8Array(await blob.arrayBuffer())
    return new Blob([await document.finish(file, request.data, paper)], { type: blob.type })
  })

/** The document as a plain page, for browsers that can print but not make the PDF. */
export const generateHtml = (request: PdfRequest): Promise<string> =>
  inLanguage(request, async () => {
    const { document, definition, paper } = await buildDefinition(request)
    return document.html?.(request.data, paper) ?? definitionHtml(definition, paper.locale)
  })

/** Numbers and amounts are written as in the document's language, not in that of the screen. */
async function inLanguage<Result>(
  { locale, units = getUserUnits() }: PdfRequest,
  work: () => Promise<Result>,
): Promise<Result> {
  const before = getFormattingLocale()
  setFormattingLocale(locale)
  setUserUnits(units) // A worker knows no preferences.
  try {
    return await work()
  } finally {
    setFormattingLocale(before)
  }
}

async function buildDefinition({ kind, locale, createdAt, data, accentColor = '' }: PdfRequest) {
  const document = await loadDocument(kind)
  if (!document) throw new Error(`There is no document "${kind}"`)
  const { t, loadWanted } = createPaperTexts(locale)
  const brand = darkEnough(accentColor.toLowerCase())
  const colors = buildPdfTheme(brand && { brand, category: brand })
  const paper: Paper = { locale, t, createdAt, colors }
  let definition = await document.build(data, paper)
  while (await loadWanted()) definition = await document.build(data, paper)
  return { document, definition, paper }
}

function withFonts(definition: TDocumentDefinitions): TDocumentDefinitions {
  const { header, footer } = definition
  fitText(definition.content)
  trimEnd(definition.content)
  const fitted = (part: typeof footer): typeof footer =>
    (typeof part === 'function' ? (...page) => fitText(part(...page)) : fitText(part)) as typeof footer
  return {
    ...definition,
    ...(header && { header: fitted(header) }),
    ...(footer && { footer: fitted(footer) }),
    // Without a font of its own a definition would ask for one that nobody registered.
    defaultStyle: { font: 'Ubuntu', ...definition.defaultStyle },
  }
}
