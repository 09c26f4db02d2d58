import type { GeneratedAs } from '@/types'
import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    /** What wrote the row, "special-setup" or "camera-package"; missing on rows that a person made. */
    source?: string
    generatedAs?: GeneratedAs
    addedByRuleId?: string
    addedByRuleName?: string
    /** `addedByRuleName` as older versions called it, which is only read. */
    _addedByRuleName?: string
  }
}

/** Rules rest in the settings, and are no records. */
export const generated = rowSection({ refersTo: { addedByRuleId: null } })
