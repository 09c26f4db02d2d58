import { ownValue } from '@/shared/utils/plain'

/** What a paper can be made from. */
export type SourceKind = 'quote' | 'project' | 'subrental' | 'timesheet' | 'template'

interface NewDocument {
  segment: string
  sources: readonly SourceKind[]
}

const invoice: NewDocument = {
  segment: 'invoices',
  sources: ['quote', 'project', 'subrental', 'timesheet'],
}
const documents = {
  invoice,
  quote: {
    segment: 'quotes',
    sources: ['project', 'subrental', 'timesheet', 'template'],
  } satisfies NewDocument,
}

export type SourcedDocument = keyof typeof documents

/** The kinds from which a document can be made. The dialog begins with projects. */
export const sourceKindsOf = (document: SourcedDocument): readonly SourceKind[] => documents[document].sources

/** Where a new document is made from its source: "/accounting/invoices/new?from=project:AB12". */
export function buildCreateFromSourceRoute(
  document: string,
  { kind, sourceId }: { kind: string; sourceId: string },
): string {
  const { segment } = (ownValue(documents, document) as NewDocument | undefined) ?? invoice
  return `/accounting/${segment}/new?from=${kind}:${sourceId}`
}

export interface SourceRef {
  kind: string
  id: string
  part?: 'main' | 'cancellation'
}

/** Reads "project:AB12"; null for what names nothing. */
export function parseSourceRef(text: unknown): SourceRef | null {
  const [, kind = '', rest = ''] = (typeof text === 'string' && /^([^:]+):(.+)$/s.exec(text)) || []
  if (!kind) return null
  const [, id, part] = /^(.+):(main|cancellation)$/is.exec(rest) ?? []
  return id && part
    ? { kind: kind.toLowerCase(), id, part: part.toLowerCase() as 'main' | 'cancellation' }
    : { kind: kind.toLowerCase(), id: rest }
}
