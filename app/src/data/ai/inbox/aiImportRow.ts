import { isRecord } from '@/shared/utils/plain'

/** Which screen shows what an assistant has read. The last two belong to a project. */
const surfaces = {
  receipt: 'expenses',
  expense_line_items: 'expenses',
  invoice_header: 'invoices',
  call_sheet_brief: 'callSheets',
  quote: 'quotes',
} as const

type AiImportKind = keyof typeof surfaces
export type AiImportSurface = (typeof surfaces)[AiImportKind]

/** A document that an assistant has read for the person, and that nobody has looked at yet. */
export interface AiImportRow {
  id: string
  kind: AiImportKind
  payload: Record<string, unknown>
  projectId: string | null
  sourceName: string
  submittedAt: string
}

export const surfaceOf = ({ kind }: AiImportRow): AiImportSurface => surfaces[kind]

const isKind = (kind: unknown): kind is AiImportKind =>
  typeof kind === 'string' && Object.hasOwn(surfaces, kind)
const isShort = (value: unknown, longest: number): value is string =>
  typeof value === 'string' && value.length <= longest

/** What stands in the inbox as a row of the right shape; null for anything else. */
export function sanitizeAiImportRow(raw: unknown): AiImportRow | null {
  if (!isRecord(raw)) return null
  const { id, kind, payload, projectId = null, sourceName = '', submittedAt } = raw
  if (!id || !isShort(id, 64) || !isKind(kind) || !isRecord(payload)) return null
  if (!isShort(submittedAt, 40) || Number.isNaN(Date.parse(submittedAt))) return null
  return {
    id,
    kind,
    payload,
    submittedAt,
    projectId: projectId && isShort(projectId, 64) ? projectId : null,
    sourceName: typeof sourceName === 'string' ? sourceName.slice(0, 120) : '',
  }
}
