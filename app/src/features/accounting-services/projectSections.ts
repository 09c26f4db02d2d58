/*
 * Adds the hand-overs to the budget tab; their component is imported once load is called.
 */
import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'accounting-services', tab: 'budget', order: 50, load: () => import('./ProjectHandOver') },
]
