import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    _fromOwnedGear?: boolean
    _ownedGearId?: string
  }
}

export const ownedGear = rowSection({ refersTo: { _ownedGearId: 'ownedGear' } })
