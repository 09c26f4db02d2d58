import { expect, it } from 'vitest'
import { extractTextFromPdf } from './extractText'

/** A PDF of one page with this content; readers rebuild its missing table of objects. */
const pdf = (content: string) =>
  new TextEncoder().encode(`%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[3 0 R]/Count 1>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 300 300]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>> endobj
4 0 obj <</Length ${content.length}>> stream
${content}
endstream endobj
5 0 obj <</Type/Font/Subtype/Type1/BaseFont/Courier>> endobj
trailer <</Root 1 0 R>>`)

const at = (x: number, y: number, text: string) => `BT /F 10 Tf 1 0 0 1 ${x} ${y} Tm (${text}) Tj ET\n`

it('keeps the lines and columns of the page', async () => {
  // A letter is 6 points wide.
  const bytes = pdf(at(10, 100, 'below') + at(36, 200, 'Qty') + at(0, 200, 'Name') + at(58, 200, '!'))
  expect(await extractTextFromPdf(bytes)).toBe('Name  Qty!\n  below\n\n\n')
  expect(bytes.byteLength).toBeGreaterThan(0) // still there for an upload
})

it('says so when there is only a picture', async () => {
  await expect(extractTextFromPdf(pdf('0 0 50 50 re f'))).rejects.toThrow('PDF_NO_TEXT')
})
