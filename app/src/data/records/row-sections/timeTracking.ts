import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    /** Set on rows that time tracking writes: where they come from, and the account whose timesheets they are. */
    _ttSync?: unknown
    _ttSyncKey?: string
    _ttMemberId?: string
    _ttOwner?: string
    usageDates?: string[]
    /** Days on which timesheets used the gear of this row, by account. */
    _ttUsage?: Readonly<Record<string, readonly string[]>>
  }
}

export const timeTracking = rowSection({
  shapes: { usageDates: 'texts' },
  refersTo: { _ttMemberId: 'ownedGear' },
})
