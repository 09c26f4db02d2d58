import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections {
    _gearSetId?: string
    _gearSetName?: string
    _gearSetPricePerDay?: number | null
    _gearSetPricePerWeek?: number | null
    _gearSetPricePerMonth?: number | null
    _gearSetUpdatedAt?: string
    _isGearSetItem?: boolean
  }
}

export const gearSets = rowSection({ refersTo: { _gearSetId: 'gearSets' } })
