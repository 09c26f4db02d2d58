import type { Column, Content } from 'pdfmake/interfaces'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { paperCaption } from './paperCaption'

export interface Fact {
  label: string
  values: readonly string[]
  remark?: string
}

/** What a reader looks for first, in four equal columns filled from the left. Facts without a value are left out. */
export function paperFacts(paper: Paper, facts: readonly Fact[], valueSize = 9): Content[] {
  const columns = facts
    .filter(({ values }) => values.length)
    .map((fact) => factColumn(paper, fact, valueSize))
  if (!columns.length) return []
  while (columns.length < 4) columns.push({ width: '*', text: '' })
  return [
    // A label would stand at the foot of one page, its value on the next.
    { unbreakable: true, columns, columnGap: 12, color: paper.colors.text, margin: [0, 0, 0, 10] },
  ]
}

const factColumn = (paper: Paper, { label, values, remark }: Fact, fontSize: number): Column => ({
  width: '*',
  stack: [
    paperCaption(paper, label),
    ...values.map((value) => ({ text: pdfRuns(value, {}, 18), bold: true, fontSize })),
    remark ? { text: pdfRuns(remark, {}, 22), fontSize: 8, color: paper.colors.muted } : '',
  ],
})
