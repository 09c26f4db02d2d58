import type { GeneratedAs } from '@/types'
import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    /** "special-setup" or "camera-package" on generated rows; absent on rows a person made. */
    source?: string
    generatedAs?: GeneratedAs
    addedByRuleId?: string
    addedByRuleName?: string
    /** Of older versions, and only read. */
    _addedByRuleName?: string
  }
}

/** Rules rest in the settings, and are no records. */
export const generated = rowSection({ refersTo: { addedByRuleId: null } })
