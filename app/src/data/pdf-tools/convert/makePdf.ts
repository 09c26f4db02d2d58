/*
 * Makes a PDF from a pdfmake definition and tells its page count and which kinds of signs could
 * not be shown. The text of the content decides which Asian fonts are loaded, and the loaded ones
 * decide both how the text is fitted and what counts as lost. The page count is known only after
 * the generator has run, because the footer callback picks it up.
 */
import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import { isRecord } from '@/shared/utils/plain'
import { fitText } from '../../pdf/fitText'
import { loadAsianFonts } from '../../pdf/fonts/asianFonts'
import { loadPdfGenerator } from '../../pdf/pdfGenerator'
import { findAsianFamilies, findLostSigns } from '../../pdf/pdfText'
import { getBlobFromGenerator } from '../../pdf/pdfUtils'
import type { LostSigns } from './losses'

/** All that a definition says, wherever it stands. */
function collectTexts(node: unknown, texts: string[]): string[] {
  if (Array.isArray(node)) {
    for (const child of node) collectTexts(child, texts)
  } else if (isRecord(node)) {
    // A "text" that is a string is taken; one that holds further nodes is walked through like the
    // rest.
    for (const [key, value] of Object.entries(node)) {
      if (key === 'text' && typeof value === 'string') texts.push(value)
      else if (typeof value === 'object') collectTexts(value, texts)
    }
  }
  return texts
}

function explainLostSigns(text: string, isFontMissing: boolean): LostSigns[] {
  const kinds = new Set<LostSigns>()
  for (const sign of new Set(text)) {
    // Asked first, so a sign from these ranges is never put down to a missing font.
    if (/[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFC]/.test(sign)) kinds.add('rightToLeft')
    else if (isFontMissing && findAsianFamilies(sign).length) kinds.add('offline')
    else kinds.add('noFont')
  }
  return [...kinds]
}

/** Sets a definition; each of its texts gets a font that has its signs. `progress` from 0 to 1. */
export async function makePdf(
  definition: TDocumentDefinitions,
  progress: (done: number) => void,
): Promise<{ pdf: Blob; pages: number; signs: LostSigns[] }> {
  const generator = await loadPdfGenerator()
  const text = collectTexts(definition.content, []).join('\n')
  const needed = findAsianFamilies(text)
  const families = await loadAsianFonts(generator, needed)
  let reported = 0
  // The generator tells of every line that it draws.
  generator.setProgressCallback?.((done) => {
    if (done - reported < 0.05) return
    reported = done
    progress(done)
  })
  let pages = 0
  const { footer } = definition
  const counted: TDocumentDefinitions = {
    ...definition,
    content: fitText(definition.content, families) as TDocumentDefinitions['content'],
    // The footer is handed the total count, so it is wrapped even where the definition has none.
    footer: (page, count, size) => {
      pages = count
      return typeof footer === 'function' ? footer(page, count, size) : (footer ?? '')
    },
  }
  // The page watches over the time: whoever waits too long cancels.
  const pdf = await getBlobFromGenerator(generator.createPdf(counted), true)
  // Fewer families than needed means that a font didn't load, which makes its signs "offline".
  const signs = explainLostSigns(findLostSigns(text, families), families.length < needed.length)
  return { pdf, pages, signs }
}
