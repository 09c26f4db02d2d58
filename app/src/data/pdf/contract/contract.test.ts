/*
 * Checks that the signatures of a contract do not end up on a page without the last clause. It
 * renders contracts of different lengths with a stubbed PDF worker and reads back the text of the
 * last page.
 */
import { beforeEach, expect, it } from 'vitest'
import { textOfPdf } from '../../../../test/pdfText'
import { stubPdfWorker } from '../../../../test/pdfWorker'
import { makeDocument, type PdfDocuments } from '..'

beforeEach(() => stubPdfWorker())

const party = (name: string) => ({
  caption: 'and',
  name: { text: name },
  address: '',
  term: '',
  role: `For ${name}`,
})
const contractOf = (clauseCount: number): PdfDocuments['contract'] => ({
  kind: 'Contract',
  title: 'Ufer',
  facts: [],
  days: [],
  parties: [party('Mira'), party('Ivo')],
  clauses: Array.from({ length: clauseCount }, (_, index) => ({
    title: `Clause ${index}`,
    text: [[{ text: 'Agreed.' }]],
  })),
  signatures: [{ name: 'Mira' }, { name: 'Ivo' }],
})

// Different counts move the end of the text to different heights on the page. Clauses are numbered
// from 0, so with 26 the last page must hold "Clause 25" and, after it, both names.
it.each([26, 28, 30, 32, 34])(
  'signatures after %i clauses share their page with the last one',
  async (count) => {
    const pages = await textOfPdf(await makeDocument('contract', 'en', contractOf(count)))
    expect(pages.at(-1)).toMatch(new RegExp(`Clause ${count - 1}[\\s\\S]*Mira Ivo`))
  },
)
