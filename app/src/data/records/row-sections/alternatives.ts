import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    /** What may come in place of the row's item. It counts nowhere. */
    alternativeName?: string
    alternativeReason?: string
  }
}

export const alternatives = rowSection({ shapes: { alternativeName: 'text', alternativeReason: 'text' } })
