import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'pickups', tab: 'rental', order: 10, load: () => import('./pickups/ProviderPickups') },
]
