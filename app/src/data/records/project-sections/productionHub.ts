import { list, record, withFields } from '../../normalizers/shape'
import { projectSection } from '../../recordSection'

/** A place of the production, such as a location or a hotel. */
export interface ProductionPlace {
  id: string
  name?: string
}

/** Where the production works and sleeps. */
export interface ProductionHub {
  shootLocations?: ProductionPlace[]
  hotels?: ProductionPlace[]
}

declare module '@/types/project' {
  interface ProjectSections {
    productionHub?: ProductionHub
  }
}

export function readProductionHub(stored: unknown): ProductionHub {
  const hub: ProductionHub = record(stored)
  return withFields(hub, { hotels: list(hub.hotels) })
}

export const productionHub = projectSection('productionHub', { read: readProductionHub })
