export interface ChangedField {
  name: string
  from?: unknown
  to?: unknown
}

export interface ActivityEntry {
  action: string
  targetType: string
  targetId: string
  targetLabel: string
  details?: {
    from?: string
    to?: string
    role?: string
    categoryId?: string
    categoryLabel?: string
    fields?: readonly ChangedField[]
    summary?: string
    /** How long the entry waited for a network: by then it was that old. */
    minutesBefore?: number
  }
  /** Every field that was changed. `details` names the first ones. */
  changed?: readonly ChangedField[]
}

const mostFields = 6

/** The changed fields of an entry, as the feed tells of them. */
export function firstOf(fields: readonly ChangedField[]): NonNullable<ActivityEntry['details']> {
  const more = fields.length - mostFields
  return { fields: fields.slice(0, mostFields), ...(more > 0 && { summary: `+${more} more` }) }
}

/** What the history knows a field by: fields and row ids from the project down. */
export const fieldPathOf = (type: string | null, targetId: string | null, field: string): string =>
  [type === 'item' && 'gearList', targetId, field].filter(Boolean).join('.')
