import { nowIso } from './plain'

/** Records of all ages carry the time of their last change in one of these. */
const fields = ['updated_at', 'updatedAt', 'lastEdited'] as const

/** The record as edited now. Without its time, an import of an older backup would take the edit back. */
export function withEditTime<T extends object>(record: T): T {
  const field = fields.find((name) => Boolean((record as Record<string, unknown>)[name])) ?? 'updatedAt'
  return { ...record, [field]: nowIso() }
}
