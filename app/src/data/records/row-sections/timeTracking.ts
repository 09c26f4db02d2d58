import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    /** Rows that time tracking writes: where they come from, and the account whose timesheets they are. */
    _ttSync?: unknown
    _ttSyncKey?: string
    _ttMemberId?: string
    _ttOwner?: string
    usageDates?: string[]
    /** Of rows that stand for gear of a timesheet: its days of use, by the account. */
    _ttUsage?: Readonly<Record<string, readonly string[]>>
  }
}

export const timeTracking = rowSection({
  shapes: { usageDates: 'texts' },
  refersTo: { _ttMemberId: 'ownedGear' },
})
