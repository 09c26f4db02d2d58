import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    /** How many units are here for lamps on floor plans: they go when these lamps go. */
    plannedQuantity?: number
  }
}

export const floorPlans = rowSection()
