import type { SheetSettings } from '@/data/time-tracking'
import { rowsOf } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** What one engagement was promised, to begin others with. */
export interface TimesheetTemplate {
  id: string
  name: string
  description?: string
  settings: SheetSettings
}

declare module '@/data/records/preferences' {
  interface Preferences {
    timesheetTemplates?: TimesheetTemplate[]
  }
}

export const timesheetTemplates = preferenceSection('timesheetTemplates', { read: rowsOf<TimesheetTemplate> })
