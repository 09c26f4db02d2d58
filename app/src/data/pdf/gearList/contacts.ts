/*
 * Prints the contacts as rows of facts below the title, or as one line behind a provider's name.
 */
import type { Content } from 'pdfmake/interfaces'
import { paperFacts } from '../paper'
import type { PdfContact } from '../snapshotTypes'
import type { PrintContext } from './printContext'

const columns = 4

/** Whom to ring for the gear, below the title. */
export function contactRows({ paper, options }: PrintContext): Content[] {
  const { contacts = [] } = options
  // Five contacts make a row of four and a row of one; without contacts there are no rows at all.
  const rows = Array.from({ length: Math.ceil(contacts.length / columns) }, (_, row) =>
    contacts.slice(row * columns, (row + 1) * columns),
  )
  return rows.flatMap((row) =>
    paperFacts(
      paper,
      row.map(({ kind, name, lines }) => ({ label: kind, values: [name], remark: lines.join('\n') })),
    ),
  )
}

export const contactLine = (contact: PdfContact | undefined): string => contact?.lines.join(' · ') ?? ''
