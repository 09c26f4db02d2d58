import { z } from 'zod'
import { ToolError } from '../account/ToolError'

const rowsPerPage = 50

export const cursor = z
  .string()
  .optional()
  .describe('What `nextCursor` of the last answer says, for more rows')
export const nextCursor = z.string().optional().describe('There are more rows')

/** One page of a list, which begins where the last one ended. */
export function pageOf<Row>(rows: readonly Row[], from = '0'): { rows: Row[]; nextCursor?: string } {
  const start = Number(from)
  if (!Number.isInteger(start) || start < 0) throw new ToolError('INVALID', 'This cursor is none of ours.')
  const end = start + rowsPerPage
  return { rows: rows.slice(start, end), ...(end < rows.length && { nextCursor: String(end) }) }
}

export const day = z.iso.date().describe('YYYY-MM-DD')

/** Turned round, days hold nothing: an answer would say that all gear is free, and nothing planned. */
export function checkOrder(from: string | undefined, to: string | undefined): void {
  if (from && to && to < from) throw new ToolError('INVALID', 'The last day is before the first one.')
}
