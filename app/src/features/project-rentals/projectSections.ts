/*
 * Lists the three sections this feature adds to the rental tab; the code of each is imported when
 * `load` is called.
 */
import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'pickups', tab: 'rental', order: 10, load: () => import('./pickups/ProviderPickups') },
  { id: 'quotes', tab: 'rental', order: 30, load: () => import('./quotes/QuoteComparison') },
  { id: 'rental-documents', tab: 'rental', order: 40, load: () => import('./RentalDocuments') },
]
