import type { Pdfium } from '../pdfium/openPdfium'
import { objectKinds, pageObjects } from '../pdfium/pageObjects'
import type { ReportProgress } from '../pdfTool'

/** Gives all text of pages, which count from 1, one color; it stays text. Answers the whole file. */
export function recolorText(
  pdfium: Pdfium,
  pages: readonly number[],
  color: { red: number; green: number; blue: number },
  progress: ReportProgress,
): Uint8Array {
  const { engine, withPage } = pdfium
  const parts = [color.red, color.green, color.blue].map((part) => Math.round(part * 255))
  const [red = 0, green = 0, blue = 0] = parts
  for (const [index, number] of pages.entries()) {
    withPage(number - 1, (page) => {
      for (const object of pageObjects(pdfium, page)) {
        if (engine.FPDFPageObj_GetType(object) !== objectKinds.text) continue
        engine.FPDFPageObj_SetFillColor(object, red, green, blue, 255)
        engine.FPDFPageObj_SetStrokeColor(object, red, green, blue, 255)
      }
      engine.FPDFPage_GenerateContent(page)
    })
    progress(((index + 1) / pages.length) * 100)
  }
  return pdfium.save()
}
