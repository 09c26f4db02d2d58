import type { LandingSection } from '@/shared/contexts/registries'

export const landingSections: LandingSection[] = [
  { name: 'LandingTopics', load: () => import('./LandingTopics') },
]
