import { mapList, rowsOf, withShapes } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** How sheets are laid out, for any project: neither people nor times nor places. */
export interface CallSheetTemplate {
  id: string
  name: string
  /** Language of the paper. */
  language?: string
  enabledSections?: Record<string, boolean>
  redactPersonalData?: boolean
  /** The departments that have a call of their own, in their order. */
  departments?: string[]
  /** ISO 8601. */
  createdAt: string
}

declare module '@/data/records/preferences' {
  interface Preferences {
    callSheetTemplates?: CallSheetTemplate[]
  }
}

export const callSheetTemplates = preferenceSection('callSheetTemplates', {
  read: (stored) =>
    mapList(rowsOf<CallSheetTemplate>(stored), (template) =>
      withShapes(template, { name: 'text', language: 'text', departments: 'texts' }),
    ),
})
