import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    /** How many of them the lamps on floor plans have put here: those go with their lamps. */
    plannedQuantity?: number
  }
}

export const floorPlans = rowSection()
