import { readScriptText, type ScriptRun } from '@/data/preproduction/script'
import { type PdfRun, pdfRuns } from '../pdfText'

const styleOf = ({ bold, italic, underline, mark }: ScriptRun) => ({
  ...(bold && { bold: true }),
  ...(italic && { italics: true }),
  ...(underline && { decoration: 'underline' as const }),
  ...(mark && { background: mark }),
})

export const lineToPdfRuns = (line: readonly ScriptRun[]): PdfRun[] =>
  line.flatMap((run) => pdfRuns(run.text, styleOf(run)))

/** The text of a scene with its styles, one line below the other. It is never empty. */
export function richTextToPdfRuns(text: string | null | undefined): PdfRun[] {
  const runs = readScriptText(text ?? '').flatMap((line, index) => [
    ...(index ? [{ text: '\n' }] : []),
    ...lineToPdfRuns(line),
  ])
  return runs.length ? runs : [{ text: '' }]
}
