/*
 * Makes real budget PDFs through `pdfMaker` and reads their text back, to check which figures each
 * choice of parts prints and which it leaves out.
 */
import { expect, it } from 'vitest'
import { textOfPdf } from '../../../../test/pdfText'
import { pdfMaker } from '../pdfMaker'
import type { BudgetReportPart } from './budgetReport'

const camera = { label: 'Camera', budget: 700, actual: 431 }
const sections = [
  { title: 'Equipment', items: [camera, { label: 'Lenses', budget: 50, actual: 0 }] },
  { title: 'Personnel', items: [{ label: 'Crew', budget: 250, actual: 0 }] },
]
/**
 * Agrees with the sections: 700 + 50 + 250 = 1000 planned, and 1000 − 431 = 569 left.
 */
const totals = { budgetTotal: 1000, actualTotal: 431, netResult: 569 }

// Without a choice the usual parts apply, which have no chart and so no percent sign. Equipment is
// 750 of 1000, hence 75%; '0.75%' would mean a fraction was printed unscaled.
it.each<[BudgetReportPart[] | undefined, string[], string[]]>([
  [undefined, ['Camera', '431', '569'], ['%']],
  // What a client reads says nothing of what was spent.
  [
    ['lines', 'totals'],
    ['Camera', '750'],
    ['431', '569'],
  ],
  [
    ['totals', 'chart'],
    ['Equipment', '75%', '250'],
    ['Camera', '431', '0.75%'],
  ],
])('prints the parts %j of a budget alone', async (parts, wanted, left) => {
  const data = { project: 'Kaltes Ufer', currency: '€', sections, totals, ...(parts && { parts }) }
  const file = await pdfMaker.makePdf({
    kind: 'budgetReport',
    locale: 'en',
    createdAt: '2026-06-01T00:00:00Z',
    data,
  })
  const text = (await textOfPdf(file)).join(' ')
  for (const part of wanted) expect(text).toContain(part)
  for (const part of left) expect(text).not.toContain(part)
})
