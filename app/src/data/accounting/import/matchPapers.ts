/*
 * Assigns PDF files to imported invoices and expenses by the number in the file's name, and for
 * expenses by the day too. All files are looked up and their claims counted before any is judged,
 * because a document that two files claim goes to neither. Each file comes back either with its
 * target or with the reason for refusing it.
 */
import { groupBy } from '@common/groupBy'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { readDay } from './cells'

type Target = { kind: 'invoice' | 'expense'; id: string }

export type PaperMatch<File extends { name: string }> = { file: File } & (
  | { target: Target }
  | { refused: 'unreadable-name' | 'not-imported' | 'ambiguous' | 'has-paper' }
)

/** "2024-08-19_Rechnung_RE-1001_9f3a.pdf": the number may have such lines itself. */
function readName(name: string): { day: string | null; number: string } | null {
  // Number and day are found by position: "2025-01-01_Rechnung_RE_1_af.pdf" has five parts, and
  // those between the second and the last give "RE_1".
  const parts = name.replace(/\.[^.]+$/, '').split('_')
  const number = parts.slice(2, -1).join('_')
  return parts.length >= 4 && number ? { day: readDay(parts[0] ?? ''), number } : null
}

/** Characters that a file's name can't have stand there as a line. */
const plain = (number: string) =>
  number
    .trim()
    .replace(/[/\\:*?"<>|\s]+/g, '-')
    .toLowerCase()

/** Which PDF belongs to which imported document. What isn't sure is left alone. */
export function matchPapers<File extends { name: string }>(
  files: readonly File[],
  { invoices, expenses }: { invoices: readonly Invoice[]; expenses: readonly Expense[] },
): { matches: PaperMatch<File>[]; withoutPaper: number } {
  // Expenses have the day in their key, as receipt numbers can repeat. The space before it can't
  // occur in an invoice's key, since plain replaces spaces.
  const documents = [
    ...invoices.map(({ id, importedFrom, invoiceNumber, pdfFileId }) => ({
      kind: 'invoice' as const,
      id,
      importedFrom,
      key: plain(invoiceNumber ?? ''),
      hasPaper: !!pdfFileId,
    })),
    ...expenses
      .filter(({ deleted }) => !deleted)
      .map(({ id, importedFrom, receiptNumber, occurredAt, attachmentUrl }) => ({
        kind: 'expense' as const,
        id,
        importedFrom,
        hasPaper: !!attachmentUrl,
        key: `${plain(receiptNumber ?? '')} ${occurredAt}`,
      })),
  ].filter(({ importedFrom }) => importedFrom === 'sevdesk')
  const byKey = groupBy(documents, ({ key }) => key)
  const claims = new Map<string, number>()
  const found = files.map((file) => {
    const name = readName(file.name)
    // The kind of document named in the file isn't used, so both sorts of key are tried.
    const fitting = name
      ? [...(byKey.get(plain(name.number)) ?? []), ...(byKey.get(`${plain(name.number)} ${name.day}`) ?? [])]
      : []
    for (const { id } of fitting) claims.set(id, (claims.get(id) ?? 0) + 1)
    return { file, name, fitting }
  })
  const matches = found.map(({ file, name, fitting }): PaperMatch<File> => {
    const [target] = fitting
    if (!name) return { file, refused: 'unreadable-name' }
    if (!target) return { file, refused: 'not-imported' }
    // This comes before the look at an existing paper, so two files for one document are ambiguous
    // even if it has a PDF.
    if (fitting.length > 1 || (claims.get(target.id) ?? 0) > 1) return { file, refused: 'ambiguous' }
    return target.hasPaper
      ? { file, refused: 'has-paper' }
      : { file, target: { kind: target.kind, id: target.id } }
  })
  // Documents whose files were refused as ambiguous still count as without paper.
  const matched = new Set(matches.flatMap((match) => ('target' in match ? [match.target.id] : [])))
  return {
    matches,
    withoutPaper: documents.filter(({ id, hasPaper }) => !hasPaper && !matched.has(id)).length,
  }
}
