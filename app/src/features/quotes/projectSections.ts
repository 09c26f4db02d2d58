import { customerQuotes } from '@/data/records/customerQuotes'
import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'quotes', tab: 'budget', order: 25, needs: [customerQuotes], load: () => import('./ProjectQuotes') },
]
